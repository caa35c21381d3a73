import { formulas as equipmentTables } from '#features/equipment/data/equipment-tables';
import { lordLevelRef } from '#features/stages/data/stage-tables';
import type { TaskRow } from '#features/tasks/sys-codex';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { BRIGHT_HOLY_CHEST, HOLY_CHEST, WING_BOX } from '#state/public-def/materials';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import type { Formulas } from '#tools/tables/formulas';
import { MAX_LEVEL, minutesTo, sale, saleGrowth, stageAt, strikesOfLevel, tidy } from '#tools/tables/growth';
import type { References } from '#tools/tables/references';

/** The first tasks are written by hand, up to this id and level of the role. */
const WRITTEN = 14;
const WRITTEN_LEVEL = 10;
/** Levels between two rounds of the same tasks. */
const ROUND = 2;
/** For so many opened boxes of a round there is a new one. */
const BOXES_BACK = 4;
/** A task asks for this part of the boxes of a round: the next one still lies ahead when they are open. */
const SHARE = 0.25;
/** In coins, of what the pieces from the boxes of a task sell for. */
const BONUS = 2;

type Step = Pick<TaskRow, 'name' | 'eventConfig' | 'rewards' | 'guide' | 'gobuttonListid'>;

/** What the buttons and places of the home screen are called in guides. */
const Guide = { box: 1, challenge: 13, level: 8 } as const;

const stages = lordLevelRef();

/** The number of the last stage whose monsters are no stronger than a hero of the level. */
export const stageOfLevel = (level: number): number =>
  Math.max(1, stages.filter(({ baseCamp }) => baseCamp[2] <= level).length);

/** About as many as the levels before this one take, if they are opened one at a time. */
export function boxesOf(level: number, levels: number): number {
  const count = 5 * Math.ceil((strikesOfLevel(level) * levels) / 5);
  return count < 1000 ? count : tidy(count);
}

const boxRows = equipmentTables.equipBoxRef();

/** Of his time, as nobody starts each level-up at once. */
const SPENT_WELL = 0.85;

/** The level that a player's box has when he comes to the level: it may rise, and its level-ups have had their time. */
export function boxLevelOf(level: number): number {
  let [boxLevel, minutes] = [1, SPENT_WELL * minutesTo(level)];
  for (const [i, { time = 0 }] of boxRows.entries()) {
    minutes -= time;
    if (minutes < 0 || (boxRows[i + 1]?.roleid ?? Number.POSITIVE_INFINITY) > level) break;
    boxLevel++;
  }
  return boxLevel;
}

function openBoxes(boxes: number, level: number): Step {
  return {
    name: `开启${boxes}个宝箱`,
    eventConfig: [TaskConditionType.alone_openBox, boxes],
    rewards: [[ItemIdStatic.ItemIdCoin, tidy(BONUS * boxes * sale.coins * saleGrowth(level))]],
    guide: Guide.box,
  };
}

/** Higher levels take longer, and bring more to shorten the next one. */
function raiseBox(boxLevel: number): Step {
  return {
    name: `宝箱升到${boxLevel}级`,
    eventConfig: [TaskConditionType.value_boxLevel, boxLevel],
    rewards: [[ItemIdStatic.ItemIdSpeedUp, Math.max(5, boxLevel)]],
    gobuttonListid: Functions.BOX_LEVEL,
  };
}

/** Holy equipment comes when the player can wear it, also on a new server. */
const holyChestsAt = (level: number): ItemPair[] =>
  level >= 40 && level % 10 === 0 ? [[level < 50 ? HOLY_CHEST : BRIGHT_HOLY_CHEST, 2]] : [];

/** The same for wings. */
const wingBoxesAt = (level: number): ItemPair[] => (level >= 56 && level % 10 === 6 ? [[WING_BOX, 3]] : []);

/** What a player is led to on his way to a level and, once he has it, a little further. */
function stepsTo(level: number): Step[] {
  const { value_playerLevel, value_stagePass } = TaskConditionType;
  const { ItemIdBox, ItemIdGold } = ItemIdStatic;
  const [boxBefore, boxLevel] = [boxLevelOf(level - ROUND), boxLevelOf(level)];
  const stage = stageAt(level + ROUND / 4);
  const steps = [
    openBoxes(boxesOf(level, ROUND * SHARE), level),
    {
      name: `升到${level}级`,
      eventConfig: [value_playerLevel, level],
      rewards: [
        [ItemIdBox, 5 * Math.ceil(boxesOf(level, ROUND) / BOXES_BACK / 5)],
        ...holyChestsAt(level),
        ...wingBoxesAt(level),
      ],
      guide: Guide.level,
    },
    {
      name: `通过第${stage}关`,
      eventConfig: [value_stagePass, 10_000 + stage],
      rewards: [[ItemIdGold, 50]],
      guide: Guide.challenge,
    },
  ] satisfies Step[];
  return boxLevel > boxBefore ? [...steps, raiseBox(boxLevel)] : steps;
}

/** The boxes still rise when the role no longer does. */
function lastSteps(): Step[] {
  const boxes = boxesOf(MAX_LEVEL, ROUND * SHARE);
  return boxRows
    .slice(boxLevelOf(MAX_LEVEL))
    .flatMap(({ refId }) => [openBoxes(boxes, MAX_LEVEL), raiseBox(refId)]);
}

/** The main line after its beginning, to the highest level of the role and of its boxes. */
function laterTasks(): TaskRow[] {
  const rounds = (MAX_LEVEL - WRITTEN_LEVEL) / ROUND;
  return [
    ...Array.from({ length: rounds }, (_, i) => stepsTo(WRITTEN_LEVEL + (i + 1) * ROUND)).flat(),
    ...lastSteps(),
  ].map((step, i) => ({ taskid: WRITTEN + 1 + i, type: TaskType.main, ...step }));
}

export const formulas = { 'taskRef.later': laterTasks } satisfies Formulas;

export const references: References = [['taskRef.rewards.0', 'itemRef.id']];
