import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { ownedTiers, Tier, type WarOrderRecord } from './records';
import { boxesEarned, levelsReached, MOST_BOXES } from './war-order-rules';

const levelsOf = (battleId: number) => sysData.sysActRechargeGift.battleAwardConfigs.get(battleId) ?? [];

const reachedLevel = (battleId: number, { exp }: Pick<WarOrderRecord, 'exp'>): number =>
  levelsReached(levelsOf(battleId), exp);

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

const earnedBoxes = (battleId: number, { exp }: Pick<WarOrderRecord, 'exp'>): number =>
  boxesEarned(sysData.sysActRechargeGift.battleConfigs.get(battleId), levelsOf(battleId), exp);

/** Boxes are pointed out until the last one is earned. */
export function hasBox(battleId: number, record: WarOrderRecord): boolean {
  const earned = earnedBoxes(battleId, record);
  return earned < MOST_BOXES && earned > record.boxGetNum;
}
