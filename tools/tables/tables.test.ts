import { strFromU8, unzipSync } from 'fflate';
import { expect, test } from 'vitest';
import type { Configuration } from '#state/tables/configuration';
import { buildArchive } from './archive';
import { formulas, tableText } from './formulas';
import { readTables } from './read-tables';
import { lostReferences } from './references';

const tables = readTables();

test.each(Object.entries(formulas))(
  '%s is as its formula says; `vitest -u` writes it anew',
  async (name, rows) => {
    const file = `${import.meta.dirname}/../../assets/data/${name}.json`;
    await expect(tableText(rows() as object[])).toMatchFileSnapshot(file);
  },
);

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

test('the archive holds the tables, under a name that changes with them', () => {
  const files = buildArchive(tables, 'v1');
  const { data: name } = JSON.parse(strFromU8(files['conf/v1.json']!));
  const { 'data.json': text } = unzipSync(files[`data/${name}`]!);
  expect(JSON.parse(strFromU8(text!))).toEqual(tables);
  expect(Object.keys(buildArchive(tables, 'v1'))).toContain(`data/${name}`);
  expect(Object.keys(buildArchive({ ...tables, redemptionCodeRef: [] }, 'v1'))).not.toContain(`data/${name}`);
});
