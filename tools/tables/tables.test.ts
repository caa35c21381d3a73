import { strFromU8, unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import { ItemType } from '#state/public-def/items';
import { TaskConditionType } from '#state/public-def/tasks';
import type { Configuration } from '#state/tables/configuration';
import { tableFiles } from '../asset-files.mjs';
import { buildArchive } from './archive';
import { formulas, tableText } from './formulas';
import { readTables } from './read-tables';
import { lostReferences } from './references';

const tables = readTables();

test.each(formulas)('$name is as its formula says; `vitest -u` writes it anew', async ({ rows, file }) => {
  await expect(tableText(rows() as object)).toMatchFileSnapshot(file);
});

test('ids that refer to another table exist there', () => {
  expect(lostReferences(tables)).toEqual([]);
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
  expect(lostReferences(broken)).toEqual(
    expect.arrayContaining(['itemRef.itemWay 77', 'itemRef.effectExtra.0 88']),
  );
});

test('the chances that players are shown of a random chest make a whole', () => {
  const { ItemTypeRandomGift, ItemTypeSoulSpiritRandomGift } = ItemType;
  const sums = tables.itemRef
    .filter(({ type }) => type === ItemTypeRandomGift || type === ItemTypeSoulSpiritRandomGift)
    .map(({ name, effectExtra = [] }) => [
      ...[name, Math.round(effectExtra.reduce((sum, [, , chance = 0]) => sum + chance, 0) / 1000)],
    ]);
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
  for (const row of Object.values(tables).flatMap(table => (Array.isArray(table) ? (table as Goal[]) : []))) {
    const [kind] = [row?.eventConfig ?? row?.condition ?? []].flat(2);
    const place = row?.jumpId || row?.gobuttonListid;
    if (kind && place) places.set(kind, (places.get(kind) ?? new Set()).add(place));
  }
  expect(places.size).toBeGreaterThan(5);
  expect([...places].filter(([, each]) => each.size > 1)).toEqual([]);
});

test('files of one table do not use the same id twice', () => {
  const twice = Object.entries(tables).flatMap(([name, table]) => {
    const ids = Array.isArray(table) ? table.map((row: { id?: number }) => row.id) : [];
    const split = tableFiles().filter(file => file.name.split('.')[0] === name).length > 1;
    return split ? ids.filter((id, at) => id && ids.indexOf(id) !== at).map(id => `${name} ${id}`) : [];
  });
  expect(twice).toEqual([]);
});

test('open rules use each kind of condition that has a rule of its own, and no unknown one', () => {
  const conditions = tables.FunctionOpenRef.flatMap(({ open = [], otherOpen = [] }) => [
    ...open,
    ...otherOpen,
  ]);
  const names = new Map(Object.entries(TaskConditionType).map(([name, kind]) => [kind as number, name]));
  const used = conditions.flatMap(([kind]) => (kind === undefined ? [] : (names.get(kind) ?? kind)));
  expect(used.filter(name => typeof name === 'number')).toEqual([]);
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

test('the archive holds the tables, under a name that changes with them', () => {
  const files = buildArchive(tables, 'v1');
  const { data: name } = JSON.parse(strFromU8(files['conf/v1.json']!));
  const { 'data.json': text } = unzipSync(files[`data/${name}`]!);
  expect(JSON.parse(strFromU8(text!))).toEqual(tables);
  expect(Object.keys(buildArchive(tables, 'v1'))).toContain(`data/${name}`);
  expect(Object.keys(buildArchive({ ...tables, redemptionCodeRef: [] }, 'v1'))).not.toContain(`data/${name}`);
});
