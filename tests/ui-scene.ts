/*
 * Sets up small scenes of the real engine for tests, drives them frame by frame and taps their
 * buttons. One game, one bundle source and one set of touches are shared by all callers, so a
 * helper that makes a scene or sets a source replaces what was there. The source has to be set
 * before anything is loaded from it. What is loaded needs frames that give way to promises, which
 * only the asynchronous helpers do.
 */
import { memorySource, setBundleSource } from '#engine/bundle-source';
import { bundleOf, resources } from '#engine/bundles';
import '#engine/components';
import { Camera } from '#engine/field/camera';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import type { NodeData } from '#engine/prefab-data';
import { registerComponents } from '#engine/registry';
import { touches } from '#engine/touch';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { TouchBlocker } from '#engine/ui/touch-blocker';
import { components } from '#ui/components';
import { ShortLoadView } from '#ui/tips/short-load-view';
import { ViewManage } from '#ui/views/view-manage';
import { gameBundles } from './game-bundles';

// Runs once on import, before a prefab is instantiated, because prefab data names its components
// by plain strings such as 'SysTips'.
for (const module of Object.values(components)) registerComponents(module);

const FRAME = 1 / 60;

/** Frames in which also what was loaded arrives. */
export async function frames(count: number): Promise<void> {
  // The timer after each step lets waiting promise callbacks run before the next one, so what they
  // change is seen by the following frame.
  for (let i = 0; i < count; i++) {
    game.step(FRAME);
    await new Promise(resolve => setTimeout(resolve, 0));
  }
}

/** Without loads; for what only takes time. */
export function seconds(time: number): void {
  // Rounded to whole frames: 0.5 gives 30 steps, while 0.008 is less than half a frame and gives
  // none. The loop never awaits, so no promise callback runs until the caller itself does.
  for (let i = 0; i < Math.round(time / FRAME); i++) game.step(FRAME);
}

/** Taps the button whose click runs the method: unlike the method itself, the button can be closed. */
export function tapButton(around: Node, method: string): void {
  // Buttons of hidden nodes are left out, so a closed view with the same method can't be found in
  // place of the open one. If several are left, the first one counts.
  const buttons = around.getComponentsInChildren(Button).filter(({ node }) => node.activeInScene);
  const button = buttons.find(({ clicks }) => clicks.some(click => click.method === method));
  if (!button) throw new Error(`no button runs ${method}`);
  // The touch goes to the middle of the button on the screen, not to the button itself, so
  // whatever lies there takes part as it would for a player.
  const { x, y, width, height } = button.node.worldBox;
  touches.start(1, x + width / 2, y + height / 2);
  touches.end(1, x + width / 2, y + height / 2);
  game.step(FRAME);
}

export function nodeIn(parent: Node, name: string): Node {
  const node = new Node(name);
  parent.addChild(node);
  return node;
}

/** Makes prefabs known by their paths in a bundle, and nothing else. */
export function providePrefabs(roots: Record<string, NodeData>, bundle = 'resources'): void {
  // Files carry the bundle in their names, the index doesn't: 'ui/box' in 'resources' becomes the
  // file 'resources/ui/box.json' and the index entry 'ui/box' with 'ui/box.json'.
  const files = Object.entries(roots).map(([path, root]) => [
    `${bundle}/${path}.json`,
    JSON.stringify({ name: root.name, root }),
  ]);
  const prefabs = Object.fromEntries(Object.keys(roots).map(path => [path, `${path}.json`]));
  const index = [`${bundle}/index.json`, JSON.stringify({ prefabs })];
  // Replaces the whole source, so prefabs of an earlier call are gone, those of other bundles too.
  // The release follows so that the bundle starts from the new source.
  setBundleSource(memorySource(Object.fromEntries([index, ...files])));
  bundleOf(bundle).releaseAll();
}

/** A new scene with a view manager and a home view, as small as can be. */
export function uiScene(): ViewManage {
  // The prefabs used below are constants declared after this function, so it can't be called while
  // this module is still being evaluated.
  const canvas = nodeIn(game.loadScene('test'), 'Canvas');
  canvas.setSize(750, 1334);
  const layer = (name: string) => nodeIn(canvas, name);
  // Children are added in the order of this list, from layer0 to tips; moving an entry changes the
  // order of the nodes under Canvas.
  const [layer0, layer1, sysNode, cover, tipsNode] = [
    layer('layer0'),
    layer('layer1'),
    layer('sysNode'),
    layer('short_load'),
    layer('tips'),
  ];
  cover.active = false;
  cover.addComponent(TouchBlocker);
  const shortLoadView = cover.addComponent(ShortLoadView, {
    title: nodeIn(cover, 'title').addComponent(Label),
    node1: nodeIn(cover, 'node1'),
    node2: nodeIn(cover, 'node2'),
  });
  return canvas.addComponent(ViewManage, {
    camera: canvas.addComponent(Camera, { flat: true }),
    layer0,
    layer1,
    sysNode,
    tipsNode,
    shortLoadView,
    mTips: prefab('mTips', TIP),
    itemMTips: prefab('itemMTips', ITEM_TIP),
    sysTips: prefab('sysTips', BOX),
  });
}

const prefab = (name: string, root: NodeData) => new Prefab({ name, root }, () => null);
const child = (name: string, type: string): NodeData => ({ name, components: [{ type }] });

/**
 * A reference is the number of a node, with the root as 0, then that of a component on it: [2, 0]
 * is the first component of icon.
 */
const TIP: NodeData = {
  name: 'mTips',
  components: [{ type: 'TipsLabel', refs: { label: [1, 0], icon: [2, 0] } }],
  children: [child('label', 'Label'), child('icon', 'Sprite')],
};

const ITEM_TIP: NodeData = {
  name: 'itemMTips',
  components: [{ type: 'ItemTipsLabel', refs: { label: [1, 0], icon: [2, 0] } }],
  children: [child('label', 'Label'), child('icon', 'Sprite')],
};

/**
 * Nodes are counted depth first, so the text inside button1 takes number 3 and button2 is 4. A
 * child put in between shifts the numbers after it. Without a second number the node itself is
 * meant.
 */
const BOX: NodeData = {
  name: 'sysTips',
  components: [{ type: 'SysTips', refs: { msg: [1, 0], button1: [2], button2: [4] } }],
  children: [
    child('msg', 'RichText'),
    { name: 'button1', children: [child('text', 'Label')] },
    { name: 'button2', children: [child('text', 'Label')] },
  ],
};

/** The same with all prefabs of the game. Takes some seconds after a change. */
export async function builtScene(): Promise<ViewManage> {
  // The source comes first, then the release, then the scene, so that nothing loaded from an
  // earlier source is used again.
  setBundleSource(await gameBundles());
  resources.releaseAll();
  return uiScene();
}

/** A new node from a prefab of the main bundle, in the scene. */
export async function builtNode(path: string): Promise<Node> {
  // Needs a source that knows the path and a scene already loaded, as after builtScene.
  const node = instantiate(await arrived(resources.load('prefab', path)));
  game.scene.addChild(node);
  return node;
}

/** Lets frames pass until it is there. */
export async function arrived<T>(loading: Promise<T | Error>): Promise<T> {
  // Undefined stands for "not yet", so a load that ends with undefined counts as one that never
  // came.
  let result: T | Error | undefined;
  void loading.then(value => {
    result = value;
  });
  // Gives up after 100 frames, so a load that hangs fails with a message of its own.
  for (let i = 0; i < 100 && result === undefined; i++) await frames(1);
  if (result === undefined) throw new Error('nothing came');
  // Loads report a failure as an Error value; it is thrown here so that callers get only the
  // result.
  if (result instanceof Error) throw result;
  return result;
}
