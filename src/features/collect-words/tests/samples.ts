/*
 * Fills the page of trades and the window of characters with fixed data, under the paths by which
 * the program opens them. The page gets a record with one trade at its limit and one without
 * reminders.
 */
import type { Samples } from '#debug/samples';
import { showInContainer } from '#debug/show-in-container';
import type { ActivityExchangeGifts } from '#features/collect-words/activity-exchange-gifts';
import type { CollectCharactersView } from '#features/collect-words/collect-characters-view';

export default {
  'view/activity/activity_everyday/activity_exchange_gifts': (page: ActivityExchangeGifts) =>
    showInContainer(page.node, 3_200_001, { rewardGets: { 32001: 1, 32003: 3 }, noRemind: [32_004] }),
  'view/activity/activity_everyday/collect_characters': (view: CollectCharactersView) => {
    // The index gives each character another amount, from 1 to 4.
    view.init([112_011, 112_012, 112_013, 112_014].map((itemId, i) => ({ itemId, amount: i + 1 })));
    view.show();
  },
} satisfies Samples;
