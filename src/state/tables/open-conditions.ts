import { playerData } from '../player-data';
import { TaskConditionType } from '../public-def/tasks';
import { getServerOpenDay } from '../utils/server-time';
import type { Condition } from './task-conditions';

type Rule = (x: number, y: number) => boolean;

/** Kinds that look at something else than the progress that the role keeps of them. */
const rules: Readonly<Record<number, Rule>> = {
  [TaskConditionType.system_open_day]: day => getServerOpenDay() >= day,
  [TaskConditionType.value_playerLevel]: level => (playerData.role?._roleData.level ?? 0) >= level,
  [TaskConditionType.value_boxLevel]: level => (playerData.role?._roleData.boxLevel || 1) >= level,
  [TaskConditionType.value_guildLevel]: level => {
    const { guilddata, isguild } = playerData.guild ?? {};
    return guilddata !== undefined && Boolean(isguild?.guildId) && (guilddata.level ?? 0) >= level;
  },
  [TaskConditionType.value_homeResLevel]: depth => (playerData.homeData?.getDepth() ?? 0) >= depth,
  [TaskConditionType.system_item_less]: (itemId, amount) =>
    (playerData.bag?.getAmount(itemId) ?? 0) <= amount,
  [TaskConditionType.value_activity_active]: activityId =>
    playerData.activityData?.activityMap.has(activityId) ?? false,
};

/** Their target is the second element; with all others it is the last. */
const targetFirst: ReadonlySet<number> = new Set([
  TaskConditionType.value_stagePass,
  TaskConditionType.total_wing_cost,
  TaskConditionType.value_rechargeTotal,
  TaskConditionType.value_copyTrialPass,
]);

/** Whether the player has come so far for a function to open. */
export function isReached(condition: Condition, kind: number): boolean {
  const [, x = 0, y = 0] = condition;
  const rule = rules[kind];
  if (rule) return rule(x, y);
  const target = targetFirst.has(kind) ? x : (condition.at(-1) ?? 0);
  return (playerData.role?.getTaskConditions(kind) ?? 0) >= target;
}
