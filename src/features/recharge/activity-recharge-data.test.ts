/*
 * Checks what cards, war orders and funds grant and when a reward counts as waiting. Before a
 * test, small tables and a player's state are put on a stage, with times counted from `NOON`, and
 * `data` gets a new `ActivityRechargeData`. A case then writes straight into `cardList`,
 * `fundInfo` or the activity's record and compares the answers, without a request to the server.
 * The cases share the tables, so a changed row can alter several of them.
 */
import { beforeEach, describe, expect, it, test } from 'vitest';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { MET, NOON, put, putTables, startStage, UNMET } from '#state/testing/stage';
import { ActivityRechargeData } from './activity-recharge-data';
import { cardState, PrivilegeCardState } from './cards/card-state';
import type { CardRow, FundRewardRow, FundRow, WarOrderLevelRow, WarOrderRow } from './rows';
import { SysActivityRechargeGift } from './sys-activity-recharge-gift';

const { DAY_REWARD, LIFE_CARD, LIFE_CARD_2, LIFE_CARD_3, MANOR_CARD, MONTH_CARD, RES_CARD } =
  PRIVILEGE_CARD_ID;
const { COPY_SINGLE, COPY_SINGLE_2, COPY_SINGLE_3, COPY_SINGLE_4 } = PRIVILEGE_EFFECT;

/**
 * `funcId` equals the card's id, so the stage can close one card's function by that id. By default
 * a card gives 2 of item 3011 a day, the lucky bags that `hasFudaiNum` counts.
 */
const card = (id: number, type: number, lv: number, effect: number[], dayRewards = [[3011, 2]]) =>
  ({ id, funcId: id, type, lv, effect, dayRewards, effectTime: 30, totalBag: 7 }) as unknown as CardRow;

const WAR_ORDER = 10_001;
const WAR_ACTIVITY = 500_001;
const FUND = 7;

/**
 * The levels of the lifetime card stand as 2, 1, 3, so code that relies on their order can't lean
 * on the table's. The month card has an empty reward entry, while `RES_CARD` lacks the fields
 * altogether; both must be coped with. The fourth fund reward is met but stands behind an unmet
 * one.
 */
const tables = {
  privilegeRef: [
    card(DAY_REWARD, 1, 1, []),
    card(MONTH_CARD, 2, 1, [], [[]] as never),
    card(MANOR_CARD, 4, 1, []),
    // Without effects and rewards.
    { id: RES_CARD, funcId: RES_CARD, type: 5, lv: 1, effectTime: 30 } as unknown as CardRow,
    card(LIFE_CARD_2, 3, 2, [COPY_SINGLE_2]),
    card(LIFE_CARD, 3, 1, [COPY_SINGLE]),
    card(LIFE_CARD_3, 3, 3, [COPY_SINGLE_4]),
  ],
  privilegeEffectRef: [COPY_SINGLE, COPY_SINGLE_2, COPY_SINGLE_3, COPY_SINGLE_4].map((id, i) => ({
    id,
    effectConfig: i + 1,
  })),
  battleRef: [{ id: WAR_ORDER, type: 1, task: [[1], [2]] } as unknown as WarOrderRow],
  battleRewardsRef: [100, 200].map(effectConfig => ({ id: WAR_ORDER, effectConfig }) as WarOrderLevelRow),
  fundRef: [1, 2].map(step => ({ id: FUND, step, type: 1, effectConfig: [MET] }) as unknown as FundRow),
  fundRewardsRef: [MET, MET, UNMET, MET].map(
    (effectConfig, i) =>
      ({ belongType: FUND, belongStep: 1, rewardsId: i + 1, effectConfig }) as unknown as FundRewardRow,
  ),
  rechargeGiftRef: [],
};

let data: ActivityRechargeData;
/**
 * Replaces the whole list with cards in force whose daily reward was never taken. It writes into
 * the `data` of the current test, so it can't be called before the setup has run.
 */
const own = (...ids: number[]) => {
  data.cardList = ids.map(cardId => ({ cardId, effect: 1, buyTime: NOON, buyReward: 0, buyCount: 1 }));
};

beforeEach(() => {
  startStage();
  data = new ActivityRechargeData();
  // `getTaskStatus` and `role.tasks` share this object: a case that writes into it changes the
  // status that is reported. A new one for each test keeps such changes from spreading.
  const tasks: Record<number, number> = { 1: 0, 2: 0 };
  // Being in this map is what makes an activity run; `isRunning` asks for the key and not for the
  // time.
  const running = new Map([[WAR_ACTIVITY, NOON + DAY]]);
  put({
    activityRechargeData: data,
    activityData: { activityTimeMap: running, activityMap: new Map([[WAR_ACTIVITY, { redPoint: 0 }]]) },
    role: { _roleData: {}, getTaskStatus: (id: number) => tasks[id], tasks },
    actAlchemyData: {},
  });
  // `clientData` ties the activity to the war order, whose record is stored by activity while the
  // checks are asked by war order. Only the function of the month card is closed.
  putTables({
    sysActRechargeGift: new SysActivityRechargeGift(tables as never),
    sysActivity: {
      activityConfigs: new Map([
        [WAR_ACTIVITY, { id: WAR_ACTIVITY, modelId: ACTIVITY_MODE_TYPE.ZHANLING, clientData: [WAR_ORDER] }],
      ]),
    },
    sysCodex: { findById: (id: number) => ({ taskid: id, eventConfig: [101, 3] }) },
    sysFuncOpen: { IsOpenFunction: (id: number) => id !== MONTH_CARD },
  });
});

describe('cards', () => {
  // Without a card an effect has its own value. For `COPY_SINGLE` the highest grade among the
  // cards counts, so levels 3 and 2 together give 4 in whatever order they are owned. A higher
  // grade doesn't answer for `COPY_SINGLE_2`, which keeps its own 2. `RES_CARD` is there for a row
  // without effects.
  test.each<{ owned: number[]; asked: number; isThere: boolean; value: number }>([
    { owned: [], asked: COPY_SINGLE, isThere: false, value: 1 },
    { owned: [RES_CARD, LIFE_CARD_2], asked: COPY_SINGLE, isThere: true, value: 2 },
    { owned: [LIFE_CARD_3, LIFE_CARD_2], asked: COPY_SINGLE, isThere: true, value: 4 },
    { owned: [LIFE_CARD_3], asked: COPY_SINGLE_2, isThere: false, value: 2 },
  ])('$owned grant grades of an effect', ({ owned, asked, isThere, value }) => {
    own(...owned);
    expect([data.checkCardEffect(asked), data.getEffectValue(asked)]).toEqual([isThere, value]);
  });

  it('answer for the lifetime card by the level in force, and for any card by a record', () => {
    own(LIFE_CARD_3);
    // Asked for the first level, it returns the record of the third, the one in force.
    expect(data.getCardInfo(LIFE_CARD)?.cardId).toBe(LIFE_CARD_3);
    // `getCardInfo` has nothing for a card that isn't owned, whereas `getCardVoById` fills in a
    // blank record with zeros.
    expect([data.getCardInfo(MONTH_CARD), data.getCardVoById(MONTH_CARD).buyCount]).toEqual([undefined, 0]);
  });

  // `dayReward` is 1 in new data, so the free gift itself adds nothing and the owned card alone
  // decides. A reward waits if it wasn't taken today; 30 days ago is as good as never. The manor
  // card stays out although its reward is untouched, because its reward belongs to another place.
  test.each<{ name: string; cardId: number; taken: number; isRed: boolean; isFree: boolean }>([
    { name: 'never taken', cardId: LIFE_CARD, taken: 0, isRed: true, isFree: false },
    { name: 'taken today', cardId: LIFE_CARD, taken: NOON - 3600, isRed: false, isFree: false },
    {
      name: 'taken on this day of last month',
      cardId: LIFE_CARD,
      taken: NOON - 30 * DAY,
      isRed: true,
      isFree: false,
    },
    { name: 'that of the free gift', cardId: DAY_REWARD, taken: 0, isRed: true, isFree: true },
    { name: 'taken elsewhere', cardId: MANOR_CARD, taken: 0, isRed: false, isFree: false },
    { name: 'of a closed function', cardId: MONTH_CARD, taken: 0, isRed: false, isFree: false },
  ])('point out daily rewards: $name', ({ cardId, taken, isRed, isFree }) => {
    own(cardId);
    data.cardList[0]!.buyReward = taken;
    expect([data.getPowerCardRed(), data.getPrivilegeDayFreeRed()]).toEqual([isRed, isFree]);
  });

  it('keep lucky bags for some days until the lifetime card is bought', () => {
    const role = playerData.role._roleData;
    const bagsAfter = (days: number) => {
      // Moves the unlocking back instead of the clock forward.
      role.lifeCardUnlockTime = NOON - days * DAY;
      return data.hasFudaiNum(LIFE_CARD);
    };
    // At 2 bags a day, the day of unlocking already counts as one, 3 days give 6, and 10 days stop
    // at `totalBag`: 7 * 2 = 14.
    expect([0, 3, 10].map(bagsAfter)).toEqual([2, 6, 14]);
    own(LIFE_CARD);
    // Once the card is bought the pile is gone and the plain 2 a day remain. Other cards bring 0.
    expect([bagsAfter(10), data.hasFudaiNum(MONTH_CARD)]).toEqual([2, 0]);
  });

  it('are in one of four states', () => {
    const row = (id: number) => sysData.sysActRechargeGift.powerCardConfDic.get(id)!;
    const stateOf = (id: number, effect: number, buyReward = 0) => cardState(row(id), { effect, buyReward });
    const { NO_BUY, BUY, GET_REWARD, NO_REWRAD } = PrivilegeCardState;
    // No record and a record with `effect` 0 both mean not bought.
    expect([cardState(row(LIFE_CARD), null), stateOf(LIFE_CARD, 0), stateOf(LIFE_CARD, 1)]).toEqual([
      ...[NO_BUY, NO_BUY, BUY],
    ]);
    // A reward taken at `NOON` is today's. The month card is in force, but its empty reward entry
    // counts as no reward.
    expect([stateOf(LIFE_CARD, 1, NOON), stateOf(MONTH_CARD, 1)]).toEqual([GET_REWARD, NO_REWRAD]);
  });
});

// The first level is reached at 100, not at 99. `stage` 2 stands for a buyer: it opens the second
// half of a level and the second list of tasks, so task 2 counts only with it.
test.each<{ name: string; record: object; done?: number[]; isRed: boolean }>([
  { name: 'no level', record: { exp: 99, rewardGets: {} }, isRed: false },
  { name: 'a level', record: { exp: 100, rewardGets: {} }, isRed: true },
  { name: 'a level that is taken', record: { exp: 100, rewardGets: { 1: 1 } }, isRed: false },
  { name: 'its paid half', record: { exp: 100, stage: 2, rewardGets: { 1: 1 } }, isRed: true },
  { name: 'a task', record: { exp: 0, taskGets: [] }, done: [1], isRed: true },
  { name: 'a task that is taken', record: { exp: 0, taskGets: [1] }, done: [1], isRed: false },
  { name: 'a task for buyers', record: { exp: 0, taskGets: [] }, done: [2], isRed: false },
  { name: 'the same for a buyer', record: { exp: 0, stage: 2, taskGets: [] }, done: [2], isRed: true },
  { name: 'a box', record: { exp: 2150, boxGetNum: 18 }, isRed: true },
  { name: 'boxes after the last', record: { exp: 2250, boxGetNum: 3 }, isRed: false },
])('a war order with $name', ({ record, done = [], isRed }) => {
  // The case is spread last, so its fields win over the defaults of nothing bought and no box
  // taken.
  playerData.actAlchemyData[WAR_ACTIVITY] = { stage: 0, boxGetNum: 0, ...record };
  const { tasks } = playerData.role as unknown as { tasks: Record<number, number> };
  // Tasks start at 0, and 3 is the second number of their `eventConfig`.
  for (const id of done) tasks[id] = 3;
  expect(data.checkWarOrderRed(WAR_ORDER)).toBe(isRed);
  // `checkWarOrderRed` also writes its answer into the activity, as 1 or 0.
  expect(playerData.activityData.activityMap.get(WAR_ACTIVITY)?.redPoint).toBe(Number(isRed));
});

// Reward 2 is the last one reached, since the unmet third ends the run; once it is taken, the met
// fourth must not light the fund. Buying opens a paid half that waits again. Step 2 has no reward
// rows, so step 1 alone decides.
test.each([
  { name: 'before its record comes', record: undefined, isRed: false },
  { name: 'with a reward', record: {}, isRed: true },
  { name: 'whose last reached reward is taken', record: { rewardGets: { 2: 1 } }, isRed: false },
  { name: 'whose paid half waits', record: { rewardGets: { 2: 1 }, stepBuy: { 701: 2 } }, isRed: true },
])('a fund $name', ({ record, isRed }) => {
  data.fundInfo = record;
  // The fund is asked for directly and through the list of funds, which must agree.
  expect([data.checkFundRed(FUND), data.getFundRed()]).toEqual([isRed, isRed]);
});
