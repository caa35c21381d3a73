/*
 * Runs the loading of bundles against files held in memory, without a screen or a network. The
 * tests share one bundle object and one table of files, both put back to a known state before each
 * test. Loads answer only in a later frame, so a test starts a load, lets frames pass with a
 * helper and only then awaits the promise; awaiting first would hang, since nothing else steps the
 * game.
 */
import { beforeEach, expect, test } from 'vitest';
import { memorySource, setBundleSource } from './bundle-source';
import { bundleOf, loadBundle, loadRemotePicture, pictureGone, sheetsInUse } from './bundles';
import { Component } from './component';
import { game } from './game';
import { instantiate, Prefab } from './prefab';
import { registerComponents } from './registry';
import { Sprite } from './ui/sprite';

/**
 * Its field has the name of the key under assets in the prefab data, which is how the loaded
 * prefab gets into it.
 */
class RowHolder extends Component {
  row: Prefab | null = null;
}
registerComponents({ RowHolder, Sprite });

/**
 * 20 pixels on the page stand for 10 design units, so a loaded frame has the width 10, not 20.
 */
const frame = { x: 0, y: 0, w: 20, h: 20, width: 10, height: 10 };
/**
 * Two entries are bad on purpose: lost is listed without a file behind it, and broken has a file
 * but asks for a frame that no atlas holds.
 */
const contents = {
  'shop/index.json': {
    prefabs: { 'view/list': 'list.json', row: 'row.json', broken: 'broken.json', lost: 'lost.json' },
    atlases: [{ image: 'page.png', frames: { 'icon/egg': frame, body: frame } }],
    models: { hero: 'hero.json' },
  },
  'shop/list.json': {
    name: 'list',
    root: {
      name: 'list',
      components: [{ type: 'RowHolder', assets: { row: { kind: 'prefab', path: 'row' } } }],
    },
  },
  // Needs the list in turn.
  'shop/row.json': {
    name: 'row',
    root: {
      name: 'row',
      components: [{ type: 'RowHolder', assets: { row: { kind: 'prefab', path: 'view/list' } } }],
      children: [
        {
          name: 'icon',
          components: [{ type: 'Sprite', assets: { frame: { kind: 'frame', path: 'icon/egg' } } }],
        },
      ],
    },
  },
  'shop/broken.json': {
    name: 'broken',
    root: {
      name: 'broken',
      components: [{ type: 'Sprite', assets: { frame: { kind: 'frame', path: 'none' } } }],
    },
  },
  'shop/hero.json': { size: [1, 2], root: { name: 'body', image: 'body' }, clips: {} },
};
/**
 * The source looks names up in this object at each call, so a test can delete or restore a file
 * while the source stays set.
 */
const files: Record<string, string> = {};
const shop = bundleOf('shop');

/** Lets loads come in from outside, then runs a frame. */
async function frames(count = 1) {
  // The first wait lets the promises of a load settle, the step then hands out results that are
  // due in a frame.
  for (let i = 0; i < count; i++) {
    await new Promise(setImmediate);
    game.step(0.02);
  }
  // Lets the code that awaits a result run on after the last step, before the test looks at it.
  await new Promise(setImmediate);
}

// Besides the assets, the release drops the loaded index and the pages noted as ready, so each
// test reads them anew.
beforeEach(() => {
  game.loadScene('test');
  shop.releaseAll();
  for (const [name, content] of Object.entries(contents)) files[name] = JSON.stringify(content);
  setBundleSource(memorySource(files));
});

test('a prefab comes in a later frame with all that it needs, and is kept', async () => {
  const progress: string[] = [];
  let list: Prefab | Error | undefined;
  shop
    .load('prefab', 'view/list', (done, total) => progress.push(`${done}/${total}`))
    .then(asset => {
      list = asset;
    });
  await new Promise(setImmediate);
  // By now the reading may be through, yet neither result nor progress may show before a frame has
  // run.
  expect([list, progress]).toEqual([undefined, []]);
  await frames();
  // The four are the list, the row, the frame of the icon and its page; the list that the row
  // needs in turn is not counted twice.
  expect(progress.at(-1)).toBe('4/4');
  const row = instantiate(list as Prefab).getComponent(RowHolder)!.row!;
  const icon = instantiate(row).child('icon')!.getComponent(Sprite)!.frame!;
  expect([icon.source, icon.width, icon.refCount]).toEqual(['shop/page.png', 10, 1]);
  const again = shop.loadAll('prefab', ['row', 'view/list']);
  await frames();
  expect(await again).toEqual([row, list]);
});

test.each([
  ['a path that is not there', 'none', 'no prefab "none" in the bundle shop'],
  ['a file that is not there', 'lost', 'no file shop/lost.json'],
  ['a picture that is missing', 'broken', 'no frame "none" in the bundle shop'],
])('%s is an error as a value', async (_, path, message) => {
  const loading = shop.load('prefab', path);
  await frames();
  expect(await loading).toEqual(new Error(message));
});

test('a failed load can be tried again', async () => {
  delete files['shop/index.json'];
  const opening = loadBundle('shop');
  const loading = shop.load('frame', 'icon/egg/spriteFrame');
  await frames();
  expect([await opening, await loading].every(result => result instanceof Error)).toBe(true);
  // The failed index was not kept, so the next load reads it again and finds the restored file.
  files['shop/index.json'] = JSON.stringify(contents['shop/index.json']);
  const second = shop.load('frame', 'icon/egg/spriteFrame');
  await frames();
  expect(await second).toMatchObject({ name: 'icon/egg', uuid: 'frame:shop/icon/egg' });
});

test('a prefab whose needs did not come asks for them again', async () => {
  delete files['shop/row.json'];
  const first = shop.load('prefab', 'view/list');
  await frames();
  expect(await first).toEqual(new Error('no file shop/row.json'));
  files['shop/row.json'] = JSON.stringify(contents['shop/row.json']);
  // The list itself was kept from the first try; only its failed row is asked for anew, and both
  // must end up with the same row.
  const second = shop.loadAll('prefab', ['view/list', 'row']);
  await frames();
  const [list, row] = (await second) as Prefab[];
  expect(instantiate(list!).getComponent(RowHolder)!.row).toBe(row);
});

test('assets go with their last reference, or by hand while nobody has one', async () => {
  const loading = shop.load('model', 'hero');
  await frames();
  const hero = await loading;
  if (hero instanceof Error) throw hero;
  // The two are the model and the frame of its body, which has an entry of its own and outlives
  // the model below.
  expect([hero.refCount, shop.size]).toEqual([0, 2]);
  hero.addRef();
  shop.release(hero);
  expect(shop.size).toBe(2);
  hero.decRef();
  expect(shop.size).toBe(1);
});

test('who waits for a load over a restart is answered, and later loads are not stuck', async () => {
  const before = shop.load('prefab', 'row');
  await new Promise(setImmediate);
  game.loadScene('again');
  const after = shop.load('prefab', 'row');
  await frames();
  expect(await before).toBeInstanceOf(Prefab);
  expect(await after).toBe(await before);
});

test('pictures from the web have the size of their pixels', async () => {
  const asked: unknown[] = [];
  setBundleSource({
    ...memorySource({}),
    picture: async (...args) => {
      asked.push(args);
      return { width: 64, height: 32 };
    },
  });
  const loading = loadRemotePicture('https://example.com/head?id=1', '.png');
  await frames();
  expect(await loading).toMatchObject({ source: 'https://example.com/head?id=1', width: 64, height: 32 });
  expect(asked).toEqual([['https://example.com/head?id=1', '.png']]);
});

test('once a page is there, all its frames are at hand without waiting', async () => {
  const name = 'icon/egg/spriteFrame';
  shop.releaseAll();
  expect(shop.frameAtHand(name)).toBe(null);
  const loading = shop.load('frame', 'body');
  await frames(3);
  await loading;
  const egg = shop.frameAtHand(name)!;
  const loaded = shop.load('frame', 'icon/egg');
  await frames(3);
  expect([egg.width, await loaded, shop.frameAtHand('icon/eg')]).toEqual([10, egg, null]);
});

test('a picture that the painter has let go of is waited for again; what is in use stays', async () => {
  const loading = shop.load('prefab', 'row');
  await frames();
  const row = (await loading) as Prefab;
  expect([...sheetsInUse()]).toEqual([]);
  const node = instantiate(row);
  expect([...sheetsInUse()]).toEqual(['shop/page.png']);
  node.child('icon')!.getComponent(Sprite)!.frame = null;
  expect([...sheetsInUse()]).toEqual([]);

  pictureGone('shop/page.png');
  expect(shop.frameAtHand('icon/egg')).toBe(null);
  let isHere = false;
  // Does nothing until the load has asked for the picture, so it may be called only after frames
  // have run.
  let arrive = () => {};
  const picture = () =>
    new Promise<{ width: number; height: number }>(resolve => {
      arrive = () => resolve({ width: 1, height: 1 });
    });
  setBundleSource({ ...memorySource(files), picture });
  void shop.load('prefab', 'row').then(() => {
    isHere = true;
  });
  await frames();
  expect(isHere).toBe(false);
  arrive();
  await frames();
  // Only the name is compared: the frame went with its last reference, so this one is built anew
  // from the index.
  expect([isHere, shop.frameAtHand('icon/egg')?.name]).toEqual([true, 'icon/egg']);
});
