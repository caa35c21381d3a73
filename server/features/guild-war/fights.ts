import { WarBuff } from '#features/guild-war/rows';
import type { World } from '#server/feature';
import type { Guild } from '#server/features/guild/guilds';
import { beats } from '#server/fight-records';
import { fightingStrengthOf } from '#server/people/strength';
import { luckOf, type Random } from '#server/random';
import { tables } from '#server/tables';
import { WHOLE } from '#state/utils/number-texts';
import { bonusesOf } from './artifacts';
import { hurtSum } from './boss';
import { bonusOf } from './building';
import { campOf } from './camp';

/** Two members, which side has won, and with what share of their health they came, in units of 100,000. */
export type Duel = [left: number, right: number, winSide: number, leftHealth: number, rightHealth: number];

export interface Road {
  /** Who stood there when the fight began. */
  lines: [left: number[], right: number[]];
  duels: Duel[];
  /** -1 where nobody stood. */
  winSide: number;
}

/** Duels of a road: one each minute, for half an hour. */
const MOST = 30;

/** Share of his health that a winner loses against somebody who is nearly too strong; an equal takes half of that. */
const TOLL = 0.5;

const MORALE = tables.battleBuffRef.find(({ id }) => id === WarBuff.morale)?.value ?? 0;

/** By what all values of a guild's members are multiplied on each road. */
function factorsOf(world: World, guild: Guild, hasMorale: boolean): number[] {
  const general = bonusOf(campOf(world, guild).building) + (hasMorale ? MORALE : 0);
  return bonusesOf(world, guild).map(bonus => 1 + (general + bonus) / WHOLE);
}

export function fightRoads(world: World, guilds: readonly [Guild, Guild], at: number): Road[] {
  const hurts = guilds.map(guild => hurtSum(world, guild));
  const factors = guilds.map((guild, i) => factorsOf(world, guild, hurts[i]! > hurts[1 - i]!));
  return [0, 1, 2].map(road => {
    const lines = guilds.map(guild => [...campOf(world, guild).roads[road]!]) as Road['lines'];
    const powerOf = (side: number, id: number) =>
      fightingStrengthOf(world, id) * (factors[side]?.[road] ?? 1);
    return fightRoad(lines, powerOf, luckOf('war fight', guilds[0].gid, at, road));
  });
}

/** One after the other. Who wins stays, with what health he has left. */
export function fightRoad(
  lines: Road['lines'],
  powerOf: (side: number, id: number) => number,
  luck: Random,
): Road {
  const duels: Duel[] = [];
  const waiting = lines.map(ids => [...ids]);
  const health = [1, 1];
  while (duels.length < MOST) {
    const fighters = waiting.map(([first]) => first);
    const [left, right] = fighters;
    if (left === undefined || right === undefined) break;
    const powers = fighters.map((id, side) => Math.max(1, powerOf(side, id!) * health[side]!));
    const winSide = beats(powers[0]!, powers[1]!, luck) ? 0 : 1;
    const [own, other] = health.map(share => Math.max(1, Math.round(share * WHOLE)));
    duels.push([left, right, winSide, own!, other!]);
    const loser = 1 - winSide;
    health[winSide]! *= 1 - (TOLL * powers[loser]!) / (powers[0]! + powers[1]!);
    health[loser] = 1;
    waiting[loser]!.shift();
  }
  const [left, right] = waiting.map(ids => ids.length) as [number, number];
  const last = duels.at(-1)?.[2] ?? -1;
  return { lines, duels, winSide: left === right ? last : left > right ? 0 : 1 };
}

/** How many each member has beaten. */
export function killsOf(roads: readonly Road[], side: number): Map<number, number> {
  const kills = new Map<number, number>();
  for (const { lines, duels } of roads) {
    for (const id of lines[side]!) kills.set(id, 0);
    for (const duel of duels) {
      const winner = duel[side]!;
      if (duel[2] === side) kills.set(winner, (kills.get(winner) ?? 0) + 1);
    }
  }
  return kills;
}
