/*
 * Makes a simulated hero request each suit piece missing from his book once the function is open,
 * without checking that he owns it.
 */
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import type { Habit } from '#tests/pace/habit';

const completesSuits: Habit = hero => {
  if (!hero.isOpen(Functions.DRESS_BOOK)) return;
  for (const id of tables.fashionIllustratedRef.flatMap(({ packageContent }) => packageContent))
    if (!hero.player.dressBook.includes(id)) hero.ask('connector.handbookHandler.onSkinActive', { id });
};

export default [completesSuits];
