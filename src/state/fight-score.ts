import { AttrType } from './public-def/attributes';

type Attributes = Readonly<Record<number, number>>;

/** What one point of an attribute is worth. */
type WorthOf = (attribute: number) => number;

const MAIN: ReadonlySet<number> = new Set([AttrType.atk, AttrType.hp, AttrType.def]);

/** The worth of bonuses that double what attack, health and defence are worth. */
const DOUBLES = 420_000;

export const isMain = (attribute: number): boolean => MAIN.has(attribute);

/** What attack, health and defence are worth, and by how much the bonuses raise that. */
export function partsOfScore(attributes: Attributes, worthOf: WorthOf): [main: number, factor: number] {
  let main = 0;
  let bonuses = 0;
  for (const [key, value] of Object.entries(attributes)) {
    const id = Number(key);
    if (isMain(id)) main += value * worthOf(id);
    else bonuses += value * worthOf(id);
  }
  return [Math.floor(main), 1 + Math.floor(bonuses) / DOUBLES];
}

/** How strong a hero is with all that he has: the more attack he has, the more a bonus on it is worth. */
export function fightScoreOf(attributes: Attributes, worthOf: WorthOf): number {
  const [main, factor] = partsOfScore(attributes, worthOf);
  return Math.floor(main * factor);
}

export interface ScoredHero {
  /** All that he has gained. What every hero is born with doesn't count. */
  attributes: Attributes;
  /** How many times the attack, health and defence of a piece count for him, by the level of his world. */
  growth: number;
}

/** What the score owes to a piece that takes the place of the worn one, or that is worn itself. */
export function powerOfPiece(
  piece: Attributes,
  worn: Attributes,
  { attributes, growth }: ScoredHero,
  worthOf: WorthOf,
): number {
  const others: Record<number, number> = { ...attributes };
  const put = (more: Attributes, sign: number) => {
    for (const [key, value] of Object.entries(more)) {
      const id = Number(key);
      others[id] = (others[id] ?? 0) + sign * value * (isMain(id) ? growth : 1);
    }
  };
  put(worn, -1);
  const without = fightScoreOf(others, worthOf);
  put(piece, 1);
  return fightScoreOf(others, worthOf) - without;
}
