import { AttrType } from '#state/public-def/attributes';
import type { Attributes, Feature } from './feature';
import type { Player } from './players';
import { tables } from './tables';
import { worldLevelOf } from './world-level';

const weights = new Map(tables.equipComatRef.map(({ id, comat }) => [id, comat]));

/** How much attributes are worth in a fight. */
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

/** As much of everything that it is worth so much: attack, health and defence make up at least half of it. */
function fitted(attributes: Attributes, score: number): Attributes {
  const entries = Object.entries(attributes);
  const main = scoreOf(Object.fromEntries(entries.filter(([id]) => isMain(id))));
  const rest = scoreOf(attributes) - main;
  const share = Math.min(1, score / 2 / rest);
  const growth = (score - share * rest) / main;
  return Object.fromEntries(
    entries.map(([id, value]) => [id, Math.ceil(value * (isMain(id) ? growth : share))]),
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
  return { attr: whole(own), fightScore: scoreOf(own) };
}
