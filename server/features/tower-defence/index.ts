import { SysTowerDefend } from '#features/tower-defence/sys-tower-defend';
import { serverDay } from '#server/areas';
import { type Feature, refuse, serve } from '#server/feature';
import { giveAll } from '#server/items';
import { openingLevel } from '#server/people/usual-progress';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { FbId } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { ToplistType } from '#state/public-def/ranks';
import { TaskConditionType } from '#state/public-def/tasks';

declare module '#server/players' {
  interface Player {
    towerDefence: {
      /** When the last run was told of that brought something; a run takes its time. */
      reported: number;
    };
  }
}

const { towerDefend } = FbId;
const { total_extractCompanionNew } = TaskConditionType;

const rows = new SysTowerDefend(tables);

/** The highest speed of a run. */
const FASTEST = 1.5;
/** The draw of pets among the summons, and that in the shop. */
const [PET_POOL, PET_DRAW] = [2001, 2];

const chapterOf = ({ info }: Player): number =>
  Math.min(info.copyLevel?.[towerDefend] || 1, rows.tdChapterConfig.length);
const wavesOf = ({ info }: Player): number => info.copyScore?.[towerDefend] ?? 0;

/** What somebody had drawn before it was counted: each level of the draw took so many. */
function drawnBefore({ info, summons }: Player): number {
  const { extractCompanionLv = 1, extractCompanionExp = 0 } = info;
  const passed = tables.extractProbabilityRef.filter(
    ({ type, level }) => type === PET_DRAW && level < extractCompanionLv,
  );
  const inShop = passed.reduce(
    (sum, { extractLevelupTimes }) => sum + extractLevelupTimes,
    extractCompanionExp,
  );
  return inShop + (summons?.pools[PET_POOL]?.total ?? 0);
}

/** Levels of a resident for each chapter that he has passed since the first. */
const LEVELS_A_CHAPTER = 4;
const firstLevel = openingLevel(Functions.TOWER_DEFENCE);

/** Runs are played by the client alone; it tells how far they have come. */
export default {
  needs: Functions.TOWER_DEFENCE,
  begin(player, { now }) {
    player.towerDefence ??= { reported: now };
    const { info } = player;
    if (info.taskConditions?.[total_extractCompanionNew] !== undefined) return;
    info.taskConditions = { ...info.taskConditions, [total_extractCompanionNew]: drawnBefore(player) };
  },
  ranks: {
    [ToplistType.copyCompanion]: {
      ofPlayer: player =>
        player.info.copyLevel?.[towerDefend] || wavesOf(player) > 0 ? chapterOf(player) : 0,
      ofResident: ({ level }) =>
        level < firstLevel
          ? 0
          : Math.min(rows.tdChapterConfig.length, 1 + Math.floor((level - firstLevel) / LEVELS_A_CHAPTER)),
    },
  },
  services: [
    serve('connector.copyHandler.copyCompanionEnd', (player, { copyLevel, scoreLv }, context) => {
      const [chapter, passed] = [chapterOf(player), wavesOf(player)];
      const row = rows.tdChapterConfig[copyLevel - 1] ?? refuse('no such chapter');
      if (copyLevel > chapter) refuse('the chapters before have yet to be passed');
      const waves = rows.getTowerDefendWaveConfigs(copyLevel) ?? [];
      const boss = waves.find(({ level, extraAward }) => level === scoreLv && extraAward);
      if (scoreLv !== 0 && !boss) refuse('no boss comes with this wave');
      // Told again, or nothing new: the answer may have been lost.
      if (copyLevel < chapter || scoreLv <= passed) return {};
      if (serverDay(player, context) < row.day) refuse('the chapter opens on a later day');
      if (context.now - player.towerDefence.reported < boss!.num1 / FASTEST) refuse('no run is as short');
      player.towerDefence.reported = context.now;
      const won = row.levelAward.filter(([wave]) => wave > passed && wave <= scoreLv);
      const next = scoreLv === waves.at(-1)?.level && copyLevel < rows.tdChapterConfig.length;
      player.info.copyLevel = { ...player.info.copyLevel, [towerDefend]: next ? chapter + 1 : chapter };
      player.info.copyScore = { ...player.info.copyScore, [towerDefend]: next ? 0 : scoreLv };
      return {
        rewards: giveAll(
          player,
          won.flatMap(([, group]) => [...rows.awardOf(group)]),
        ),
      };
    }),
  ],
} satisfies Feature;
