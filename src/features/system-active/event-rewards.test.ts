/*
 * Checks that the reward of a harvest reaches the bag at once while its window waits.
 */
import { expect, it } from 'vitest';
import { playerData } from '#state/player-data';
import { SystemActiveType } from '#state/public-def/activities';
import { ItemIdStatic } from '#state/public-def/items';
import { startPlay } from '#tests/play/bench';
import { showEventRewards } from './event-rewards';

it('what an event pays is stored and shown, a harvest after it has been seen', async () => {
  const play = await startPlay();
  await play.run(1);
  const rewards = [{ itemId: ItemIdStatic.ItemIdCoin, amount: 5, newAmount: 1005 }];
  void showEventRewards({ type: SystemActiveType.homeReap, rewards });
  // This stays within the 2 seconds that showEventRewards waits after a harvest; the next run goes
  // past them.
  await play.run(1.5);
  expect([playerData.bag.getAmount(ItemIdStatic.ItemIdCoin), play.views()]).toEqual([1005, ['homeView']]);
  await play.run(1);
  expect(play.views()).toEqual(['homeView', 'rewardView']);
});
