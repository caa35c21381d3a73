/*
 * Works out the table of prize boxes and the help text for each of them. Both come from the same
 * `boxes` list, so the odds that players read can't drift from the shares in the table. The help
 * texts also need the item table, from which they take the names of the prizes. `references` ties
 * the item and help ids in the rows to the tables where they must be found.
 */
import { GEM_BAG } from '#features/equipment/items';
import type { PrizeBoxRow } from '#features/merge-draw/rows';
import { ItemIdStatic } from '#state/public-def/items';
import type { HelpTipsRow } from '#state/tables/sys-help-tips';
import type { Formulas } from '#tools/tables/formulas';
import { readTables } from '#tools/tables/read-tables';
import type { References } from '#tools/tables/references';

const { ItemIdBox, ItemIdCoin, ItemIdExtractPet, ItemIdExtractSkill, ItemIdGold, ItemIdSpeedUp } =
  ItemIdStatic;
const [LUCKY_BAG, TALENT] = [3011, 10_001];
const [DRAGON, PHOENIX, RUNE, RUNE2, HALO, WING] = [11_605, 11_805, 28_021, 28_017, 186_104, 195_102];

const GROUP = 1;
const FIRST_HELP = 1041;
/** Draws within which a special prize comes. */
const SURE = 80;

type Prizes = PrizeBoxRow['special'];

/** They differ in their special prizes and in the ticket among the others. */
const boxes: [name: string, icon: string, ticket: number, special: Prizes][] = [
  [
    '灵宠宝箱',
    'big/fox',
    ItemIdExtractPet,
    [
      [PHOENIX, 1, 4],
      [DRAGON, 1, 6],
    ],
  ],
  [
    '符文宝箱',
    'big/crystal-ball',
    ItemIdExtractSkill,
    [
      [RUNE, 1, 5],
      [RUNE2, 1, 5],
    ],
  ],
  ['阵法宝箱', 'big/ringed-planet', ItemIdExtractSkill, [[HALO, 1, 10]]],
  ['羽翼宝箱', 'big/feather', ItemIdExtractPet, [[WING, 1, 10]]],
  [
    '福运宝箱',
    'big/wrapped-gift',
    ItemIdExtractSkill,
    [
      [LUCKY_BAG, 10, 5],
      [GEM_BAG, 15, 5],
    ],
  ],
];

/**
 * The shares of each box add up to 1000: the normal ones make 150 + 200 + 200 + 200 + 240 = 990
 * and the special ones 10. Whoever changes one share has to balance it with another. Ids and help
 * ids follow the order of `boxes`, from 1 and 1041 on; a box put in between would shift those
 * after it, and with them the draws recorded by box id.
 */
const activityGenericBoxRef = (): PrizeBoxRow[] =>
  boxes.map(([name, icon, ticket, special], i) => ({
    id: i + 1,
    group: GROUP,
    name,
    icon,
    cost: [ItemIdGold, 30],
    special,
    normal: [
      [ticket, 2, 150],
      [ItemIdSpeedUp, 3, 200],
      [TALENT, 15, 200],
      [ItemIdBox, 50, 200],
      [ItemIdCoin, 6000, 240],
    ],
    luck: SURE,
    helpId: FIRST_HELP + i,
  }));

function helpTexts(): HelpTipsRow[] {
  const { itemRef } = readTables();
  const nameOf = (itemId: number) => itemRef.find(({ id }) => id === itemId)?.name;
  return activityGenericBoxRef().map(({ name, helpId, special, normal }) => {
    // A share is out of 1000, so a tenth of it is the percentage: 4 reads as 0.4% and 150 as 15%.
    // The amount is skipped and isn't told in the text.
    const odds = [...special, ...normal].map(([itemId, , share]) => `${nameOf(itemId)} ${share / 10}%`);
    const rule = `每次抽取增加1点幸运值，第${SURE}次仍未获得特殊奖励时，必得特殊奖励。\n获得特殊奖励后或活动结束后，幸运值重新计算。`;
    return { refId: helpId, type: 1, title: name, text: `${odds.join('\n')}\n${rule}` };
  });
}

export const formulas = {
  activityGenericBoxRef,
  'HelpTipsRef.merge-draw': helpTexts,
} satisfies Formulas;

export const references: References = [
  ['activityGenericBoxRef.cost.0', 'itemRef.id'],
  ['activityGenericBoxRef.special.0', 'itemRef.id'],
  ['activityGenericBoxRef.normal.0', 'itemRef.id'],
  ['activityGenericBoxRef.helpId', 'HelpTipsRef.refId'],
];
