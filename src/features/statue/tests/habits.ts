/*
 * Plays the statue for a simulated player: offerings go into its level first, then each library is
 * prayed for while the reserve allows. Both steps ask the server and judge the result by what then
 * stands in `player.statue`.
 */
import { PrayerKind, Settling } from '#features/statue/rows';
import { LIBRARIES } from '#features/statue/sys-statue';
import type { Player } from '#server/players';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { type Habit, repeat } from '#tests/pace/habit';

/** Offerings that he gives at once. */
const MANY = 100;
/** He keeps so many for what else takes them. */
const RESERVE = 300;

const serves: Habit = hero => {
  if (!hero.isOpen(Functions.STATUE)) return;
  const { statue } = hero.player;
  // Hundreds go first and single ones take the rest: 250 offerings can go as two asks of 100, then
  // fifty of 1.
  for (const num of [MANY, 1]) repeat(() => hero.ask('connector.homePrayNewHandler.onPrayLevelUp', { num }));
  const worthOf = (lines: typeof statue.schemeInfo, id: number) =>
    (lines.find(each => each.id === id)?.detail ?? []).reduce((sum, { qulity = 0 }) => sum + qulity, 0);
  for (const id of LIBRARIES) {
    repeat(() => {
      // A library whose lines have no quality yet is prayed for even below the reserve.
      if (worthOf(statue.schemeInfo, id) > 0 && hero.held(ItemIdStatic.ItemIdGongpin) < RESERVE) return false;
      if (!hero.ask('connector.homePrayNewHandler.onPray', { id, type: PrayerKind.ordinary, code: 1 }))
        return false;
      // A tie keeps the old lines: against a sum of 5, new qualities 2 + 3 are no gain, 2 + 4 are.
      const isBetter = worthOf(statue.newSchemeInfo, id) > worthOf(statue.schemeInfo, id);
      const code = isBetter ? Settling.replace : Settling.keep;
      return hero.ask('connector.homePrayNewHandler.onPrayConfirm', { id, code });
    });
  }
};

export const levels = ({ statue }: Player): number => statue.lv ?? 0;

export default [serves];
