import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import type { Choices } from '../shop-data';

/** Whether the player composes this gift himself; `open` asks for one where he has still to choose. */
export function isComposed(shopId: number, which: 'any' | 'open' = 'any'): boolean {
  const slots = sysData.sysShop.findSelectGiftRefById(shopId)?.selectReward ?? [];
  return slots.length > 0 && (which === 'any' || chosenRewards(shopId).length < slots.length);
}

/** What the player has chosen for a gift of the shop, by its slots; open ones are left out. */
export function chosenRewards(shopId: number): ItemPair[] {
  const { sysShop } = sysData;
  const choices: Choices = playerData.shop.select_reward_id[shopId] ?? {};
  const slots = sysShop.findSelectGiftRefById(shopId)?.selectReward ?? [];
  return slots.flatMap((group, slot) => {
    const chosen = sysShop.findSelectGiftRewardRefById(group)?.reward[choices[slot] ?? -1];
    return chosen ? [chosen] : [];
  });
}
