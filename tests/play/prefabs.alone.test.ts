import { expect, test } from 'vitest';
import type { BundleIndex } from '#engine/bundle-data';
import { bundleOf } from '#engine/bundles';
import type { Node } from '#engine/node';
import type { ComponentData, NodeData } from '#engine/prefab-data';
import { refsOf } from '#engine/refs';
import { componentClass } from '#engine/registry';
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
  // The one holds all others, the other takes the connection away from the game.
  .filter(({ path }) => path !== 'mainScene' && path !== 'view/test/net_test');

/** For art that has places of its own for them. */
const LEFT_OUT = [
  'CObject.body',
  'EquipFrame.adjustNode',
  'HomeSkinItem.levelSkill',
  'JoyStick.cNode',
  'TFSpriteBase.nodeHitPoint',
  'ViewManage.maskNode',
  'WildBossPlayerInfoItem.fight',
];

function* componentsIn({ components = [], children = [] }: NodeData): Generator<ComponentData> {
  yield* components;
  for (const child of children) yield* componentsIn(child);
}

/** The class that brought the field: all that derive from it share it. */
function ownerOf(field: string, type: new () => object): new () => object {
  const base = Object.getPrototypeOf(type);
  return base.prototype && refsOf(new base()).has(field) ? ownerOf(field, base) : type;
}

test('what markup may leave out stands in some prefab at least', () => {
  const files = Object.keys(texts).filter(file => file.includes('/prefabs/'));
  const missing = new Set<string>();
  const given = new Set<string>();
  for (const { type, refs = {}, assets = {} } of files.flatMap(file => [
    ...componentsIn(JSON.parse(texts[file]!).root),
  ])) {
    const known = componentClass(type)!;
    for (const [field, { kind }] of refsOf(new known())) {
      const name = `${ownerOf(field, known).name}.${field}`;
      if (field in refs || field in assets) given.add(name);
      else if (kind === 'optional') missing.add(name);
    }
  }
  expect([...missing].filter(name => !given.has(name)).sort()).toEqual(LEFT_OUT);
});

const counts = () => ({
  ...whatIsThere(),
  assets: bundles.reduce((sum, { name }) => sum + bundleOf(name).uses, 0),
});

async function openAndClose(play: Play, bundle: string, path: string): Promise<void> {
  const node = await play.wait(bundle === 'resources' ? openSample(path) : place(bundle, path));
  await play.run(1);
  node.getComponent(ViewObject)?.close();
  node.destroy();
  // The home screen opens windows by itself, such as an offer.
  viewManage.closeAllView();
  await play.run(1);
}

async function place(bundle: string, path: string): Promise<Node> {
  const prefab = await bundleOf(bundle).load('prefab', path);
  if (prefab instanceof Error) throw prefab;
  const node = instanceOf(prefab);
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
  const left = async (bundle: string, path: string): Promise<string[]> => {
    const before = counts();
    await openAndClose(play, bundle, path);
    return Object.entries(counts()).flatMap(([what, count]) =>
      count > before[what as keyof typeof before] ? [what] : [],
    );
  };
  for (const { bundle, path } of prefabs) {
    const seen = play.errors.length;
    // Samples also change the player, and with him the home screen, once. What a view leaves, it leaves every time.
    const first = await left(bundle, path);
    const again = first.length > 0 ? await left(bundle, path) : [];
    for (const what of first) if (again.includes(what)) faults.push(`${bundle}/${path} leaves ${what}`);
    faults.push(...play.errors.slice(seen).map(error => `${bundle}/${path}: ${error.split('\n')[0]}`));
  }
  expect(faults.join('\n')).toBe('');
});
