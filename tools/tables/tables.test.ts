/*
 * Checks the tables as they are read from their files: first against the formulas and references,
 * then for rules that span several tables, such as names, sources of items and numbers in texts.
 * Many tests gather the rows that break a rule and compare them with an empty list, so that a
 * failure names them. All share one reading of the tables.
 */
import { readFileSync } from 'node:fs';
import { relative } from 'node:path';
import { strFromU8, unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import { AttrNames } from '#state/public-def/attributes';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import { _ShopType } from '#state/public-def/shops';
import { TaskConditionType } from '#state/public-def/tasks';
import type { Configuration } from '#state/tables/configuration';
import { partsIn } from '#state/tables/join-tables';
import type { ItemWayRow } from '#state/tables/sys-item';
import { groupBy } from '#state/utils/lists';
import { tableFiles } from '../asset-files.mjs';
import { buildArchive } from './archive';
import { formulas, tableModules, tableText } from './formulas';
import { stageGifts } from './gifts';
import { givenOf, sum } from './highest';
import { readTables } from './read-tables';
import { lostReferences } from './references';

/**
 * Shared by the tests below, so none may change it in place; those that need other rows spread it
 * into a new object.
 */
const tables = readTables();

const { ItemTypeNormal, ItemTypeCopyItem, ItemTypeWingChapter, ItemTypeEquipProtect } = ItemType;
const spentTypes: readonly number[] = [
  ...[ItemTypeNormal, ItemTypeCopyItem, ItemTypeWingChapter, ItemTypeEquipProtect],
];
/** Currencies, tickets, materials. */
const spent = tables.itemRef.filter(({ type }) => spentTypes.includes(type));

test.each(formulas)('$name is as its formula says; `vitest -u` writes it anew', async ({ rows, file }) => {
  // Without `await` the test could end before the file is compared.
  await expect(tableText(rows() as object)).toMatchFileSnapshot(file);
});

test('ids that refer to another table exist there', () => {
  expect(lostReferences(tables)).toEqual([]);
  // An empty result alone would also come from a search that finds nothing at all, so two wrong
  // ids are planted: 77 in a plain list, 88 in a list of lists.
  const broken = {
    ...tables,
    itemRef: [
      {
        ...tables.itemRef[0]!,
        itemWay: [1, 77],
        effectExtra: [
          [1001, 1, 1],
          [88, 1, 1],
        ],
      },
    ],
  } satisfies Configuration;
  // Other losses are allowed, because references to items that this single row replaced are lost
  // as well.
  expect(lostReferences(broken)).toEqual(
    expect.arrayContaining(['itemRef.itemWay 77', 'itemRef.effectExtra.0 88']),
  );
});

test('the chances that players are shown of a random chest make a whole', () => {
  const { ItemTypeRandomGift, ItemTypeSoulSpiritRandomGift } = ItemType;
  // Chances are in thousandths of a percent. Rounding forgives what is lost in splitting: three
  // times 33 333 make 99 999, which still counts as 100.
  const sums = tables.itemRef
    .filter(({ type }) => type === ItemTypeRandomGift || type === ItemTypeSoulSpiritRandomGift)
    .map(({ name, effectExtra = [] }) => [
      ...[name, Math.round(effectExtra.reduce((sum, [, , chance = 0]) => sum + chance, 0) / 1000)],
    ]);
  // If no chest were found, the next check would pass without looking at anything.
  expect(sums.length).toBeGreaterThan(0);
  expect(sums.filter(([, percent]) => percent !== 100)).toEqual([]);
});

test('the same goal leads to the same place, whichever table asks for it', () => {
  interface Goal {
    eventConfig?: number[];
    condition?: number[] | number[][];
    jumpId?: number;
    gobuttonListid?: number;
  }
  const places = new Map<number, Set<number>>();
  // Tables that are records rather than lists are passed over.
  for (const row of Object.values(tables).flatMap(table => (Array.isArray(table) ? (table as Goal[]) : []))) {
    // Flattening makes `[5, 1]` and `[[5, 1], [6, 2]]` both begin with 5, so only the first goal
    // of a row counts.
    const [kind] = [row?.eventConfig ?? row?.condition ?? []].flat(2);
    // With `||` a `jumpId` of 0 gives way to the other field, as a missing one does.
    const place = row?.jumpId || row?.gobuttonListid;
    if (kind && place) places.set(kind, (places.get(kind) ?? new Set()).add(place));
  }
  expect(places.size).toBeGreaterThan(5);
  expect([...places].filter(([, each]) => each.size > 1)).toEqual([]);
});

test('parts of one table do not use the same id twice', () => {
  // Goes through the files one by one, since the shared tables are already joined and no longer
  // tell which file a row came from.
  const parts = tableFiles().flatMap(file =>
    partsIn(file, JSON.parse(readFileSync(file, 'utf8'))).map(([name, rows]) => {
      // Rows whose id is missing or 0 vanish here, as `flatMap` unfolds the empty list.
      const ids = Array.isArray(rows) ? rows.flatMap((row: { id?: number }) => row.id || []) : [];
      return { table: name.split('.')[0], ids, file: relative('.', file) };
    }),
  );
  // Only tables in several parts go on; ids within a table of one part are not compared.
  const split = [...groupBy(parts, ({ table }) => table).values()].filter(({ length }) => length > 1).flat();
  const rows = split.flatMap(({ table, ids, file }) => ids.map(id => ({ row: `${table} ${id}`, file })));
  // Both entries of a pair are kept, so that a failure shows each file that has the id.
  const twice = [...groupBy(rows, ({ row }) => row).values()].filter(({ length }) => length > 1);
  expect(rows.length).toBeGreaterThan(0);
  expect(twice.flat()).toEqual([]);
});

test('open rules use each kind of condition that has a rule of its own, and no unknown one', () => {
  const conditions = tables.FunctionOpenRef.flatMap(({ open = [], otherOpen = [] }) => [
    ...open,
    ...otherOpen,
  ]);
  const names = new Map(Object.entries(TaskConditionType).map(([name, kind]) => [kind as number, name]));
  // A known kind becomes its name and an unknown one stays a number, which is what the next check
  // looks for.
  const used = conditions.flatMap(([kind]) => (kind === undefined ? [] : (names.get(kind) ?? kind)));
  expect(used.filter(name => typeof name === 'number')).toEqual([]);
  // Other kinds may occur too. When the last rule with one of these goes, its name has to leave
  // the list.
  expect(used).toEqual(
    expect.arrayContaining([
      'value_stagePass',
      'value_mainlineTask',
      'value_playerLevel',
      'value_boxLevel',
      'value_guildLevel',
      'value_homeResLevel',
      'value_rechargeTotal',
      'value_copyTrialPass',
      'value_activity_active',
      'total_wing_cost',
      'system_open_day',
    ]),
  );
});

test('what players spend comes from where its sources say', () => {
  const idsIn = (gifts: readonly (readonly number[])[]) => new Set(gifts.map(([id]) => id));
  const soldIn = (type: number) =>
    idsIn(tables.shopRef.filter(row => row.type === type).flatMap(({ rewards = [] }) => rewards));
  // The order decides: goods of a shop come first, then what a feature itself says is found there,
  // and only then the general places. Undefined means that nothing is known of the place, which is
  // not the same as an empty set.
  const giftsOf = ({ openId, goods }: ItemWayRow) => {
    // The row only tells the type of shop; everything sold in shops of that type counts.
    if (goods) return soldIn(tables.shopRef.find(({ id }) => id === goods)!.type);
    const found = tableModules.flatMap(module => module.found?.(tables)[openId as FunctionOpenId] ?? []);
    if (found.length > 0) return idsIn(found);
    if (openId === Functions.SHOP) return soldIn(_ShopType.GOODS);
    if (openId === Functions.AUTO_OPENING) return idsIn(tables.equipBoxRef.flatMap(({ gid }) => gid));
    if (openId === Functions.MAIN_LINE) return idsIn(stageGifts(tables));
    // Whatever is left may be a copy that this function opens; its gifts are those of all its
    // levels, both awards together.
    const copy = tables.copyRef.find(({ unlockingConditions }) => unlockingConditions === openId);
    const levels = tables.copyLevelRef.filter(({ copyId }) => copyId === copy?.id);
    return levels.length > 0
      ? idsIn(levels.flatMap(({ award, award2 = [] }) => [...award, ...award2]))
      : undefined;
  };
  const wrong = tables.itemWay.flatMap(way => {
    const gifts = giftsOf(way);
    const items = spent.filter(({ show, itemWay }) => show && itemWay?.includes(way.id));
    // A way of which nothing is known accuses no item.
    return gifts ? items.filter(({ id }) => !gifts.has(id)).map(({ name }) => `${name}: ${way.title}`) : [];
  });
  expect(wrong).toEqual([]);
  expect(tables.itemWay.filter(({ openId }) => !openId)).toEqual([]);
});

test('what players spend looks like nothing else that they do', () => {
  const alike = [...groupBy(spent, ({ icon }) => icon).values()].filter(items => items.length > 1);
  expect(alike.map(items => items.map(({ name }) => name))).toEqual([]);
});

test('each name stands for one thing, and each thing has one name', () => {
  const collected = tableModules.flatMap(module => module.collected ?? []);
  // Names may repeat within a table, so each table gives a name once; what remains twice is shared
  // between tables.
  const things = collected.flatMap(table => [
    ...new Set((tables[table] as { name: string }[]).map(({ name }) => name)),
  ]);
  expect(things.length).toBeGreaterThan(0);
  expect(things.filter((name, at) => things.indexOf(name) !== at)).toEqual([]);

  const functions = new Map(tables.FunctionOpenRef.map(({ refId, name }) => [refId as number, name]));
  // A copy without an opening function falls back to 0 and is listed too, unless a function has
  // that id and the same name.
  const renamed = tables.copyRef.filter(
    ({ name, unlockingConditions = 0 }) => functions.get(unlockingConditions) !== name,
  );
  expect(renamed.map(({ name }) => name)).toEqual([]);

  const items = new Map(tables.itemRef.map(({ id, name }) => [id, name]));
  // Packs, and gifts of the day, have names of their own.
  const isPack = (name: string) => /[礼包箱袋匣篮]|每日|今日|补给|自选|经费/.test(name);
  const goods = tables.shopRef.filter(({ name, rewards = [] }) => rewards.length === 1 && !isPack(name));
  // The end of the name is compared, so words may stand before the item's name. An unknown item
  // fails as well.
  expect(goods.filter(({ name, rewards }) => !name.endsWith(items.get(rewards[0]![0])!))).toEqual([]);
});

test('texts name the numbers that count', () => {
  const opening = tables.FunctionOpenRef.map(({ openTips = '', open = [], otherOpen = [] }) => ({
    text: openTips,
    conditions: [...open, ...otherOpen],
  }));
  const previews = (tables.systemForecastRef ?? []).map(({ effectName, eventConfig = [] }) => ({
    text: effectName,
    conditions: eventConfig,
  }));
  // Players see no numbers of tasks, and those of stages without their area.
  const seen = ([kind, ...values]: readonly number[]) =>
    kind === TaskConditionType.value_mainlineTask ? [] : values.map(value => value % 10_000);
  // Goes one way only: each number in a text must be among the conditions, but a condition may go
  // unmentioned. A stage 10 016 is known as 16.
  const wrong = [...opening, ...previews].filter(({ text, conditions }) => {
    const known = conditions.flatMap(condition => seen(condition as number[]));
    return (text.match(/\d+/g) ?? []).some(number => !known.includes(Number(number)));
  });
  expect(wrong).toEqual([]);

  const titles = new Map(tables.titleRef.map(({ level, name }) => [level, name]));
  const frames = tables.dressSumRef.filter(({ text }) => text?.startsWith('头衔'));
  // The second value of `taskUnlock` is the level of a title, whose present name the text must
  // give.
  expect(frames.map(({ text }) => text)).toEqual(
    frames.map(({ taskUnlock }) => `头衔晋升为${titles.get(taskUnlock![1]!)}`),
  );

  const help = tables.HelpTipsRef.find(({ refId }) => refId === 1)!;
  // `maxTime` is in seconds: 43 200 would have to appear as 12 hours.
  expect(help.text).toContain(`最多累积${tables.lordLevelConfigRef.maxTime / 3600}小时`);
});

const { all_avo, skll_avo } = AttrNames;

test.each([
  ['all blows', all_avo, 65_000],
  ['skills', skll_avo, 95_000],
])(
  'who has chosen all that guards him from %s, and has it at its highest, can still be hurt',
  (_, attribute, limit) => {
    // Bound to one attribute, so that rows for others add 0 to the sum.
    const given = givenOf(attribute, tables);
    const all = sum(tableModules.map(({ highest }) => highest?.(given, tables) ?? 0));
    // The lower bound notices when features no longer report their share, as a sum near 0 would
    // pass the upper one with ease.
    expect(all).toBeGreaterThan(limit / 2);
    expect(all).toBeLessThan(limit);
  },
);

test('the archive holds the tables, under a name that changes with them', () => {
  const files = buildArchive(tables, 'v1');
  // The name of the data is found through the file of the version, as it isn't fixed.
  const { data: name } = JSON.parse(strFromU8(files['conf/v1.json']!));
  const { 'data.json': text } = unzipSync(files[`data/${name}`]!);
  expect(JSON.parse(strFromU8(text!))).toEqual(tables);
  // Building again from equal tables must give the same name.
  expect(Object.keys(buildArchive(tables, 'v1'))).toContain(`data/${name}`);
  // Needs `redemptionCodeRef` to hold rows: emptying an empty list would change nothing.
  expect(Object.keys(buildArchive({ ...tables, redemptionCodeRef: [] }, 'v1'))).not.toContain(`data/${name}`);
});
