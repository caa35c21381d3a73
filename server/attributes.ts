import { isMain, partsOfScore, powerOfPiece, fightScoreOf as scoreWith } from '#state/fight-score';
import { contextOf } from './context';
import type { Attributes, Feature } from './feature';
import type { Player } from './players';
import { tables } from './tables';
import { worldLevelOf } from './world-level';

const weights = new Map(tables.equipComatRef.map(({ id, comat }) => [id, comat]));
const worthOf = (attribute: number): number => weights.get(attribute) ?? 0;

/** All that several things give together. */
export function sumOf(values: readonly (readonly [id: number | string, value: number])[]): Attributes {
  const sums: Attributes = {};
  for (const [id, value] of values) sums[Number(id)] = (sums[Number(id)] ?? 0) + value;
  return sums;
}

/** How strong a hero is with all that he has. */
export const fightScoreOf = (attributes: Attributes): number => scoreWith(attributes, worthOf);

/** Tells what a piece adds to the player's fight score in place of the worn one. */
export function powersFor(player: Player): (piece: Attributes, worn: Attributes) => number {
  const inborn = tables.attrConfigRef.inborn.map(([id, value]) => [id, -value] as const);
  const attributes = sumOf([...Object.entries(contextOf(player).totals().attr), ...inborn]);
  const hero = { attributes, growth: worldLevelOf(player).attributes };
  return (piece, worn) => powerOfPiece(piece, worn, hero, worthOf);
}

/** As much attack, health and defence as make up the score, with the bonuses that there are. */
function fitted(attributes: Attributes, score: number): Attributes {
  const [main, factor] = partsOfScore(attributes, worthOf);
  const growth = score / factor / main;
  return Object.fromEntries(
    Object.entries(attributes).map(([id, value]) => [
      id,
      isMain(Number(id)) ? Math.ceil(value * growth) : value,
    ]),
  );
}

/** Residents have their score from birth, so that it is there at once; the attributes are worked out when asked for. */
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
    Object.entries(gained()).map(([id, value]) => [
      id,
      isMain(Number(id)) ? Math.floor(value * factor) : value,
    ]),
  );
  return { attr: whole(own), fightScore: fightScoreOf(own) };
}
