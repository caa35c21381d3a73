import { AttrType } from '#state/public-def/attributes';
import type { Attributes, Feature } from './feature';
import type { Player } from './players';
import { tables } from './tables';
import { worldLevelOf } from './world-level';

const weights = new Map(tables.equipComatRef.map(({ id, comat }) => [id, comat]));

/** How much attributes are worth on their own: so pieces are rated, here as on the screen. */
export function scoreOf(attributes: Attributes): number {
  const worth = Object.entries(attributes).map(([id, value]) => value * (weights.get(Number(id)) ?? 0));
  return Math.floor(worth.reduce((sum, value) => sum + value, 0));
}

/** All that several things give together. */
export function sumOf(values: readonly (readonly [id: number | string, value: number])[]): Attributes {
  const sums: Attributes = {};
  for (const [id, value] of values) sums[Number(id)] = (sums[Number(id)] ?? 0) + value;
  return sums;
}

const isMain = (id: string) => [AttrType.atk, AttrType.hp, AttrType.def].some(each => String(each) === id);

/** The worth of bonuses that double what attack, health and defence are worth. */
const DOUBLES = 420_000;

const isMainEntry = ([id]: readonly [id: string, value: number]) => isMain(id);

/** Attack, health and defence, and by how much the bonuses raise them. */
function partsOf(attributes: Attributes): [main: number, factor: number] {
  const entries = Object.entries(attributes);
  const bonuses = entries.filter(entry => !isMainEntry(entry));
  return [
    scoreOf(Object.fromEntries(entries.filter(isMainEntry))),
    1 + scoreOf(Object.fromEntries(bonuses)) / DOUBLES,
  ];
}

/** How strong a hero is with all that he has: the more attack he has, the more a bonus on it is worth. */
export function fightScoreOf(attributes: Attributes): number {
  const [main, factor] = partsOf(attributes);
  return Math.floor(main * factor);
}

/** As much attack, health and defence as make up the score, with the bonuses that there are. */
function fitted(attributes: Attributes, score: number): Attributes {
  const [main, factor] = partsOf(attributes);
  const growth = score / factor / main;
  return Object.fromEntries(
    Object.entries(attributes).map(([id, value]) => [id, isMain(id) ? Math.ceil(value * growth) : value]),
  );
}

/** Residents have their score from birth, so that it is there at once; the attributes are worked out for who wants them. */
export function totalsOf(player: Player, features: readonly Feature[]) {
  const gained = () => sumOf(features.flatMap(feature => Object.entries(feature.attributes?.(player) ?? {})));
  const whole = (attributes: Attributes) =>
    sumOf([...Object.entries(attributes), ...tables.attrConfigRef.inborn]);
  const { fightScore } = player;
  if (fightScore !== undefined) {
    return {
      fightScore,
      get attr() {
        return whole(fitted(gained(), fightScore));
      },
    };
  }
  const { attributes: factor } = worldLevelOf(player);
  const own = Object.fromEntries(
    Object.entries(gained()).map(([id, value]) => [id, isMain(id) ? Math.floor(value * factor) : value]),
  );
  return { attr: whole(own), fightScore: fightScoreOf(own) };
}
