import { buildTimers } from '#features/manor/rows';
import { SysManor } from '#features/manor/sys-manor';
import { isTownsman } from '#server/people/townsfolk';
import type { Player } from '#server/players';
import { cardBonus, hasCard } from '#server/privilege-cards';
import { luckOf } from '#server/random';
import { tables } from '#server/tables';
import { HOUR } from '#startup/game-calendar';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';

/** What grows on a plot, and when it is ripe. */
export interface Cell {
  type: number;
  time: number;
}

export interface Manor {
  lv: number;
  exp: number;
  cells: Cell[];
  /** Levels of the buildings. The end of the work on one stands among the time records. */
  builds: number[];
  /** Since when a free manure ripens. */
  flushtime: number;
  /** The last day for which the greenhouse has given its seeds. */
  seedsOf?: number;
  /** When somebody came by last. */
  looks?: Record<string, number>;
}

declare module '#server/players' {
  interface Player {
    manor: Manor;
  }
}

export const sys = new SysManor(tables);
export const parameters = tables.homeConfigRef;

const { MANOR_CARD } = PRIVILEGE_CARD_ID;
const { MANOR_CELL_MAX, MANOR_RATE, MANOR_TIME_RATE } = PRIVILEGE_EFFECT;

export const EMPTY: Readonly<Cell> = { type: 0, time: 0 };

export const isUnlocked = (player: Player): boolean => hasCard(player, MANOR_CARD);

export const plotsOf = (player: Player): number =>
  sys.plotsAt(player.manor.lv, cardBonus(player, MANOR_CARD, MANOR_CELL_MAX));

export const growthTime = (player: Player, type: number): number =>
  sys.growthTime(type, player.manor.builds, cardBonus(player, MANOR_CARD, MANOR_TIME_RATE));

export const harvestOf = (player: Player, type: number): number =>
  sys.harvestOf(type, player.manor.builds, cardBonus(player, MANOR_CARD, MANOR_RATE));

// Residents

/** Seconds from one sowing of a resident to the next, in which even the slowest crop ripens. */
const ROUND = 43_200;

/** He sows when he likes, and comes to reap an hour or some after the crop is ripe. */
function cellOfResident(id: number, plot: number, now: number): Cell {
  // Not everybody sows at the same hour.
  const first = luckOf('field', id, plot).below(ROUND);
  const round = Math.floor((now - first) / ROUND);
  const luck = luckOf('crop', id, plot, round);
  const type = 1 + luck.below(sys.homeFincaAwardRefs.length);
  const sown = first + round * ROUND + luck.below(HOUR);
  const time = sown + sys.getManorSeedTime(type);
  const reaped = time + HOUR + luck.below(2 * HOUR);
  return now >= sown && now < reaped ? { type, time } : EMPTY;
}

/** All plots, from the first. */
export function cellsOf(player: Player, now: number): readonly Cell[] {
  const { cells } = player.manor;
  if (!isTownsman(player)) return cells;
  return cells.map((_, i) => (i < plotsOf(player) ? cellOfResident(player.id, i + 1, now) : EMPTY));
}

// Buildings

/** Work that is over has raised its building. */
export function finishBuildings({ manor, cycles }: Player, now: number): void {
  for (const [i, timer] of buildTimers.entries()) {
    const end = cycles[timer] ?? 0;
    if (end === 0 || end > now) continue;
    manor.builds[i]!++;
    cycles[timer] = 0;
  }
}
