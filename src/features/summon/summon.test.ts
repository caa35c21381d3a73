/*
 * Checks the rules of summons on a player set up afresh before each test: what a draw costs and
 * lacks, which odds apply after how many draws, which prizes are presented among the cards, and
 * that red points stay off without server data. Most numbers come from the configured pool SKILLS;
 * the test of the odds builds small tables of its own.
 */
import { beforeEach, expect, it, test } from 'vitest';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { MET, UNMET } from '#state/testing/stage';
import { startPlayer } from '#tests/player-stage';
import { costOf } from './draw';
import type { OddsRow, PoolRow } from './rows';
import { specialOf } from './summon-result-view';
import { SysSummon } from './sys-summon';

const { ItemIdExtractSkill: TICKET, ItemIdGold: GOLD } = ItemIdStatic;
const SKILLS = 1001;

beforeEach(() => {
  startPlayer();
});

/**
 * Merges into the bag: the given items are overwritten, and everything else that startPlayer put
 * there stays.
 */
const own = (items: Record<number, number>) => Object.assign(playerData.bag.bagdata, items);

// Ten draws need 10 tickets. With 3 there are 7 to make up at 20 gold each, which is 140, so 140
// gold suffices and 139 does not. With no tickets at all nothing is made up, and the amount is 0.
it.each([
  ['no tickets', 0, 700, { complete: false, moneyAmount: 0 }],
  ['enough tickets', 10, 700, { complete: false, moneyAmount: 0 }],
  ['too few, and the money for the rest', 3, 140, { complete: true, moneyAmount: 140, fixAmount: 7 }],
  ['too few, and too little money', 3, 139, { complete: false, moneyAmount: 140, fixAmount: 7 }],
])('what a draw of ten lacks with %s', (_, tickets, gold, lacks) => {
  own({ [TICKET]: tickets, [GOLD]: gold });
  expect(playerData.summonData.getSummonItemCompleteInfo(SKILLS)).toEqual(lacks);
});

test('without tickets, or when no more count today, money pays; pools without a price in money keep theirs', () => {
  const pool = sysData.sysSummon.poolOf(SKILLS)!;
  const costs = (tickets: number, used: number, more: Partial<PoolRow> = {}) => {
    own({ [TICKET]: tickets });
    playerData.summonData.summonInfo = { pools: [{ type: SKILLS, day_cost_item: used }] };
    const { itemId, amount } = costOf({ ...pool, ...more }, 10);
    return [itemId, amount];
  };
  // Five tickets still give a price of ten tickets, as the shortfall is a separate matter. With
  // none left, or with 1000 already used today, the price is 10 times 20 gold, unless moneyMax is
  // 0.
  expect([costs(5, 0), costs(0, 0), costs(5, 1000), costs(0, 0, { moneyMax: 0 })]).toEqual([
    [TICKET, 10],
    [GOLD, 200],
    [GOLD, 200],
    [TICKET, 10],
  ]);
});

test('odds change with the draws; the tiers of a wish follow, and what is locked is left out', () => {
  const odds = (area: number, more: Partial<OddsRow> = {}): OddsRow => ({
    type: 1,
    area,
    show1: [[2, 90_000]],
    ...more,
  });
  // Both wish columns are indexed by the place of the wish: place 0 adds nothing, place 1 adds a
  // tier of quality 5 with prize 3.
  const wished = {
    show2: [[1, 2]],
    showWish1: [[], [[5, 5250]]],
    showWish2: [[], [[3]]],
  } satisfies Partial<OddsRow>;
  const tables = new SysSummon({
    callpropType: [{ ...sysData.sysSummon.poolOf(SKILLS)!, type: 1 }],
    callpropBase: [odds(0, wished), odds(100), odds(300)],
    callpropReward: [
      { id: 1, reward: [[TICKET, 1]], condition: [MET] },
      { id: 2, reward: [[TICKET, 2]], condition: [UNMET] },
      { id: 3, reward: [[GOLD, 5]] },
    ],
    callpropWish: [],
    callpropPool: [],
    callpropWishDesc: [],
    callpropGreatReward: [],
  } as unknown as ConstructorParameters<typeof SysSummon>[0]);
  // A row applies from its area onwards, so 99 draws still use row 0 and 100 use the next. Beyond
  // the last area the last row stays in force.
  expect([0, 99, 100, 1000].map(total => tables.getCurrTypeActivePool(1, total)?.area)).toEqual([
    0, 0, 100, 300,
  ]);
  const shown = (wish: number) =>
    tables
      .getProbDataByPool(1, tables.callpropBaseRef[0]!, wish)
      .map(({ items, prob, txt }) => [txt[0], prob, items]);
  const usual = ['高级', 0.9, [{ itemId: TICKET, amount: 1 }]];
  // Chances are parts of 100,000, so 90,000 becomes 0.9 and 5250 becomes 0.0525. Prize 2 is
  // missing because its condition is unmet; prize 3 has no condition and is shown.
  expect(shown(-1)).toEqual([usual]);
  expect(shown(1)).toEqual([usual, ['卓越', 0.0525, [{ itemId: GOLD, amount: 5 }]]]);
});

// The pairs sit on either side of each limit: 10 pieces present the whole skill 21,113 in place of
// the pieces, while 9 present nothing.
it.each([
  ['a great pet', 11_105, 1, 11_105],
  ['a common pet', 11_104, 1, undefined],
  ['a skill of the best quality', 21_113, 1, 21_113],
  ['a lesser one', 21_112, 1, undefined],
  ['enough pieces for the skill', 31_113, 10, 21_113],
  ['too few pieces', 31_113, 9, undefined],
])('%s among the cards', (_, itemId, amount, presented) => {
  expect(specialOf({ itemId, amount })).toBe(presented);
});

test('no red point before the server has told of the summons', () => {
  expect(playerData.summonData.checkAllSummonRed()).toBe(false);
});
