import { change, held } from '#server/items';
import type { Player } from '#server/players';
import { weekNumber } from '#startup/game-calendar';
import { ItemIdStatic } from '#state/public-def/items';

declare module '#server/players' {
  interface Player {
    /** The week of the building material that he has. */
    materialWeek?: number;
  }
}

export const MATERIAL = ItemIdStatic.ItemGuildWarBuild;

// Building material goes at the end of a week

export function takeBack(player: Player, now: number): void {
  const week = weekNumber(now);
  const gone = player.materialWeek === week ? 0 : held(player, MATERIAL);
  player.materialWeek = week;
  if (gone > 0) change(player, MATERIAL, -gone);
}
