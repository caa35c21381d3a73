import type { Attributes, Feature } from './feature';
import type { Player } from './players';
import { tables } from './tables';

const weights = new Map(tables.equipComatRef.map(({ id, comat }) => [id, comat]));

/** How much attributes are worth in a fight. */
export function scoreOf(attributes: Attributes): number {
  const worth = Object.entries(attributes).map(([id, value]) => value * (weights.get(Number(id)) ?? 0));
  return Math.floor(worth.reduce((sum, value) => sum + value, 0));
}

export function totalsOf(player: Player, features: readonly Feature[]) {
  const attr: Attributes = {};
  for (const feature of features) {
    for (const [id, value] of Object.entries(feature.attributes?.(player) ?? {})) {
      attr[Number(id)] = (attr[Number(id)] ?? 0) + value;
    }
  }
  return { attr, fightScore: scoreOf(attr) };
}
