import type { PlayerInfo } from '#messages/records/player-info';
import { CopyType } from '#state/public-def/copies';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import { levelsOf } from '../copies';
import { isOpenTo } from '../open-functions';
import { tables } from '../tables';
import { HIGHEST_LEVEL, type Resident } from './residents';

const { value_playerLevel, value_stagePass, value_boxLevel, value_copyTrialPass } = TaskConditionType;

const DONE = -1;
const FIRST_STAGE = 10_001;
const mainLine = tables.taskRef.filter(({ type }) => type === TaskType.main);

const targetsOf = (rows: typeof mainLine, condition: number): number[] =>
  rows.filter(({ eventConfig: [kind] }) => kind === condition).map(({ eventConfig }) => eventConfig[1]!);

/** How far somebody of a level has come: he has done what the main line asks for before it asks for a higher level. */
function progressAt(level: number) {
  const end = mainLine.findIndex(
    ({ eventConfig: [kind, value = 0] }) => kind === value_playerLevel && value > level,
  );
  const done = end < 0 ? mainLine : mainLine.slice(0, end);
  const stage = targetsOf(done, value_stagePass).at(-1) ?? FIRST_STAGE;
  return {
    taskStatus: Object.fromEntries(done.map(({ taskid }) => [taskid, DONE])),
    boxLevel: targetsOf(done, value_boxLevel).at(-1) ?? 1,
    stage,
    nextStage: targetsOf(mainLine.slice(done.length), value_stagePass)[0] ?? stage + 1,
  };
}

const progress = Array.from({ length: HIGHEST_LEVEL + 1 }, (_, level) => progressAt(level));

/** The last stage that a resident has passed. */
export function stageOf({ id, level }: Resident): number {
  const { stage, nextStage } = progress[level]!;
  return stage + (id % (nextStage - stage));
}

const trialLevels = levelsOf(CopyType.CopyTypeTrial).map(({ level = 1 }) => level);

/** The record of his role, as far as it follows from his level. */
function infoAt(level: number, stageId: number): PlayerInfo {
  const { taskStatus, boxLevel } = progress[level]!;
  const taskConditions = { [value_stagePass]: stageId };
  const info = { level, boxLevel, stageId, taskStatus: { ...taskStatus }, taskConditions };
  const floors = isOpenTo({ info }, Functions.TRIAL) ? trialLevels.filter(each => each <= level).length : 0;
  return {
    ...info,
    copyLevel: { [CopyType.CopyTypeTrial]: floors },
    taskConditions: { ...taskConditions, [value_copyTrialPass]: floors },
  };
}

export const progressOf = (resident: Resident): PlayerInfo => infoAt(resident.level, stageOf(resident));

/** The level from which residents have a function. */
export function openingLevel(functionId: FunctionOpenId): number {
  const level = progress.findIndex(({ stage }, i) => isOpenTo({ info: infoAt(i, stage) }, functionId));
  return level < 0 ? Number.POSITIVE_INFINITY : level;
}

/** By level, how far residents have come in a copy, where they never fight: they have cleared what is open to them. */
export function climbIn(copy: CopyType, functionId: FunctionOpenId): (level?: number) => number {
  const first = openingLevel(functionId);
  const levels = levelsOf(copy).map(({ baseCamp: [camp = 0] }) => {
    const [, strength = 1] = tables.monsterCampRef?.[camp]?.Monstercamp?.[0] ?? [];
    return strength;
  });
  return (level = 1) => (level < first ? 0 : levels.filter(each => each <= level).length);
}
