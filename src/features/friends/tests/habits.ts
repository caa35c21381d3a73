/*
 * Lets a simulated player see to his friends once per visit mark: below ten friends he applies to
 * everybody suggested, and in any case he asks to collect and send coins.
 */
import { Functions } from '#state/public-def/functions';
import type { Habit } from '#tests/pace/habit';

const FRIENDS = 10;

const greets: Habit = hero => {
  if (!hero.isOpen(Functions.FRIENDS) || hero.visits.friends) return;
  hero.visits.friends = 1;
  const { friends = [] } = hero.player;
  if (friends.length < FRIENDS) {
    // No answer counts as no suggestions.
    const { list = [] } = hero.ask('area.friendHandler.getSuggest', {}) ?? {};
    hero.ask('area.friendHandler.addFriend', {
      idList: JSON.stringify(list.map(({ showInfo }) => showInfo?.id)),
    });
  }
  const idList = JSON.stringify(friends);
  hero.ask('area.friendHandler.getCoin', { idList });
  hero.ask('area.friendHandler.sendCoin', { idList });
};

export default [greets];
