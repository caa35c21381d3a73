/*
 * Expects the client's summon data to agree with what the server holds for a player, pool by pool:
 * draws, tickets, ads and free draws used today, wishes and claimed milestones.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

export default ({ summons }: Player): void => {
  const { summonData } = playerData;
  for (const [type, { total, wish, taken, today }] of Object.entries(summons.pools)) {
    // Object.entries gives the keys as strings, while the client looks pools up by number.
    const pool = Number(type);
    const counts = [summonData.getSummonTotalCount(pool), summonData.getUsedDaySummonItemCount(pool)];
    expect(counts).toEqual([total, today.tickets]);
    expect(summonData.getSummonAdCount(pool)).toBe(today.ads);
    // Free draws are counted by draw size, and a missing entry means none used.
    expect(summonData.getUsedFreeSummonCount(pool, 1)).toBe(today.free[1] ?? 0);
    // The server forgets wishes of an earlier career only when the pool is used again.
    const area = sysData.sysSummon.wishAreaOf(pool);
    const wishes = wish.filter(id => area.includes(id));
    expect(summonData.getSummonWishItems(pool).map(({ itemId }) => itemId)).toEqual(wishes);
    expect(summonData.getAccSummonGetRewardList(pool)).toEqual(taken);
  }
};
