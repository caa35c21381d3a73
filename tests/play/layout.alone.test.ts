import { expect, test } from 'vitest';
import type { BundleIndex } from '#engine/bundle-data';
import { setTextImages } from '#engine/ui/text-images';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { changeRows } from '#state/tables/table-rows';
import { ViewObject } from '#ui/views/view-object';
import { layoutFaults } from '../../src/debug/layout-faults';
import { openSample, samplePaths } from '../../src/debug/samples';
import { knownColumns } from '../../tools/tables/own-columns';
import { copyTables } from '../../tools/tables/read-tables';
import { buildBundles } from '../../tools/vite/bundles';
import { openPage, startPlay } from './bench';

const { texts } = await buildBundles();
const { prefabs = {} }: BundleIndex = JSON.parse(texts['resources/index.json']!);
/** Examples for the kit, and views of other bundles. */
const others = samplePaths().filter(path => !(path in prefabs));
const paths = [...Object.keys(prefabs).filter(path => path.startsWith('view/')), ...others];

/** Signs of buffs stand close together in the fight; a tap between them does no harm. */
const SIGNS = /battle\/(buff_item|special_buff)$/;

test.each([
  [750, 1334],
  [750, 1624],
  [768, 1024],
])('at %i x %i nothing is cut off, in the way or too small for a finger', async (width, height) => {
  const options = { size: [width, height], errors: /./ } as const;
  const page = await openPage(options);
  await page.until(() => page.find('进入游戏') !== undefined, 'the player can enter');
  const faults = layoutFaults(page.find('loadLongView')!);
  const play = await startPlay(options);
  await play.run(1);
  faults.push(...layoutFaults(play.find('homeView')!));
  const samples = new Set(samplePaths());
  for (const path of paths) {
    if (SIGNS.test(path)) continue;
    const node = await play.wait(openSample(path));
    await play.run(0.5);
    const isFilled = samples.has(path) || node.getComponent(ViewObject) !== null;
    faults.push(...layoutFaults(node, isFilled).map(fault => `${path}: ${fault}`));
  }
  expect(faults.join('\n')).toBe('');
});

/** What our tables name by its path, the real ones name within a folder of its kind. */
const OWN_PICTURE = /^(?:emoji|big|skill|part|scene|kit)\//;

/** Skins of figures that are single pictures here. */
const SKINS = /^(?:dressSumRef\.model|haloElfRef\.modelSkin)$/;

/** Our tables with pictures that nobody has, each named after its column. */
function withoutPictures(): Configuration {
  const tables = Object.entries(copyTables()).map(([name, table]: [string, object]) => {
    const { columns = [] } = knownColumns[name] ?? {};
    const renamed = ([column, value]: [string, unknown]) =>
      columns.includes(column) &&
      typeof value === 'string' &&
      OWN_PICTURE.test(value) &&
      !SKINS.test(`${name}.${column}`)
        ? [column, `?${name}.${column}`]
        : [column, value];
    return [name, changeRows(table, row => Object.fromEntries(Object.entries(row).map(renamed)))];
  });
  return Object.fromEntries(tables);
}

test('pictures of tables are looked for in the folders of their kinds', async () => {
  sysData.init(withoutPictures());
  const play = await startPlay({ errors: /./ });
  // Texts name items as the tables do.
  setTextImages((_, found) => found(null));
  await play.run(1);
  for (const path of paths) {
    if (SIGNS.test(path)) continue;
    await play.wait(openSample(path));
    await play.run(0.2);
  }
  const asked = play.errors.flatMap(error => error.match(/[\w/]*\?\w+\.\w+/g) ?? []);
  expect(new Set(asked).size).toBeGreaterThan(30);
  expect([...new Set(asked.filter(path => !path.includes('/')))]).toEqual([]);
});
