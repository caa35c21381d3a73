/*
 * Plays practice duels in both poker modes by asking the server directly, without any view. Each
 * answer carries the hand from which the next card is taken.
 */
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { activitiesOf, type Habit, repeat } from '#tests/pace/habit';

/** The easier of the two computers. */
const EASY = 1;
/** Seconds. */
const DUEL = 60;

const playsCards: Habit = hero => {
  for (const type of [ACTIVITY_MODE_TYPE.POKER_NORMAL, ACTIVITY_MODE_TYPE.POKER_ACTIVITY])
    for (const actId of activitiesOf(hero, type))
      repeat(() => {
        let { detail } = hero.ask('connector.pokerHandler.onStartAI', { actId, type: EASY }) ?? {};
        if (!detail) return false;
        // The time of a whole duel is added once at its start, not per card.
        hero.away += DUEL;
        repeat(() => {
          const { id = 0 } = detail?.selfCard?.[0] ?? {};
          const { round } = hero.ask('connector.pokerHandler.onPlayCard', { actId, id }) ?? {};
          // The next card must come from the newest hand, since the old one still holds the card
          // just played.
          detail = round?.detail;
          return round && !round.end;
        });
        return true;
      });
};

export default [playsCards];
