/*
 * Loads pictures, models and red points from a bundle source in memory and checks what ends up on
 * the nodes. JSON files are answered from `files`, while pictures wait in `held` until `frames`
 * lets them go. Tests therefore start a load without awaiting it, run `frames` to move promises
 * and game forward, and only then look at the result. Assets are released before each test, so
 * that loads begin anew.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import type { BundleSource } from '#engine/bundle-source';
import { setBundleSource } from '#engine/bundle-source';
import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { game } from '#engine/game';
import { ModelView } from '#engine/motion/model';
import { Node } from '#engine/node';
import { registerComponents } from '#engine/registry';
import { Sprite } from '#engine/ui/sprite';
import { putTables, startStage } from '../testing/stage';
import {
  loadRole,
  loadUIRole,
  loadUIRoleModel,
  loadUItBossModel,
  loadUItModelByPet,
  setModel,
} from './models';
import { addRedPoint, hideRedPoint, showRedPoint } from './red-marker';
import { onLoadRemoteImg, setSprite, setSpriteAni } from './sprites';

/**
 * Takes the place of the fighting hero. The four methods write to one list, so a test sees both
 * the looks and the order in which they were put on; `otype` starts at -1 to show that the loader
 * sets it.
 */
class HeroUnit extends Component {
  otype = -1;
  worn: string[] = [];
  updateWeapon = (look: string) => this.worn.push(look);
  updateHalo = (look: string) => this.worn.push(look);
  updateGodEquip = (look: string) => this.worn.push(look);
  updateWing = (look: string) => this.worn.push(look);
}
/**
 * Counts how often it is loaded. The count is static and not reset between tests, so a test that
 * expects 0 also relies on no earlier one waking it.
 */
class Brain extends Component {
  static readonly onlyInFights = true;
  static woken = 0;
  override onLoad(): void {
    Brain.woken++;
  }
}
// The prefabs in `files` name their components by type, so both must be registered before one is
// instantiated.
registerComponents({ HeroUnit, Brain });

const frame = { x: 0, y: 0, w: 4, h: 4, width: 2, height: 2 };
const paths = ['icon/aspect/ring', 'icon/itemPath/coin', 'emoji/fox', 'icon/a', 'icon/b'];
const model = {
  size: [10, 20],
  root: { name: 'root', children: [{ name: 'weapon' }, { name: 'halo' }] },
  clips: {},
};
/**
 * A prefab whose root carries a `ModelView` and the components named.
 */
const figure = (name: string, ...types: string[]) => ({
  name,
  root: { name, components: [{ type: 'ModelView' }, ...types.map(type => ({ type }))] },
});
/**
 * The index leads from resource paths to the names of the entries beside it: `model/hero/jian` is
 * read from `jian`. All frames lie on the one page, so loading one picture brings the others too.
 */
const files: Record<string, unknown> = {
  'index.json': {
    atlases: [{ image: 'page.png', frames: Object.fromEntries(paths.map(path => [path, frame])) }],
    prefabs: {
      'icon/aspect/glow': 'glow',
      'model/hero/jian': 'jian',
      'hero/qiang_jian': 'unit',
      'monster/goblin': 'goblin',
      'model/pet/fox': 'fox',
      'view/home/common/red_point': 'red',
    },
    models: { 'model/weapon/sword': 'model', 'effect/halo/ring': 'model' },
  },
  glow: { name: 'glow', root: { name: 'glow' } },
  jian: figure('jian', 'ModelObject'),
  unit: figure('unit', 'HeroUnit'),
  goblin: figure('goblin', 'Brain'),
  fox: figure('fox'),
  red: { name: 'red', root: { name: 'red', children: [{ name: 'red' }, { name: 'up' }] } },
  model,
};

/** Files that are held back until they are let go. */
const held = new Map<string, () => void>();
const source: BundleSource = {
  async json(file) {
    const content = files[file.replace('resources/', '')];
    if (!content) throw new Error(`no file ${file}`);
    // A copy, so that nothing done to loaded content reaches the next test.
    return structuredClone(content);
  },
  // The promise stays open until its entry is called. Entries are removed all together, so the
  // size gives a key that is not in use.
  picture: () => new Promise(done => held.set(`picture ${held.size}`, () => done({ width: 8, height: 8 }))),
};
let letThrough = true;

/**
 * One round lets waiting promises run, hands out the held pictures and steps the game by 0.02 s.
 * Loads that need several files one after another take more rounds, hence the larger counts in
 * some tests.
 */
async function frames(count = 6): Promise<void> {
  for (let i = 0; i < count; i++) {
    await new Promise(setImmediate);
    if (letThrough) {
      for (const go of held.values()) go();
      held.clear();
    }
    game.step(0.02);
  }
}

function inScene(name: string): Node {
  const node = new Node(name);
  game.scene.addChild(node);
  return node;
}
const newSprite = () => inScene('icon').addComponent(Sprite);

let stage: ReturnType<typeof startStage>;
beforeEach(() => {
  stage = startStage();
  setBundleSource(source);
  resources.releaseAll();
  held.clear();
  letThrough = true;
  game.loadScene('test');
  vi.spyOn(console, 'error').mockImplementation(() => {});
});
afterEach(() => vi.restoreAllMocks());

describe('pictures', () => {
  it('are found under the directory or by a path of their own', async () => {
    const [coin, fox] = [newSprite(), newSprite()];
    void setSprite(coin, 'icon/itemPath/coin');
    // The part before `emoji/` is cut off, so the frame is looked up as `emoji/fox`; the coin's
    // path has no such directory and stays whole.
    void setSprite(fox, 'icon/itemPath/emoji/fox', null, true);
    await frames();
    expect([coin.frame?.name, fox.frame?.name]).toEqual(['icon/itemPath/coin', 'emoji/fox']);
    expect([coin.material, fox.material]).toEqual(['', 'sweep']);
    expect(coin.frame?.refCount).toBe(1);
  });

  it('resolve and change nothing when they do not load, or their sprite has gone', async () => {
    const [sprite, gone] = [newSprite(), newSprite()];
    const loads = [
      setSprite(sprite, 'icon/none'),
      setSprite(sprite, ''),
      setSprite(null, 'icon/a'),
      setSprite(gone, 'icon/a'),
    ];
    // Destroyed after its load has begun, so the check at the start of `setSprite` has passed and
    // the one after the wait must catch it.
    gone.node.destroy();
    await frames();
    await Promise.all(loads);
    expect(sprite.frame).toBeNull();
  });

  it('that come late do not replace newer ones', async () => {
    const sprite = newSprite();
    const row = { data: 1 };
    letThrough = false;
    void setSprite(sprite, 'icon/a', row);
    await frames();
    // Taken out of `held`, the first picture is not let go by the next `frames`; the test does
    // that itself once the newer one has been asked for.
    const [first] = held.values();
    held.clear();
    letThrough = true;
    void setSprite(sprite, 'icon/b', row);
    await frames();
    first!();
    await frames();
    expect(sprite.frame?.name).toBe('icon/b');

    // Without the release `icon/a` would be at hand and show at once, before the row's data
    // changes from 1 to 2.
    resources.releaseAll();
    void setSprite(sprite, 'icon/a', row);
    row.data = 2;
    await frames();
    expect(sprite.frame?.name).toBe('icon/b');
  });

  it('that are loaded show at once', async () => {
    const sprite = newSprite();
    await Promise.all([setSprite(sprite, 'icon/a'), frames()]);
    // No frames run before the check: `icon/b` came with the page of `icon/a`, and `setSprite`
    // does not wait for a frame at hand.
    void setSprite(sprite, 'icon/b');
    expect(sprite.frame?.name).toBe('icon/b');
  });

  it('give way to animated looks, and come back', async () => {
    const sprite = newSprite();
    setSpriteAni({ icon: 'ring', effects: '0' }, sprite);
    await frames();
    expect(sprite.frame?.name).toBe('icon/aspect/ring');
    setSpriteAni({ icon: 'ring', effects: 'glow' }, sprite);
    await frames();
    expect([sprite.frame, sprite.node.children.map(({ name }) => name)]).toEqual([null, ['__ani_tempNode']]);
    // The animation is still on its way when the picture is wanted again.
    setSpriteAni({ icon: 'ring', effects: 'glow' }, sprite);
    // `setSprite` and `setPrefab` both call `beginLoad` for the same node, so the later picture
    // makes the prefab still on its way unwanted.
    setSpriteAni({ icon: 'ring', effects: '1' }, sprite);
    await frames();
    expect([sprite.frame?.name, sprite.material, sprite.node.children]).toEqual([
      'icon/aspect/ring',
      'sweep',
      [],
    ]);
  });

  it('from other servers are named with their kind', async () => {
    const types: (string | undefined)[] = [];
    const picture = async (_: string, type?: string) => {
      types.push(type);
      return { width: 8, height: 8 };
    };
    setBundleSource({ ...source, picture });
    const sprite = newSprite();
    // An address without a known ending is asked for as `.png`, one with an ending without a type.
    // The empty one returns before `beginLoad`, so it neither asks for anything nor outdates the
    // load before it.
    for (const address of ['http://a/head', 'http://a/b.jfif', '']) void onLoadRemoteImg(sprite, address);
    await frames();
    expect(types).toEqual(['.png', undefined]);
    expect(sprite.frame?.source).toBe('http://a/b.jfif');
  });
});

describe('models', () => {
  const look = { model: 'jian', weapon: 'sword', mount: 'ring', god: '', wing: '' };

  it.each([
    [1, -550],
    [2, -200],
    [5, 800],
  ])('of views lie in front of those of earlier ones: view %i at %i', async (views, depth) => {
    stage.ports.viewManage.getViewCount = () => views;
    const holder = inScene('holder');
    // This child must give way to the model, and the layer set below must be passed on to it.
    holder.addChild(new Node('before'));
    holder.layer = 3;
    const loading = loadUIRole(look, holder);
    await frames(12);
    const node = await loading;
    expect(holder.children).toEqual([node]);
    expect([holder.z, node!.layer]).toEqual([depth, 3]);
    const view = node!.getComponent(ModelView)!;
    expect([view.wornAt('weapon')?.name, view.wornAt('halo')?.name]).toEqual([
      'model/weapon/sword',
      'effect/halo/ring',
    ]);
  });

  it('keep their prefab loaded for as long as they live', async () => {
    const holder = inScene('holder');
    stage.ports.viewManage.getViewCount = () => 2;
    void loadUIRoleModel('model/hero/jian', 'sword', null, holder);
    await frames(12);
    // The race ends the wait after 20 rounds; the result would then be undefined and the next
    // check fail. Asking again must not raise the count, which stands for the one living model.
    const prefab = await Promise.race([resources.load('prefab', 'model/hero/jian'), frames(20)]);
    expect(prefab).toMatchObject({ refCount: 1 });
    // With two views open `loadUIRole` puts its holder at -200, this loader at -360.
    expect(holder.z).toBe(-360);
    holder.destroy();
    await frames();
    expect(prefab).toMatchObject({ refCount: 0 });
  });

  it('that nobody waits for any more are let go', async () => {
    const holder = inScene('holder');
    // Both want the same holder. The earlier one yields null and leaves no node behind.
    const [first, second] = [loadUIRole(look, holder), loadUIRole(look, holder)];
    await frames(12);
    expect(await first).toBeNull();
    expect(holder.children).toEqual([await second]);
    const late = loadUIRole(look, holder);
    holder.destroy();
    await frames(12);
    expect(await late).toBeNull();
  });

  it('of heroes are dressed for the fight', async () => {
    const loading = loadRole({ model: 'qiang_jian', weapon: 'a', mount: 'b', god: 'c', wing: 'd' });
    await frames();
    expect(await loading).toMatchObject({ otype: 1, worn: ['a', 'b', 'c', 'd'] });
    const none = loadRole({ ...look, model: 'none' });
    await frames();
    expect(await none).toBeNull();
  });

  it('of monsters are shown without what makes them fight', async () => {
    putTables({
      sysMonster: { findMonsterById: (id: number) => (id === 1 ? { modle: 'goblin' } : undefined) },
    });
    const [loading, none] = [loadUItBossModel(1), loadUItBossModel(2)];
    await frames();
    const node = (await loading)!;
    // Components wake in a scene, so without this step a count of 0 would prove nothing.
    game.scene.addChild(node);
    await frames();
    expect([Brain.woken, node.getComponent(Brain)]).toEqual([0, null]);
    expect(await none).toBeNull();
  });

  it('replace what was shown, or join it, in the size asked for', async () => {
    const holder = inScene('holder');
    for (const [path, replaces, size] of [
      ['model/pet/fox', true, 250],
      ['monster/goblin', true, 125],
      ['model/pet/fox', false, 250],
    ] as const) {
      // Each load is finished before the next begins, so none is overtaken. The goblin replaces
      // the first fox, and the second fox joins it; size 125 gives scale 1, and 250 gives 2.
      void setModel(path, holder, replaces, size);
      await frames();
    }
    expect(holder.children.map(({ name, scaleX }) => [name, scaleX])).toEqual([
      ['goblin', 1],
      ['fox', 2],
    ]);
  });

  it('of pets have the size and turn of their table', async () => {
    putTables({ sysPet: { findById: () => ({ modle: 'fox', zoom: 80, angle: -30 }) } });
    const holder = inScene('holder');
    const loading = loadUItModelByPet(1, holder);
    await frames();
    // `zoom` is in percent: 80 becomes a scale of 0.8.
    expect(await loading).toMatchObject({ scaleX: 0.8, turnFactor: -1, parent: holder });
  });
});

describe('red points', () => {
  const markers = (node: Node) =>
    node.children.map(marker => [
      marker.active,
      marker.x,
      marker.y,
      marker.scaleX,
      marker.child('up')!.active,
    ]);

  // The corner of a node of 100 by 50 is at (50, 25). The marker lies 10 further in for each unit
  // of scale: (40, 15) at 1 and (30, 5) at 2.
  it.each([
    [1, 40, 15],
    [2, 30, 5],
  ])('lie in the upper right corner, also of what grows: scale %i', async (scale, x, y) => {
    const button = inScene('button');
    addRedPoint(button, undefined, scale);
    await frames();
    // The size changes once the marker is there, so its place must follow.
    button.setSize(100, 50);
    await frames();
    expect(markers(button)).toEqual([[true, x, y, scale, false]]);
  });

  it('are one for each node and show what was asked last, also while they load', async () => {
    const button = inScene('button');
    hideRedPoint(button);
    showRedPoint(button, true);
    // Asked while the marker still loads: there must be one marker, with the scale, place and
    // arrow of this last call.
    showRedPoint(button, true, 2, { x: 5, y: 6 }, true);
    await frames();
    expect(markers(button)).toEqual([[true, 5, 6, 2, true]]);
    const other = inScene('other');
    showRedPoint(other, true);
    // The marker still arrives after this, but must be hidden.
    showRedPoint(other, false);
    await frames();
    expect(markers(other)[0]?.[0]).toBe(false);
  });
});
