import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { ownedTiers, Tier, type WarOrderRecord } from './records';

/** No war order has more boxes beyond its last level. */
export const MOST_BOXES = 20;
const BOX_POINTS = 100;
const NO_BOXES = 3;

/** Levels that the points suffice for. */
export const reachedLevel = (battleId: number, { exp }: Pick<WarOrderRecord, 'exp'>): number =>
  (sysData.sysActRechargeGift.battleAwardConfigs.get(battleId) ?? []).filter(row => row.effectConfig <= exp)
    .length;

/** The highest level that was reached has something on the player's tiers. */
export function hasLevelReward(battleId: number, record: WarOrderRecord): boolean {
  const level = reachedLevel(battleId, record);
  return level > 0 && !!record.rewardGets && record.rewardGets[level] !== ownedTiers(record.stage);
}

/** A task is done whose rewards wait; half of the tasks are for buyers. */
export function hasTaskReward(battleId: number, { taskGets, stage }: WarOrderRecord): boolean {
  if (!taskGets) return false;
  const { sysActRechargeGift: tables } = sysData;
  const isBuyer = ownedTiers(stage) !== Tier.free;
  return tables
    .getWarOrderTask(tables.battleConfigs.get(battleId)?.task ?? [])
    .some(
      ({ taskid, eventConfig, type }) =>
        (type === 1 || isBuyer) &&
        !taskGets.includes(taskid) &&
        playerData.role.getTaskStatus(taskid) >= (eventConfig.at(-1) ?? 0),
    );
}

/** Each hundred points beyond the last level earn a box. */
export function earnedBoxes(battleId: number, { exp }: Pick<WarOrderRecord, 'exp'>): number {
  const { battleConfigs, battleAwardConfigs } = sysData.sysActRechargeGift;
  const last = battleAwardConfigs.get(battleId)?.at(-1);
  if (!last || battleConfigs.get(battleId)?.type === NO_BOXES) return 0;
  return Math.max(0, Math.floor((exp - last.effectConfig) / BOX_POINTS));
}

/** Boxes are pointed out until the last one is earned. */
export function hasBox(battleId: number, record: WarOrderRecord): boolean {
  const earned = earnedBoxes(battleId, record);
  return earned < MOST_BOXES && earned > record.boxGetNum;
}
