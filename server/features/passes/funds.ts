/*
 * Gives out fund rewards in steps and sells each step's extra tier. Both `bought` and `taken` hold
 * tiers as bits. A purchase adds its bit to `bought`, and the next claim pays the owned bits that
 * `taken` lacks, so whoever buys late still gets the extra part of rewards claimed before.
 * Conditions are checked when a price is asked and when rewards are claimed, but not on delivery,
 * when the goods are already paid for.
 */
import { ownedTiers, Tier } from '#features/recharge/records';
import { type Feature, refuse, serve } from '#server/feature';
import { type Cost, giveAll } from '#server/items';
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { meets } from '#server/tasks';
import { rechargeType } from '#state/public-def/recharge';

declare module '#server/players' {
  interface Player {
    funds?: {
      /** Tiers that he has bought, by 100 times the fund plus its step. */
      bought: Record<number, number>;
      /** Tiers that he has taken, by the id of the reward. */
      taken: Record<number, number>;
    };
  }
}

/**
 * Stores the empty record on the player at first use, so that what callers write into it stays.
 */
const fundsOf = (player: Player) => (player.funds ??= { bought: {}, taken: {} });

/** By 100 times the fund plus the step. */
const stepOf = (key: number) => tables.fundRef?.find(({ id, step }) => 100 * id + step === key);

/** What the player gets for what he reaches; whoever buys a step gets more. */
export default {
  services: [
    serve('connector.shopHandler.fundGetInfo', player => {
      const { bought, taken } = fundsOf(player);
      return { stepBuy: bought, rewardGets: taken, hides: {} };
    }),
    serve('connector.shopHandler.fundGetReward', (player, { id, step }) => {
      const row = stepOf(100 * id + step);
      // An unknown step gives undefined here and is refused like a closed one.
      if (!row?.effectConfig.every(condition => meets(player, condition))) refuse('no such step is open');
      const { bought, taken } = fundsOf(player);
      const owned = ownedTiers(bought[100 * id + step]);
      const rewards = (tables.fundRewardsRef ?? []).filter(
        ({ belongType, belongStep }) => belongType === id && belongStep === step,
      );
      // Rewards are taken in table order up to the first one whose condition fails: with `next` 2,
      // the first two are paid and later ones wait, even if met. -1 means that all are met.
      const next = rewards.findIndex(({ effectConfig }) => !meets(player, effectConfig));
      const won: Cost[] = [];
      for (const reward of next < 0 ? rewards : rewards.slice(0, next)) {
        // Owned but not yet taken: with free and first owned and free taken, first is left.
        const left = owned & ~(taken[reward.rewardsId] ?? 0);
        if (left & Tier.free) won.push(...reward.rewards);
        if (left & Tier.first) won.push(...reward.buyRewards1);
        if (left & Tier.second) won.push(...(reward.buyRewards2 ?? []));
        taken[reward.rewardsId] = owned;
      }
      if (won.length === 0) refuse('nothing to be taken');
      return { rewards: giveAll(player, won) };
    }),
  ],
  goods: {
    [rechargeType.fund]: {
      // The payments feature asks this to find who sells a given key; fund 2, step 3 is 203.
      sells: ({ typeId }) => stepOf(typeId) !== undefined,
      price(player, { typeId, typeIdEx }) {
        const row = stepOf(typeId);
        if (!row?.effectConfig.every(condition => meets(player, condition))) refuse('no such step is open');
        if (typeIdEx !== Tier.first) refuse('not for sale');
        if ((fundsOf(player).bought[typeId] ?? 0) & typeIdEx) refuse('bought already');
        return tables.recharge.find(({ id }) => id === row.price[0]) ?? refuse('without a price');
      },
      deliver(player, { typeId, typeIdEx }) {
        const { bought } = fundsOf(player);
        // Adds the bit to those already there; a plain assignment would lose tiers bought earlier.
        bought[typeId] = (bought[typeId] ?? 0) | typeIdEx;
        return giveAll(player, stepOf(typeId)?.openRewards1 ?? []);
      },
    },
  },
} satisfies Feature;
