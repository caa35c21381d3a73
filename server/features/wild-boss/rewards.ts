/*
 * Turns claims on fallen bosses into items. The daily counts are items as well: `missing` works
 * out how many to add, and `reward` spends them. It goes through all claims before it pays and
 * gives anything, while `again` repeats an earlier answer without drawing or paying a second time.
 */
import type { BossReward } from '#features/wild-boss/rows';
import { type Context, refuse } from '#server/feature';
import { asOfNow, type Cost, giveAll, held, pay } from '#server/items';
import type { Player } from '#server/players';
import type { Random } from '#server/random';
import { ItemIdStatic } from '#state/public-def/items';
import { WHOLE } from '#state/utils/number-texts';
import type { Claim, Reward } from './blows';
import { rules, sys } from './bosses';

const { ItemIdWildBossFirst, ItemIdWildBossRank } = ItemIdStatic;

/** How often somebody can be rewarded each day. */
const daily: readonly Cost[] = [
  [ItemIdWildBossFirst, rules.wildBossOwnership],
  [ItemIdWildBossRank, rules.wildBossDamage],
];

/** What is missing to the counts of a new day. */
export const missing = (player: Player): Cost[] =>
  daily
    .map(([itemId, most]): Cost => [itemId, most - held(player, itemId)])
    .filter(([, amount]) => amount > 0);

/**
 * Each entry is drawn by itself, so several or none may come out. One without a chance counts as
 * `WHOLE`.
 */
const draw = (rewards: readonly BossReward[], random: Random): Cost[] =>
  rewards
    .filter(([, , chance = WHOLE]) => random.hits(chance))
    .map(([itemId, amount]) => [itemId, amount] as const);

/** As it was answered, with what he has now. */
export function again(
  player: Player,
  { consumeItems, firstRewards, rankRewards, killRewards }: Reward,
): Reward {
  return {
    consumeItems: asOfNow(player, consumeItems),
    firstRewards: asOfNow(player, firstRewards),
    rankRewards: asOfNow(player, rankRewards),
    killRewards: asOfNow(player, killRewards),
  };
}

/** Once for each boss that has fallen. Owners and the first ten by damage need one of their counts for it. */
export function reward(player: Player, claims: readonly Claim[], { random }: Context): Reward {
  if (claims.length === 0) refuse('nothing to be claimed');
  const costs: Cost[] = [];
  // Nothing is paid until the end, so what is already set aside has to be subtracted. With 1 held,
  // the first claim gets it and the second finds 1 <= 1 and goes without.
  const spend = (itemId: number): boolean => {
    const spent = costs.filter(([id]) => id === itemId).length;
    if (held(player, itemId) <= spent) return false;
    costs.push([itemId, 1]);
    return true;
  };
  const won = { first: [] as Cost[], rank: [] as Cost[], kill: [] as Cost[] };
  for (const { bossId, rank, isKiller } of claims) {
    const { ownerReward, killReward } = sys.getWildBossConfigById(bossId)!;
    // Ranks count from 1. Beyond the end of the table there is no place, and then no count is
    // spent either.
    const place = sys.getWildBossRankConfigById(bossId)[rank - 1];
    // The first by damage can get both rewards, for one count of each kind. The killer's reward is
    // free.
    if (rank === 1 && spend(ItemIdWildBossFirst)) won.first.push(...draw(ownerReward, random));
    if (place && spend(ItemIdWildBossRank)) won.rank.push(...draw(place.reward, random));
    if (isKiller) won.kill.push(...draw(killReward, random));
  }
  return {
    consumeItems: pay(player, ...costs),
    firstRewards: giveAll(player, won.first),
    rankRewards: giveAll(player, won.rank),
    killRewards: giveAll(player, won.kill),
  };
}
