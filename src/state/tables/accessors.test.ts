/*
 * Feeds small or deliberately damaged tables to the table accessors and compares their answers
 * with numbers that can be worked out from the rows beside them. Some tests run whole tables
 * through `sysData.init`, which tidies rows before any accessor sees them; others build one
 * accessor directly on a few rows. The stage is set up anew before each test, and the tests on
 * looks and reminders then add a player or a host of their own.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { storage } from '#engine/storage';
import { browserHost } from '#host/browser';
import { useHost } from '#host/current';
import { weChatHost } from '#host/wechat';
import { weChatStandIn } from '#tests/hosts/wechat';
import { copyTables } from '../../../tools/tables/read-tables';
import { overallEventTarget } from '../overall-event-target';
import { SkinType } from '../public-def/looks';
import { sysData } from '../sys-data';
import { NOON, put, startStage } from '../testing/stage';
import type { Configuration } from './configuration';
import { SysItemCfg } from './sys-item';
import { SysSet } from './sys-set';
import { SysSubscribe, WxSubscribeMessage } from './sys-subscribe';
import { SysWorldLevel } from './sys-world-level';

/**
 * The cast hides missing tables from the compiler. An accessor built directly also lacks the empty
 * lists that `SysData` puts in place of missing tables, so each fixture must name what its
 * accessor reads.
 */
const tables = (some: object) => some as Configuration;

beforeEach(() => {
  startStage();
});

describe('all tables', () => {
  // Careers stand apart because `init` throws without them, so each case that should succeed has
  // to pass them whole.
  const { roleRef, ...others } = copyTables();
  const withGaps = (table: unknown) =>
    Array.isArray(table) ? [null, ...table, null] : { ...(table as object), 0: null };

  it.each([
    ['are missing but for careers', {}],
    [
      'have empty rows',
      Object.fromEntries(Object.entries(others).map(([name, table]) => [name, withGaps(table)])),
    ],
  ])('can be read when they %s', (_, rest) => {
    // `init` survives an accessor that fails on its tables: it reports the error and builds that
    // accessor again on empty ones. Only the reported errors can reveal such a failure here.
    const errors = vi.spyOn(console, 'error').mockReturnValue();
    sysData.init(tables({ roleRef, ...rest }));
    expect(errors.mock.calls).toEqual([]);
  });

  it.each([
    ['null', null],
    ['an empty list', []],
  ])('may have %s where rows leave out a list', (_, empty) => {
    const { itemRef } = others;
    // `effect` comes before the spread, so a row with an effect of its own keeps it and only the
    // others get the empty value. Reading a plain row must then give it back without that column.
    sysData.init(tables({ roleRef, ...others, itemRef: itemRef.map(row => ({ effect: empty, ...row })) }));
    const plain = itemRef.find(({ effect }) => !effect)!;
    expect(sysData.sysItem.getItemCfg(plain.id)).toEqual(plain);
  });

  it('are those of another version when they have no careers', () => {
    expect(() => sysData.init(tables({ ...others, roleRef: [] }))).toThrow('no careers');
  });
});

it('opens the small help window only for short texts', () => {
  const paths = [7, 2, 999].map(id => sysData.sysHelpTips.getDlgPrefPath(id));
  expect(paths).toEqual([
    'view/home/common/help_window',
    'view/home/common/big_help_window',
    'view/home/common/big_help_window',
  ]);
});

describe('items', () => {
  const items = new SysItemCfg(
    tables({
      itemRef: [
        { id: 1, effect: [0, 50], itemWay: [7, 0, 99, 8], jump: [8] },
        { id: 2, effect: [0, 50] },
        { id: 3 },
      ],
      itemWay: [{ id: 7 }, { id: 8 }],
    }),
  );

  // For item 1, 0 and 99 have no row in `itemWay` and drop out, which leaves 7 and 8; without the
  // way, `jump` gives 8. Item 3 exists but has no sources, item 4 has no row at all.
  it.each([
    [1, true, [7, 8]],
    [1, false, [8]],
    [3, true, []],
    [4, true, undefined],
  ])('sources of item %i (way: %s)', (id, isWay, ids) => {
    expect(items.getItemSourceList(id, isWay)?.map(source => source.id)).toEqual(ids);
  });

  it('are found by what they stand for, the last of several', () => {
    expect(items.getItemCfgByEffect(50)?.id).toBe(2);
    expect(items.getItemCfgByEffect(51)).toBeUndefined();
  });
});

describe('world level', () => {
  const row = (day: number, level: number) => ({
    day,
    level,
    difference: [
      [-100, -10],
      [-10, 10],
    ],
    addition: [50, 0],
    addition2: [5, 0],
  });
  // The rows are out of order on purpose: day 10 must still find the row of day 8.
  const levels = new SysWorldLevel(tables({ wordLevelRef: [row(15, 40), row(1, 10), row(8, 30)] }));

  // Level 19 against 30 is -11, in the first range, so 50 and 5 apply. Level 20 gives -10, where
  // both ranges meet, and the second counts: a range includes its lower end but not its upper.
  // Hence +10 finds none.
  it.each([
    [10, 19, { level: 30, effect: 50, attrEffect: 5 }],
    [10, 20, { level: 30, effect: 0, attrEffect: 0 }],
    [10, 40, { level: 30, effect: undefined, attrEffect: undefined }],
    [99, 40, { level: 40, effect: 0, attrEffect: 0 }],
    [0, 5, { level: 0 }],
  ])('day %i, player level %i', (day, level, effect) => {
    expect(levels.getWorldLevelEffect(day, level)).toEqual(effect);
  });
});

describe('looks and heads', () => {
  const MAGE = 11;
  const head = (id: number, roleType: number) => ({ id, roleType });
  const look = (id: number, type: number, more: object = {}) => ({ id, type, role: 1, ...more });
  const set = new SysSet(
    tables({
      headStoreRef: [head(1, 2), head(1, MAGE), head(5, 0), head(5, MAGE)],
      dressTypeRef: [],
      dressSumRef: [
        look(41, SkinType.weaponEx, { set: 1, default: [900, 1] }),
        look(61, SkinType.clothEx, { set: 2 }),
        look(62, SkinType.clothEx, { set: 1, role: 2 }),
        look(63, SkinType.clothEx, { set: 1 }),
        look(64, SkinType.clothEx, { set: 1 }),
        look(42, SkinType.weaponEx),
        look(60, SkinType.clothEx),
        look(81, SkinType.broder, { taskUnlock: [1, 3] }),
        look(82, SkinType.broder, { taskUnlock: [1, 4] }),
        look(83, SkinType.broder),
      ],
    }),
  );

  it('takes the first head that fits, else the default of the career', () => {
    // Head 5 has two fitting rows, for career 0 and for the mage, and the earlier wins. No row has
    // id 77, so head 1 of the mage steps in.
    expect(set.getHeadRefById(5, MAGE)).toEqual(head(5, 0));
    expect(set.getHeadRefById(77, MAGE)).toEqual(head(1, MAGE));
    expect(set.getHeadStoreList(MAGE)).toEqual([head(1, MAGE), head(5, 0), head(5, MAGE)]);
  });

  it('finds looks by the item that unlocks them', () => {
    expect(set.findByItemId(900)).toBe(41);
    expect(set.findByItemId(901)).toBe(0);
    expect(set.getDressSumByItemId(900, [SkinType.clothEx])).toBeUndefined();
  });

  it('goes by the player for sets, borders and looks on loan', () => {
    const unlockSkin = vi.fn();
    put({
      role: {
        _roleData: { titleLevel: 3, skinTime: { 41: NOON + 5, 999: NOON } },
        getIsUnlock: (_: number, id: number) => id === 64 || id === 60,
        unlockSkin,
      },
    });
    // Of the clothes, 61 is of another set, 62 of another role and 63 is not unlocked, which
    // leaves 64.
    expect(set.getSameSetDressSum(41, SkinType.clothEx, 1)?.id).toBe(64);
    expect(set.getSameSetDressSum(999, SkinType.clothEx, 1)).toBeUndefined();
    // Neither 42 nor the unlocked 60 has a set; two missing sets must not count as the same one.
    expect(set.getSameSetDressSum(42, SkinType.clothEx, 1)).toBeUndefined();
    set.unlockBroder();
    // With title level 3, border 81 is reached, 82 needs 4, and 83 names no condition, so it is
    // left alone.
    expect(unlockSkin.mock.calls).toEqual([[SkinType.broder, 81]]);
    const told = vi.fn();
    overallEventTarget.on('onSkinActive', told);
    set.updateSkinTime();
    expect(told.mock.calls).toEqual([[{ type: SkinType.weaponEx, id: 41, endDtSec: NOON + 5 }]]);
  });
});

describe('reminders', () => {
  afterEach(() => useHost(browserHost()));
  const row = (refId: number, wxKey: string) => ({ group: 1, refId, wxKey });
  const newReminders = () =>
    new SysSubscribe(tables({ subscribeRef: [row(1, 'wildBoss'), row(6, 'mine'), row(7, 'qiling')] }));

  it('knows the template of each kind', () => {
    const reminders = newReminders();
    expect([1, 5, 8].map(type => reminders.getWxKey(type))).toEqual([
      WxSubscribeMessage.wildBoss,
      undefined,
      WxSubscribeMessage.pratice,
    ]);
    expect(reminders.getWxType(WxSubscribeMessage.mine)).toBe(6);
    const byPlace = new SysSubscribe(tables({ subscribeRef: { 1: row(1, 'wildBoss'), 2: row(6, 'mine') } }));
    expect(byPlace.confSubscribes.get(1)).toHaveLength(2);
  });

  // States are those of types 1, 6 and 7. With the main switch on, the locally stored 1 counts for
  // type 1 until the host names its template: "ban" then makes it 2, while "accept" gives 1 for
  // type 6 and the unnamed type 7 gets 3.
  it.each([
    ['all off', { mainSwitch: false }, false, [2, 2, 2]],
    ['on, nothing kept', { mainSwitch: true }, false, [1, 2, 2]],
    [
      'on, some kept',
      {
        mainSwitch: true,
        itemSettings: {
          [WxSubscribeMessage.mine]: 'accept',
          [WxSubscribeMessage.wildBoss]: 'ban',
          other: 'accept',
        },
      },
      true,
      [2, 1, 3],
    ],
  ])('reads the settings of the host: %s', async (_, subscriptionsSetting, isKept, states) => {
    const { api } = weChatStandIn();
    useHost(weChatHost({ ...api, getSetting: ({ success }) => success?.({ subscriptionsSetting }) }));
    storage.set('subscribe_1', '1');
    const reminders = newReminders();
    await reminders.requestSetting();
    expect(reminders.keepSubscribe).toBe(isKept);
    expect([1, 6, 7].map(type => reminders.subscribeStateKeep[`subscribe_${type}`])).toEqual(states);
    expect(Object.keys(reminders.subscribeStateKeep)).toHaveLength(3);
  });
});
