/*
 * Opens the prefabs listed in the freshly built bundle indexes one after another, closes them, and
 * compares counts of what is alive before and after. The bundles are built once while the module
 * loads, so the list stands before the test begins. Faults are gathered and checked together at
 * the end, so a leak in one prefab does not hide a leak in the next.
 */
import { expect, test } from 'vitest';
import type { BundleIndex } from '#engine/bundle-data';
import { bundleOf } from '#engine/bundles';
import type { Node } from '#engine/node';
import { instanceOf } from '#state/prefab-manage';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { openSample } from '../../src/debug/samples';
import { buildBundles } from '../../tools/vite/bundles';
import { type Play, startPlay } from './bench';
import { whatIsThere } from './what-is-there';

const { texts } = await buildBundles();
const bundles = Object.keys(texts)
  .filter(file => file.endsWith('/index.json'))
  .map(file => ({ name: file.split('/')[0]!, index: JSON.parse(texts[file]!) as BundleIndex }));
const prefabs = bundles
  .flatMap(({ name, index }) => Object.keys(index.prefabs ?? {}).map(path => ({ bundle: name, path })))
  // It holds all others.
  .filter(({ path }) => path !== 'mainScene');

const counts = () => ({
  ...whatIsThere(),
  assets: bundles.reduce((sum, { name }) => sum + bundleOf(name).uses, 0),
});

async function openAndClose(play: Play, bundle: string, path: string): Promise<void> {
  const node = await play.wait(bundle === 'resources' ? openSample(path) : place(bundle, path));
  await play.run(1);
  node.getComponent(ViewObject)?.close();
  node.destroy();
  await play.run(1);
}

async function place(bundle: string, path: string): Promise<Node> {
  const prefab = await bundleOf(bundle).load('prefab', path);
  if (prefab instanceof Error) throw prefab;
  const node = instanceOf(prefab);
  // A prefab without a ViewObject gets the assignment on a throwaway object, so it needs no
  // branch. The manager is set before the node joins the layer.
  Object.assign(node.getComponent(ViewObject) ?? {}, { viewManage });
  viewManage.layer1.addChild(node);
  return node;
}

test('every prefab opens and closes, and nothing of it stays', async () => {
  const play = await startPlay({ errors: /./ });
  // Tips and music of the start; and the people of the town come to rest, as they would disturb the counts.
  play.find('homeView')!.active = false;
  await play.run(5);
  const faults: string[] = [];
  for (const { bundle, path } of prefabs) {
    const before = counts();
    // The error list keeps growing over the loop, so its length marks where this prefab's own
    // errors begin.
    const seen = play.errors.length;
    await openAndClose(play, bundle, path);
    const after = counts();
    for (const [what, count] of Object.entries(after)) {
      const more = count - before[what as keyof typeof before];
      // A fall counts as a fault as well: 12 before and 11 after is reported as -1.
      if (more !== 0) faults.push(`${bundle}/${path} leaves ${more} ${what}`);
    }
    faults.push(...play.errors.slice(seen).map(error => `${bundle}/${path}: ${error.split('\n')[0]}`));
  }
  expect(faults.join('\n')).toBe('');
}, 60_000);
