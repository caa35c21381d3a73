import { playerData } from '../player-data';
import { CycleOperType } from '../public-def/counters';
import { TaskConditionType } from '../public-def/tasks';
import { sysData } from '../sys-data';
import { getServerOpenDay } from '../utils/server-time';

/** A kind of `TaskConditionType` and its values. */
export type Condition = readonly number[];

/** How far the player is with a condition. */
export interface ConditionResult {
  finish: boolean;
  cur: number;
  need: number;
}

const CLAIMED = -1;

const atLeast = (cur: number, need: number): ConditionResult => ({ finish: cur >= need, cur, need });
const above = (cur: number, need: number): ConditionResult => ({ finish: cur > need, cur, need });

/** Their progress is kept for each key, which stands before the target. */
const keyed: ReadonlySet<number> = new Set([
  TaskConditionType.other_has_holyEquip,
  TaskConditionType.other_has_equip,
  TaskConditionType.other_has_skill,
  TaskConditionType.other_has_companion,
  TaskConditionType.other_unlock_skill,
  TaskConditionType.other_unlock_companion,
]);

/** Kinds that look at something else than the progress that the role keeps of them. */
const rules: Readonly<Record<number, (condition: Condition) => ConditionResult>> = {
  [TaskConditionType.value_stagePass]: ([kind = 0, stage = 0]) => atLeast(progressOf(kind), stage),
  [TaskConditionType.system_open_day]: ([, day = 0]) => atLeast(getServerOpenDay(), day),
  [TaskConditionType.value_playerLevel]: ([, level = 0]) =>
    atLeast(playerData.role?._roleData.level ?? 0, level),
  [TaskConditionType.value_mainlineTask]: ([, taskId = 0]) => pastTask(taskId),
  [TaskConditionType.system_equipDress]: ([, quality = 0, count = 0]) => {
    const worn = playerData.equip?.getEquipSlot1() ?? [];
    return atLeast(worn.filter(equip => (equip.quality ?? 0) >= quality).length, count);
  },
  [TaskConditionType.value_roleStage]: condition =>
    above(sysData.sysHero?.findByIdList(playerData.getRoleId())?.stage ?? 0, targetOf(condition)),
  [TaskConditionType.other_fundExp]: condition =>
    atLeast(playerData.bag?.getAmount(condition.at(-2) ?? 0) ?? 0, targetOf(condition)),
  [TaskConditionType.value_guildLevel]: condition =>
    atLeast(playerData.guild?.guilddata?.level ?? 0, targetOf(condition)),
  [TaskConditionType.value_activity_active]: ([, activityId = 0]) =>
    atLeast(playerData.activityData?.activityMap.has(activityId) ? 1 : 0, 1),
  [TaskConditionType.value_activity_open]: ([, activityId = 0]) =>
    atLeast(sysData.sysActivity.checkActivityCondition(activityId) ? 1 : 0, 1),
  [TaskConditionType.system_onlineMinute]: condition =>
    atLeast((playerData.cycle?.getCysNum(CycleOperType.Day0_onlineSec) ?? 0) / 60, targetOf(condition)),
};

const targetOf = (condition: Condition): number => condition.at(-1) ?? 0;
const progressOf = (kind: number): number => playerData.role?.getTaskConditions(kind) ?? 0;

/** The whole main line counts as behind whoever has come to its end. */
function pastTask(taskId: number): ConditionResult {
  const { role } = playerData;
  const current = role?.getMainTask()?.taskid;
  const isAtEnd = current === undefined || role?.getTaskStatus(current) === CLAIMED;
  return isAtEnd ? atLeast(0, 0) : above(current, taskId);
}

/** Whether a condition of the tables holds, and how far the player is with it. One without a kind never does. */
export function checkTask(condition: Condition): ConditionResult {
  const [kind, key = 0] = condition;
  if (kind === undefined) return { finish: false, cur: 0, need: 0 };
  const rule = rules[kind];
  if (rule) return rule(condition);
  const cur = keyed.has(kind)
    ? (playerData.role?.getTask2Status(kind as TaskConditionType, key) ?? 0)
    : progressOf(kind);
  return atLeast(cur, targetOf(condition));
}

/** Tables may give one condition in place of a list. */
export type Conditions = readonly Condition[] | Condition | undefined;

export function conditionsOf(conditions: Conditions = []): readonly Condition[] {
  return (typeof conditions[0] === 'number' ? [conditions] : conditions) as readonly Condition[];
}

const isFinished = (condition: Condition): boolean => checkTask(condition).finish;

/** Whether all hold, also when there are none. */
export function checkMutilTask(conditions: Conditions): boolean {
  return conditionsOf(conditions).every(isFinished);
}

/** Whether one holds, also when there are none. */
export function checkMutilTaskOr(conditions: Conditions): boolean {
  const list = conditionsOf(conditions);
  return list.length === 0 || list.some(isFinished);
}

export function checkMultiTaskTwoCondition(allOf: Conditions, anyOf: Conditions): boolean {
  return checkMutilTask(allOf) && checkMutilTaskOr(anyOf);
}
