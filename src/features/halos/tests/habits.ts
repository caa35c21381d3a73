/*
 * Plays the halo part of a simulated hero's routine. Each run levels and refines first, buys an
 * unlock item if enough is held, then tries to unlock and raise every look, and ends with the
 * shared skill and enhancement. Buying comes before unlocking, so a look bought in a run can be
 * unlocked in the same run.
 */
import type { Player } from '#server/players';
import { tables } from '#server/tables';
import { Functions } from '#state/public-def/functions';
import { type Habit, repeat } from '#tests/pace/habit';

const plans = tables.haloAppearanceRef.flatMap(({ id, unlockItem }) => {
  // A look without an unlock item, or whose item is not the first reward of some offer, gets no
  // plan.
  const offer = tables.shopRef.find(({ rewards }) => unlockItem && rewards[0]?.[0] === unlockItem);
  return offer ? { id, offer } : [];
});

/** He leaves enough jade for the next halo that a shop sells. */
const savesForPlans: Habit = hero => {
  if (!hero.isOpen(Functions.HALOS)) return;
  const next = plans.find(({ id }) => !hero.player.halo.adv_info?.some(each => each.id === id));
  // Falls to 0 once every planned look is owned, so nothing is held back any longer.
  hero.saves = next?.offer.amount ?? 0;
  if (next && hero.held(next.offer.itemId) >= hero.saves)
    hero.ask('connector.shopHandler.shopBuy', { shopId: next.offer.id, times: 1 });
};

/** The halo that he wears first, then the others. */
const enhances: Habit = hero => {
  const looks = [hero.player.halo.use_m_id ?? 0, ...tables.haloAppearanceRef.map(({ id }) => id)];
  for (const id of looks) {
    // Counted anew for each look, since the request before may have used some up.
    const num = hero.held(tables.haloParameterRef.HaloEnhancement);
    if (num > 0) hero.ask('connector.mountHandler.onMountEnhancement', { id, num });
  }
};

const wearsHalo: Habit = hero => {
  repeat(() => hero.ask('connector.mountHandler.onUpgradeAll', {}));
  hero.ask('connector.mountHandler.onMountRefineAll', {});
  savesForPlans(hero);
  for (const { id } of tables.haloAppearanceRef ?? []) {
    hero.ask('connector.mountHandler.onMountUnlock', { id });
    hero.ask('connector.mountHandler.onUpgradeAdvMount', { id });
  }
  hero.ask('connector.mountHandler.onSkillLevelUp', {});
  enhances(hero);
};

export const levels = ({ halo }: Player): number => halo.n_lv ?? 0;

export default [wearsHalo];
