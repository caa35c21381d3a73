import { playerData } from '#state/player-data';
import { TaskConditionType } from '#state/public-def/tasks';

/** Places, for skills or pets, that open on the main line: with which stage, 0 for none, and what players read before. */
export type StagePlaces = readonly (readonly [stage: number, tip: string])[];

/** Places count from 1. */
export function placeState(places: StagePlaces, place: number): { type: boolean; optips: string } {
  const [stage, optips] = places[place - 1] ?? [Number.POSITIVE_INFINITY, ''];
  // Fights that are on while the game restarts ask as well, and there is no player then.
  const passed = playerData.role.getTaskConditions(TaskConditionType.value_stagePass);
  return { type: passed >= stage, optips };
}

export const openPlaces = (places: StagePlaces): number =>
  places.filter((_, i) => placeState(places, i + 1).type).length;
