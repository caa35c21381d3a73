/*
 * Makes the rows for the word trades and for the one group that offers them. A trade's cost comes
 * from its name, and the group takes its shop ids from the trades themselves, so a new trade joins
 * the group without further changes.
 */
import type { TradeRow } from '#features/collect-words/trades';
import { ItemIdStatic } from '#state/public-def/items';
import { characters } from '#state/public-def/materials';
import type { Formulas } from '#tools/tables/formulas';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } = ItemIdStatic;

/** Each day has a task for each of them, so that a week brings seven. */
type Character = keyof typeof characters;

/**
 * Spreading the name gives its characters, each of which costs one item: 花月 takes one 花 and one 月.
 * The cast hides unknown characters from the compiler, so a name may only use keys of
 * `characters`.
 */
const trade = (id: number, name: string, limit: number, ...reward: TradeRow['reward']): TradeRow => ({
  id,
  name,
  limit,
  reward,
  material: [...name].map(character => [characters[character as Character], 1]),
});

const activityGenericCollectShopRef = (): TradeRow[] => [
  trade(32_001, '花好月圆', 3, [ItemIdGold, 300]),
  trade(32_002, '花月', 2, [ItemIdExtractPet, 3]),
  trade(32_003, '月圆', 3, [ItemIdExtractSkill, 2]),
  trade(32_004, '花好', 3, [ItemIdSpeedUp, 5]),
  trade(32_005, '圆', 0, [ItemIdBox, 10]),
];

const activityGenericCollectRef = () => [
  { group: 1, shop: activityGenericCollectShopRef().map(({ id }) => id), desc: 1061 },
];

export const formulas = { activityGenericCollectRef, activityGenericCollectShopRef } satisfies Formulas;

export const references: References = [
  ['activityGenericCollectRef.shop', 'activityGenericCollectShopRef.id'],
  ['activityGenericCollectRef.desc', 'HelpTipsRef.refId'],
  ['activityGenericCollectShopRef.material.0', 'itemRef.id'],
  ['activityGenericCollectShopRef.reward.0', 'itemRef.id'],
];
