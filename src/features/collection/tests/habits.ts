/*
 * Plays the collection as a steady player would, asking the server to unlock, raise and finally
 * decompose cards once the function is open.
 */
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { type Habit, repeat } from '#tests/pace/habit';

const collects: Habit = hero => {
  if (!hero.isOpen(Functions.COLLECTION)) return;
  hero.ask('connector.collectionHandler.onCollectionActive', {});
  for (const { id } of tables.collectionRef) {
    if (!hero.player.collection.cards[id])
      hero.ask('connector.collectionHandler.onCollectionActivePiece', { id });
    // Looks again after the request, since it may have been refused; a card still missing cannot
    // be raised.
    if (!hero.player.collection.cards[id]) continue;
    hero.ask('connector.collectionHandler.onCollectionStarUp', { id });
    repeat(() => hero.ask('connector.collectionHandler.onCollectionLevelUp', { id }));
  }
  hero.ask('connector.collectionHandler.onCollectionDecompose', {});
};

export default [collects];
