import { type Condition, holdersOf } from '../neighbours';
import { playerData } from '../player-data';
import { TaskConditionType } from '../public-def/tasks';
import { getServerOpenDay } from '../server-time';

type Rule = (x: number, y: number) => boolean;

/** Kinds that look at something else than the progress that the role keeps of them. */
const rules: Readonly<Record<number, Rule>> = {
  [TaskConditionType.system_open_day]: day => getServerOpenDay() >= day,
  [TaskConditionType.value_playerLevel]: level => (holdersOf(playerData).role?._roleData.level ?? 0) >= level,
  [TaskConditionType.value_boxLevel]: level => (holdersOf(playerData).role?._roleData.boxLevel || 1) >= level,
  [TaskConditionType.value_guildLevel]: level => {
    const { guilddata, isguild } = holdersOf(playerData).guild ?? {};
    return guilddata !== undefined && Boolean(isguild?.guildId) && (guilddata.level ?? 0) >= level;
  },
  [TaskConditionType.value_homeResLevel]: depth => (holdersOf(playerData).homeData?.getDepth() ?? 0) >= depth,
  [TaskConditionType.system_item_less]: (itemId, amount) =>
    (holdersOf(playerData).bag?.getAmount(itemId) ?? 0) <= amount,
  [TaskConditionType.value_activity_active]: activityId =>
    holdersOf(playerData).activityData?.activityMap.has(activityId) ?? false,
};

/** Their target is the second element; that of all other kinds is the last. */
const targetFirst: ReadonlySet<number> = new Set([
  TaskConditionType.value_stagePass,
  TaskConditionType.total_wing_cost,
  TaskConditionType.value_rechargeTotal,
  TaskConditionType.value_copyTrialPass,
]);

/** Whether the player has come so far. */
export function isReached(condition: Condition, kind: number): boolean {
  const [, x = 0, y = 0] = condition;
  const rule = rules[kind];
  if (rule) return rule(x, y);
  const target = targetFirst.has(kind) ? x : (condition.at(-1) ?? 0);
  return (holdersOf(playerData).role?.getTaskConditions(kind) ?? 0) >= target;
}
