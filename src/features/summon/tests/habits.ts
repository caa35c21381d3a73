/*
 * Takes a hero through the rows of tables.callpropType and has him draw in a fixed order: the free
 * draw, tens for gold, tens for points, then single tickets.
 */
import { tables } from '#server/tables';
import { ItemIdStatic } from '#state/public-def/items';
import { type Habit, repeat } from '#tests/pace/habit';

const Paid = { ticket: 1, gold: 2, free: 3 } as const;

const draws: Habit = hero => {
  const { summons } = hero.player;
  for (const { type, wishArea = [] } of tables.callpropType) {
    const draw = (times: number, code: number) =>
      hero.ask('connector.summonHandler.onChouka', { type, times, code });
    // A pool without a record yet gives undefined here, not 0, and is left without a wish.
    if (wishArea.length > 0 && summons.pools[type]?.wish.length === 0)
      wishArea.some(id => hero.ask('connector.summonHandler.onSetWish', { type, idList: [id] }));
    draw(1, Paid.free);
    // The comparison comes first, so no gold is asked for once it has sunk to hero.saves.
    repeat(() => hero.held(ItemIdStatic.ItemIdGold) > hero.saves && draw(10, Paid.gold));
    repeat(() => hero.ask('connector.summonHandler.onScoreChouka', { type, times: 10 }));
    repeat(() => draw(1, Paid.ticket));
  }
};

export default [draws];
