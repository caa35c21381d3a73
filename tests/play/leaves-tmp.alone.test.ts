/*
 * Checks at three screen sizes that the start page, the home view, and the prefabs and samples
 * opened one by one yield no layout faults. The list of paths is made once, before the tests; each
 * size then opens its own page and play. Faults are gathered and compared as one text, so a
 * failure shows them together instead of stopping at the first.
 */
import { expect, test } from 'vitest';
import type { BundleIndex } from '#engine/bundle-data';
import { ViewObject } from '#ui/views/view-object';
import { layoutFaults } from '../../src/debug/layout-faults';
import { openSample, samplePaths } from '../../src/debug/samples';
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
    if (SIGNS.test(path) || /tactical_fairies/.test(path)) continue;
    const node = await play.wait(openSample(path));
    await play.run(0.5);
    // A prefab that is neither a sample nor holds a ViewObject is passed on as not filled.
    const isFilled = samples.has(path) || node.getComponent(ViewObject) !== null;
    faults.push(...layoutFaults(node, isFilled).map(fault => `${path}: ${fault}`));
  }
  expect(faults.join('\n')).toBe('');
});
