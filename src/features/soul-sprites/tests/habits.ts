/*
 * Plays a hero's habits with sprites: call what can be called, merge pairs, then put the best into
 * the fight and level them up. It reads the server's own state between requests, so each step
 * builds on what the last one left.
 */
import { canMerge } from '#features/soul-sprites/seats';
import { sprites } from '#server/features/soul-sprites/sprites';
import { best, type Habit, repeat } from '#tests/pace/habit';

const callsSprites: Habit = hero => {
  const own = hero.player.sprites;
  for (const { type } of sprites.soulSpriteSummonRef)
    repeat(() => hero.ask('connector.soulSpiritHandler.callNewOne', { type }));
  const rowOf = (soulId: number) => sprites.getSoulSpriteCfg(soulId)!;
  const mergeTwo = () => {
    const seated = own.bag.filter(({ soulId }) => soulId > 0);
    // Looking only behind `one` tries each pair once. Without a pair the result is undefined, and
    // no request is made.
    for (const [i, one] of seated.entries()) {
      const other = seated
        .slice(i + 1)
        .find(each => canMerge(rowOf(one.soulId), rowOf(each.soulId), sprites));
      if (other)
        return hero.ask('connector.soulSpiritHandler.mergeNewOne', { slot1: one.slot, slot2: other.slot });
    }
    return undefined;
  };
  repeat(mergeTwo);
  const worth = ({ soulId }: { soulId: number }) => (soulId ? rowOf(soulId).quality : 0);
  for (const { slot } of own.fight) {
    const [better] = best(own.bag, worth);
    const seat = own.fight.find(each => each.slot === slot)!;
    // An empty seat is worth 0, so any sprite beats it; one of equal quality is not swapped.
    if (better && worth(better) > worth(seat))
      hero.ask('connector.soulSpiritHandler.swapSeat', { slot1: slot, slot2: better.slot });
    repeat(() => hero.ask('connector.soulSpiritHandler.levelUp', { slot }));
  }
};

export default [callsSprites];
