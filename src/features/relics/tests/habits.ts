/*
 * Lets a test hero draw relics, try to unlock and improve each one in the table, and finally wear
 * the best it owns in every slot. Wearing comes last, so that the choice counts the new stars.
 */
import { DrawKind } from '#features/relics/rows';
import { SLOTS } from '#features/relics/values';
import { tables } from '#server/tables';
import { best, type Habit, repeat } from '#tests/pace/habit';

const wearsRelics: Habit = hero => {
  const { relics } = hero.player;
  repeat(() => hero.ask('connector.reliqueHandler.reliqueGet', { type: DrawKind.one }));
  for (const { id, type } of tables.reliqueRef) {
    hero.ask('connector.reliqueHandler.reliqueUnlock', { idList: JSON.stringify([id]) });
    hero.ask('connector.reliqueHandler.reliqueStarUp', { id });
    if (relics.levels[type]) hero.ask('connector.reliqueHandler.reliquePosLvUp', { pos: type, upLv: 1 });
  }
  const worn = SLOTS.map(slot => {
    const own = tables.reliqueRef.filter(({ id, type }) => type === slot && relics.stars[id]);
    // Quality 6 with 4 stars makes 64 and beats quality 5 with 9 stars at 59. A slot without an
    // owned relic gets 0.
    return best(own, ({ id, quality }) => 10 * quality + relics.stars[id]!)[0]?.id ?? 0;
  });
  hero.ask('connector.reliqueHandler.reliqueGroupSet', {
    groupId: relics.plan,
    idList: JSON.stringify(worn),
  });
};

export default [wearsRelics];
