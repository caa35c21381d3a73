/*
 * Plays the manor for a simulated player by sending requests straight to the handlers. Each round
 * goes over the plots before the houses, so a plot is reaped, sown and manured in that order. Most
 * requests go out without a check whether they can succeed.
 */
import { isUnlocked, plotsOf } from '#server/features/manor/state';
import type { Player } from '#server/players';
import { HomeManorItem } from '#state/public-def/items';
import type { Habit } from '#tests/pace/habit';

const { Item_seed_1, Item_seed_2, Item_seed_3, Item_manure_1 } = HomeManorItem;

/** What ripens over night comes last. */
const seeds = [Item_seed_3, Item_seed_2, Item_seed_1];

const farms: Habit = hero => {
  const { manor } = hero.player;
  hero.ask('area.homeManorHandler.onManorInfo', {});
  hero.ask('area.homeManorHandler.onAddManure', {});
  for (let id = 1; id <= plotsOf(hero.player); id++) {
    hero.ask('area.homeManorHandler.onReap', { id });
    // With only `Item_seed_1` and `Item_seed_2` held, `Item_seed_2` is sown; with none the plot is
    // left as it is.
    const sid = seeds.find(seed => hero.held(seed) > 0);
    if (sid) hero.ask('area.homeManorHandler.onSeed', { id, sid });
    hero.ask('area.homeManorHandler.onExpedite', { id, mid: Item_manure_1, num: 1 });
  }
  for (const [i] of manor.builds.entries()) hero.ask('area.homeManorHandler.onBuildUpgrade', { id: i + 1 });
  if (isUnlocked(hero.player)) hero.ask('area.homeManorHandler.onQuickReap', {});
};

export const levels = ({ manor }: Player): number => manor.lv ?? 0;

export default [farms];
