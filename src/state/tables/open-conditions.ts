import { playerData } from '../player-data';
import { TaskConditionType } from '../public-def/tasks';
import { type Condition, checkTask } from './task-conditions';

type Rule = (x: number, y: number) => boolean;

/** Kinds that functions read in their own way. */
const rules: Readonly<Record<number, Rule>> = {
  [TaskConditionType.value_boxLevel]: level => (playerData.role?._roleData.boxLevel || 1) >= level,
  [TaskConditionType.value_guildLevel]: level => {
    const { guilddata, isguild } = playerData.guild ?? {};
    return guilddata !== undefined && Boolean(isguild?.guildId) && (guilddata.level ?? 0) >= level;
  },
  [TaskConditionType.value_homeResLevel]: depth => (playerData.homeData?.getDepth() ?? 0) >= depth,
  [TaskConditionType.system_item_less]: (itemId, amount) =>
    (playerData.bag?.getAmount(itemId) ?? 0) <= amount,
};

/** Their target is the second element. */
const targetFirst: ReadonlySet<number> = new Set([
  TaskConditionType.total_wing_cost,
  TaskConditionType.value_rechargeTotal,
  TaskConditionType.value_copyTrialPass,
]);

/** Whether the player has come so far. */
export function isReached(condition: Condition, kind: number): boolean {
  const [, x = 0, y = 0] = condition;
  const rule = rules[kind];
  if (rule) return rule(x, y);
  if (targetFirst.has(kind)) return (playerData.role?.getTaskConditions(kind) ?? 0) >= x;
  return checkTask(condition).finish;
}
