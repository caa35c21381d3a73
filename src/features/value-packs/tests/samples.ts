/*
 * Puts the page into the container of the activities on day 1, with three of its gifts bought once
 * each.
 */
import type { Samples } from '#debug/samples';
import { showInContainer } from '#debug/show-in-container';
import type { ActivityGreatValueGiftPack } from '#features/value-packs/activity-great-value-gift-pack';

export default {
  'view/activity/activity_everyday/activity_greatvalue_giftpack': (page: ActivityGreatValueGiftPack) =>
    showInContainer(page.node, 2_400_001, { day: 1, buyGifts: { 24001: 1, 24005: 1, 24004: 1 } }),
} satisfies Samples;
