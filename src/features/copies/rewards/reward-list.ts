import type { ItemChange } from '#messages/records/item-change';
import { WHOLE } from '#state/utils';
import type { CopyEndReply } from '../copy-api';

/** What has brought a reward, as cells show it. */
const Flag = { base: 1, extra: 2, free: 3, bought: 4, team: 5 } as const;

const PERCENT = 1000;

const percentOf = (bonus = 0): number => Math.floor(bonus / PERCENT);

/** All rewards of a fight one by one, with the card that has brought them, and by how much they were raised. */
export function rewardList(
  { baseRewards = [], totalRewards = [], baseAdd, extendPercs = [], buyPercs = [], teamAdd }: CopyEndReply,
  isBuy: boolean,
): { rewards: (ItemChange & { flagType?: number })[]; percent: number } {
  const raised = (flagType: number, bonus = 0) =>
    baseRewards.map(item => ({
      ...item,
      amount: Math.floor(((item.amount ?? 0) * bonus) / WHOLE),
      flagType,
    }));
  const bonuses = [baseAdd, extendPercs[0], teamAdd, ...(isBuy ? [buyPercs[0]] : [])];
  return {
    rewards: [
      ...baseRewards.map(item => ({ ...item, flagType: Flag.base })),
      ...raised(Flag.extra, baseAdd),
      ...raised(Flag.free, extendPercs[0]),
      ...(isBuy ? raised(Flag.bought, buyPercs[0]) : []),
      ...raised(Flag.team, teamAdd).filter(({ amount }) => amount > 0),
      ...totalRewards.filter(({ itemId }) => baseRewards.every(base => base.itemId !== itemId)),
    ],
    percent: bonuses.reduce<number>((sum, bonus) => sum + percentOf(bonus), 0),
  };
}
