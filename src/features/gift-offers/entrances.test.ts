/*
 * Checks when gift offers show an entrance or a button at the side, when they end, and what is
 * left of their records afterwards. The clock of the stage stands at NOON until a test moves it
 * with wait, and times are in seconds. Each test starts from a new stage with the same three
 * gifts, then writes the player's records directly.
 */
import { beforeEach, describe, expect, it } from 'vitest';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { entranceOf } from '#state/slots/entrances';
import { sideButton } from '#state/slots/side-buttons';
import { isEntranceShown } from '#state/testing/entrance';
import { NOON, put, putTables, startStage } from '#state/testing/stage';
import { roleData } from '#ui/home/role-data';
import { takeGift } from './news';

const HOUR = 3600;
let stage: ReturnType<typeof startStage>;

beforeEach(() => {
  stage = startStage();
  stage.login();
  // Gifts 1 and 36005 last one hour, gift 2 lasts two. Other ids used below, such as 77 and 99,
  // have no gift behind them and must not affect the times.
  const gifts = [1, 2, 36_005].map(id => [id, { id, effectTime: id === 2 ? 2 * HOUR : HOUR }] as const);
  putTables({ sysShop: { idToGiftRef: new Map(gifts) } });
});

const role = (data: object) => ({ role: { _roleData: data } });

// Each row has a record that shows the entrance and one that hides it, mostly right at a limit: a
// sixth value ends the first charge, 36000 is the last limited pack and 36012 the last large one.
// For direct buy the last entry decides, and there is no gift 4.
it.each<[string, FunctionOpenId, Record<string, unknown>, Record<string, unknown>]>([
  [
    'first charge until all is claimed',
    Functions.FIRST_CHARGE,
    role({ shouchong: [1, 2, 1, 1, 2] }),
    role({ shouchong: [1, 2, 1, 1, 2, 3] }),
  ],
  ['advanced first charge', Functions.ADVANCED_FIRST_CHARGE, role({ shouchongex: [1, 2] }), role({})],
  ['limited offers', Functions.LIMITED_OFFERS, { xianshi: [[36_000, 0]] }, { xianshi: [[36_001, 0]] }],
  [
    'large offers',
    Functions.LARGE_OFFERS,
    { xianshi: [[36_012, 0]] },
    {
      xianshi: [
        [36_013, 0],
        [36_000, 0],
      ],
    },
  ],
  ['direct buy', Functions.DIRECT_GIFTS, { zhigou: [[4], [1]] }, { zhigou: [[1], [4]] }],
])('the entrance of %s', (_, functionId, shown, hidden) => {
  put(shown);
  expect(isEntranceShown(functionId)).toBe(true);
  put(hidden);
  expect(isEntranceShown(functionId)).toBe(false);
});

it('a first charge that is paid twice keeps the days that were claimed', () => {
  put(role({ shouchong: [1, NOON - HOUR, 0] }));
  takeGift({ typeId: 1, rewards: [] });
  // The start moves to the time of purchase, and the third value becomes 1, which stands for
  // bought.
  expect(roleData().shouchong).toEqual([1, NOON, 1, 1]);
  roleData().shouchong = [1, NOON, 1, 1, 2];
  takeGift({ typeId: 1, rewards: [] });
  // The 2 at the end is a claimed day; starting the record afresh would lose it.
  expect(roleData().shouchong).toEqual([1, NOON, 1, 1, 2]);
});

it('entrances end with their offers, that of a first charge never once it is bought', () => {
  const end = (id: FunctionOpenId) => entranceOf(id).endsAt!();
  put(role({ shouchong: [1, NOON, 0], shouchongex: [2, NOON] }));
  // The offer still has its hour to run here; after the wait the same call gives false, as the end
  // has come.
  expect([end(Functions.FIRST_CHARGE), isEntranceShown(Functions.FIRST_CHARGE, true)]).toEqual([
    NOON + HOUR,
    true,
  ]);
  stage.wait(HOUR);
  expect(isEntranceShown(Functions.FIRST_CHARGE, true)).toBe(false);
  roleData().shouchong = [1, NOON, 1];
  entranceOf(Functions.FIRST_CHARGE).ended!();
  entranceOf(Functions.ADVANCED_FIRST_CHARGE).ended!();
  // Bought, the first charge has the end -1 and its record survives ended, while that of the
  // advanced one is deleted.
  expect([end(Functions.FIRST_CHARGE), roleData()]).toEqual([-1, { shouchong: [1, NOON, 1] }]);

  playerData.xianshi = [
    [2, NOON + 5],
    [2, NOON],
    [36_005, NOON + 9],
    [77, 1],
  ];
  // Gift 2 counts from its earlier start, NOON, plus two hours; 36005 gives NOON + 9 plus one
  // hour. The entry 77 lies in the limited range, but without a gift it adds no end.
  expect([end(Functions.LIMITED_OFFERS), end(Functions.LARGE_OFFERS)]).toEqual([
    NOON + 2 * HOUR,
    NOON + HOUR + 9,
  ]);
  playerData.xianshi = [[36_005, NOON]];
  // The one pack left is a large one, so the limited range has no end to give.
  expect(end(Functions.LIMITED_OFFERS)).toBe(0);
});

describe('buttons at the side', () => {
  const left = (code: number) => sideButton(code)!.timeLeft();

  // The offers began 60 seconds before NOON, so that much is already gone from their one and two
  // hours.
  it.each([
    ['shouchong', 24, 1, HOUR - 60],
    ['shouchongex', 30, 2, 2 * HOUR - 60],
  ] as const)('%s goes when its time is over', (name, code, gift, seconds) => {
    put(role({ [name]: [gift, NOON - 60, 0] }));
    expect(left(code)).toBe(seconds);
    stage.wait(2 * HOUR);
    expect([left(code) > 0, roleData()]).toEqual([false, {}]);
  });

  it('limited gifts show the first end, and tell of each that goes', () => {
    const gone: (number | string)[] = [];
    overallEventTarget.on('ActivityGiftPackViewRefresh', index => gone.push(index));
    overallEventTarget.on('ActivityGiftPackViewClose', () => gone.push('all'));
    playerData.xianshi = [
      [2, NOON],
      [1, NOON],
      [99, NOON],
    ];
    // Gift 1 ends first, after one hour; gift 2 would give two, and 99 gives nothing.
    expect(left(25)).toBe(HOUR);
    stage.wait(HOUR);
    // Gift 1 stood at index 1, which is what the event carries; gift 2 now has its second hour
    // left.
    expect([left(25), gone]).toEqual([HOUR, [1]]);
    playerData.xianshi = [[2, NOON]];
    stage.wait(HOUR);
    // The last pack goes from index 0, and the event for closing follows once the list is empty.
    expect([left(25), playerData.xianshi, gone]).toEqual([0, [], [1, 0, 'all']]);
  });

  it('of packs that end together the last one goes first, while the others still stand there', () => {
    const gone: number[][] = [];
    // Records the index together with the ids still in the list at that moment, so that the order
    // of removal can be seen.
    overallEventTarget.on('ActivityGiftPackViewRefresh', index =>
      gone.push([index, ...playerData.xianshi.map(([giftId = 0]) => giftId)]),
    );
    playerData.xianshi = [
      [1, NOON],
      [36_005, NOON],
      [2, NOON],
    ];
    stage.wait(HOUR);
    left(25);
    // Packs 1 and 36005 end together at indexes 0 and 1. 36005 goes first, leaving 1 and 2, then 1
    // goes and leaves 2; from the back, no removal shifts an index that is still to be told.
    expect(gone).toEqual([
      [1, 1, 2],
      [0, 2],
    ]);
  });

  it('nothing is sold while the host reviews the game', () => {
    put({ isReview: true, ...role({ shouchong: [1, NOON, 1] }), xianshi: [[1, NOON]] });
    // Pack 1 would have a full hour left at NOON, so the 0 of button 25 comes from isReview alone.
    expect([left(24), left(25)]).toEqual([0, 0]);
  });
});
