/*
 * Plays the practice rooms as a regular player would: finished halos come home first, then free
 * ones are set to practise, and last an upgrade is asked for each decoration.
 */
import { LONGEST, POINTS } from '#features/practice/rules';
import { contextOf } from '#server/context';
import { tables } from '#server/tables';
import { best, type Habit } from '#tests/pace/habit';

const practises: Habit = hero => {
  const { practice } = hero.player;
  const now = hero.ask('area.homePractiseHandler.onPractiseInfo', {});
  for (const { mid = 0, time = 0 } of now?.myMount ?? [])
    if (contextOf(hero.player).now >= time + LONGEST)
      hero.ask('area.homePractiseHandler.onEndPractise', { mid });
  for (const { id: mid } of best(tables.haloAppearanceRef, ({ quality }) => quality))
    for (let pos = 1; pos <= POINTS && !practice.places[mid]; pos++)
      hero.ask('area.homePractiseHandler.onStartMyPractise', { mid, pos });
  for (const { id } of tables.homeDecorateRef) hero.ask('area.homePractiseHandler.onDecoUpgrade', { id });
};

export default [practises];
