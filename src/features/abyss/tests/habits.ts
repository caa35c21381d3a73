/*
 * Plays the abyss as a habit: fights with a tenth of the greatest damage the server accepts until
 * a request fails, then asks for the boxes.
 */
import { mostDamage } from '#server/copies/damage';
import { tables } from '#server/tables';
import { CopyType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { type Habit, repeat } from '#tests/pace/habit';

const { Ttime = 0 } = tables.copyRef.find(({ id }) => id === CopyType.CopyTypeBoss) ?? {};
/** Of what the server takes for possible. */
const USUAL = 0.1;

const fightsTheBeast: Habit = hero => {
  if (!hero.isOpen(Functions.ABYSS)) return;
  const damage = Math.floor(USUAL * mostDamage(hero.player, Ttime));
  repeat(() => {
    if (!hero.ask('area.areaCopyHandler.bossCopyFightEnd', { damage })) return false;
    hero.away += Ttime / 2;
    return true;
  });
  // Answers are ignored here, so a box that is refused doesn't keep the next from being asked for.
  for (const pos of [1, 2, 3]) hero.ask('area.areaCopyHandler.bossCopyGetBox', { pos });
};

export default [fightsTheBeast];
