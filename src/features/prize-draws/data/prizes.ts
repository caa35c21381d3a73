import { GEM_BAG } from '#features/equipment/items';
import type { MilestoneRow, PrizeRow } from '#features/prize-draws/rows';
import { ItemIdStatic, type ItemPair } from '#state/public-def/items';
import { tidy } from '#tools/tables/growth';
import { readTables } from '#tools/tables/read-tables';

export const {
  ItemIdBox: BOX,
  ItemIdCoin: COIN,
  ItemIdExtractPet: PET_TICKET,
  ItemIdExtractSkill: SKILL_TICKET,
  ItemIdGold: GOLD,
  ItemIdSpeedUp: SPEED_UP,
} = ItemIdStatic;
export const [LUCKY_BAG, TALENT, COAL] = [3011, 10_001, 1050];
/** Pets, runes, a halo and wings. */
export const [UNICORN, DRAGON, PHOENIX, RUNE, RUNE2, HALO, WING] = [
  ...[11_405, 11_605, 11_805, 28_021, 28_017, 186_104, 195_102],
] as const;

/** Of 1000 draws, and what it can be. */
export type Prize = readonly [weight: number, ...reward: ItemPair[]];

export const GROUP = 1;
/** Days of the server from which on there are other amounts, and what they are multiplied by. */
export const ages = [
  [1, 1],
  [15, 1.5],
] as const;

export const Show = { small: 1, middle: 2, big: 3 } as const;

/** Of the orbit on the chart. */
const RADIUS = 178;

export function boardOf(prizes: readonly Prize[], firstId: number, factor = 1): PrizeRow[] {
  const [great, ...others] = prizes.map(([weight, ...reward], i): PrizeRow => {
    const angle = (2 * Math.PI * (i - 1)) / (prizes.length - 1);
    const [x, y] = i === 0 ? [0, 0] : [Math.sin(angle), Math.cos(angle)];
    return {
      id: firstId + i,
      group: GROUP,
      showType: i === 0 ? Show.big : reward.length > 1 ? Show.middle : Show.small,
      node: [Math.round(RADIUS * x), Math.round(RADIUS * y), 1, 1],
      reward: reward.map(([itemId, amount]) => [itemId, amount > 1 ? tidy(amount * factor) : amount]),
      weight,
    };
  });
  // The last one lies over the others.
  return [...others, great!];
}

const steps = [10, 30, 50, 80, 120, 160, 200, 250, 300, 400];

export const milestones = (firstId: number, ticket: number, factor = 1): MilestoneRow[] =>
  steps.map((times, i) => {
    const reward: ItemPair[] = [
      [ticket, 1 + Math.floor(i / 2)],
      [GOLD, tidy(2 * times * factor)],
      [LUCKY_BAG, 1 + Math.floor(i / 2)],
      [GEM_BAG, 1 + i],
      [ticket, 5 + i],
    ];
    return { id: firstId + i, group: GROUP, times, reward: [reward[i % reward.length]!] };
  });

export const forAges = <Row>(rowsOf: (factor: number, age: number) => Row[]): (Row & { areaDay: number })[] =>
  ages.flatMap(([areaDay, factor], age) => rowsOf(factor, age).map(row => ({ ...row, areaDay })));

export const percent = (share: number) => `${Number((100 * share).toFixed(1))}%`;

/** A line for each prize. Amounts may change with the age of the server, names and odds don't. */
export function oddsText(prizes: readonly Prize[]): string {
  const { itemRef } = readTables();
  const nameOf = (itemId: number) => itemRef.find(({ id }) => id === itemId)?.name ?? '';
  return prizes
    .map(([weight, ...reward], i) => {
      const name = reward.length === 1 ? nameOf(reward[0]![0]) : i === 0 ? '自选大奖' : '自选奖励';
      return `${name} ${percent(weight / 1000)}`;
    })
    .join('\n');
}
