import type { Attributes, Feature } from './feature';
import type { Player } from './players';
import { tables } from './tables';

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

export function totalsOf(player: Player, features: readonly Feature[]) {
  const attr = sumOf(features.flatMap(feature => Object.entries(feature.attributes?.(player) ?? {})));
  return { attr, fightScore: scoreOf(attr) };
}
