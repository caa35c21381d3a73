/*
 * Shows the gift page for an activity that ends in five minutes.
 */
import type { Samples } from '#debug/samples';
import { showInContainer } from '#debug/show-in-container';
import type { ActivitySelectGiftPack } from '#features/select-gifts/activity-select-gift-pack';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils/server-time';

export default {
  'view/activitySelectGift': (page: ActivitySelectGiftPack) => {
    // Slot 0 holds choice 1 and slot 1 choice 0, so this pack appears with choices made.
    playerData.shop.select_reward_id[33_002] = { 0: 1, 1: 0 };
    playerData.activityData.activityTimeMap.set(3_300_001, getSecond() + 300_000);
    showInContainer(page.node, 3_300_001, { buyGifts: { 33001: 1 } });
  },
} satisfies Samples;
