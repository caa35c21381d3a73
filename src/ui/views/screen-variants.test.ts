/*
 * Puts views into a scene built anew for each test and judges them by what is still drawn: the
 * opacities of the children of layer0, from home upwards, where 0 means covered and 255 drawn. The
 * fight is a pair of spies, so hiding and showing it is read from call counts. Views get their
 * manager from make and are then driven directly through show, hide and close. Whatever waits for
 * a frame or a stretch of time is checked only after frames or seconds has let it pass.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { setCapture } from '#engine/capture';
import { Spine, SpineView } from '#engine/motion/spine';
import { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { Layout } from '#engine/ui/layout';
import { Sprite } from '#engine/ui/sprite';
import { frames, nodeIn, providePrefabs, seconds, uiScene } from '#tests/ui-scene';
import { BaseUI, LayerType } from './base-ui';
import { CatScene } from './cat-scene';
import { FullScreenView } from './full-screen-view';
import { HalfFullScreenView } from './half-full-screen-view';
import { HomeEnterViewObject } from './home-enter-view-object';
import { LevelUpEffectView } from './level-up-effect-view';
import { useFightField } from './slots';
import { UIManager } from './ui-manager';
import type { ViewManage } from './view-manage';
import { ViewEvent, ViewObject } from './view-object';

const fight = { _hideFF: vi.fn(), _showFF: vi.fn() };
let manager: ViewManage;
let home: Node;

beforeEach(() => {
  vi.clearAllMocks();
  // Views reach the fight through a slot shared by the whole module, so it is filled here and
  // emptied again after each test.
  useFightField(fight);
  manager = uiScene();
  home = nodeIn(manager.layer0, 'homeView');
  // Home is placed without a show, as the lowest child, so the lists of opacities begin with its
  // value.
  home.addComponent(ViewObject).viewManage = manager;
});
afterEach(() => useFightField(null));

function make<View extends ViewObject>(type: new () => View): View {
  const view = new Node('view').addComponent(type);
  // show already needs the manager to find the layers, so it must be set first.
  view.viewManage = manager;
  return view;
}

const opacities = () => manager.layer0.children.map(({ opacity }) => opacity);

test('what lies under a full-screen view is not drawn, nor is the fight', () => {
  const [a, b] = [make(FullScreenView), make(FullScreenView)];
  a.show();
  b.show();
  // Home and a lie under b, which gives 0, 0, 255. Both shows hide the fight, hence two calls.
  expect([opacities(), fight._hideFF.mock.calls.length]).toEqual([[0, 0, 255], 2]);
  b.close();
  expect([opacities(), fight._showFF.mock.calls.length]).toEqual([[0, 255], 1]);
  const hidden = make(ViewObject);
  // The refresh passes over an inactive view: its 100 stays 100, and a below it stays drawn.
  hidden.node.active = false;
  hidden.node.opacity = 100;
  hidden.show();
  a.refreshOpacity();
  expect(opacities()).toEqual([0, 255, 100]);
  a.close();
  // close has already ended the node, so this hide returns at its guard. Otherwise _showFF would
  // be counted a third time.
  a.hide();
  expect([opacities(), fight._showFF.mock.calls.length]).toEqual([[255, 100], 2]);
});

test('back from under another, a full-screen view covers all as before', () => {
  const [full, next] = [make(FullScreenView), make(ViewObject)];
  full.show();
  // Given as prev, full leaves the layer while next is there, so only home and next are listed.
  // Closing next brings full back, which hides the fight a second time.
  next.show(full);
  expect([opacities(), fight._showFF.mock.calls.length]).toEqual([[255, 255], 1]);
  next.close();
  expect([opacities(), fight._hideFF.mock.calls.length]).toEqual([[0, 255], 2]);
});

test('one in the system layer covers all views; one without a place changes nothing', () => {
  const view = make(FullScreenView);
  manager.setSysNodeParent(view.node);
  view.refreshOpacity();
  expect(opacities()).toEqual([0]);
  manager.removeSysNode();
  // Set back by hand, so that the value below tells whether the view that found no layer 5 has
  // touched it.
  home.opacity = 255;
  make(FullScreenView).show(null, 5);
  expect([opacities(), fight._hideFF.mock.calls.length]).toEqual([[255], 0]);
});

test('a half-screen view comes a frame later, with the screen behind it', async () => {
  const view = make(HalfFullScreenView);
  let isThere = false;
  void view.show().then(() => {
    isThere = true;
  });
  // The picture exists as soon as show returns, while the node has no parent until the scheduled
  // step runs.
  const picture = view._rt!;
  expect(view.node.parent).toBe(null);
  await frames(1);
  const back = view.node.children[0]!;
  expect([isThere, opacities(), back.name, back.width, back.height]).toEqual([
    true,
    [0, 255],
    'screen_capture',
    750,
    1334,
  ]);
  expect(back.getComponent(Sprite)!.frame).toBe(picture);
  expect(fight._hideFF).not.toHaveBeenCalled();
  view.hide();
  // hide gives back the one reference that taking the picture added, so the count is 0 again.
  expect([opacities(), view._rt, picture.refCount]).toEqual([[255], null, 0]);
  void view.show();
  await frames(1);
  // The second show finds the screen_capture node of the first and fills it again instead of
  // adding another.
  expect(view.node.children.length).toBe(1);
});

test('when the screen changes its size, the picture behind a half-screen view gives way to the views', async () => {
  const view = make(HalfFullScreenView);
  // show resolves only after its scheduled step, so the frame has to pass alongside it, not after
  // it.
  await Promise.all([view.show(), frames(1)]);
  const picture = view._rt!;
  screen.resize(750, 1500);
  expect([opacities(), picture.refCount]).toEqual([[255, 255], 0]);
  // The screen is shared by the tests, so its size is put back.
  screen.resize(750, 1334);
});

test('the picture behind a half-screen view shows what has just changed, and nothing that is gone in a moment', () => {
  const view = make(HalfFullScreenView);
  const { tipsNode } = manager;
  const row = nodeIn(home, 'row');
  row.addComponent(Layout, { type: 'row', resize: 'width' });
  const label = nodeIn(row, 'count').addComponent(Label);
  const taken: unknown[] = [];
  // Notes the state at the very moment of capture. Two entries in the end also prove that just one
  // picture was taken, with the tips hidden and the row already widened by the new text.
  setCapture(() => taken.push(tipsNode.opacity, row.width > 0));
  label.text = '1280';
  void view.show();
  setCapture(() => {});
  expect([taken, tipsNode.opacity]).toEqual([[0, true], 255]);
});

test('a half-screen view closed before it came never comes', async () => {
  const view = make(HalfFullScreenView);
  const told = vi.fn();
  view.setEventCallback(told);
  // Closing takes the scheduled step away, so this promise stays unresolved and must not be
  // awaited.
  void view.show();
  const picture = view._rt!;
  view.close();
  await frames(2);
  expect([view.valid, opacities(), picture.refCount]).toEqual([false, [255], 0]);
  expect(told.mock.calls).toEqual([[ViewEvent.close]]);
});

test('a half-screen view back from under another shows what lies under it', async () => {
  const [half, next, full] = [make(HalfFullScreenView), make(ViewObject), make(FullScreenView)];
  await Promise.all([half.show(), frames(1)]);
  // Being replaced costs half its picture, and it returns without one. It therefore no longer
  // counts as covering, and home is drawn after full has come and gone.
  next.show(half);
  next.close();
  full.show();
  full.close();
  expect(opacities()).toEqual([255, 255]);
});

test('a page of an entrance lies in its view, cannot close itself and tells when it is gone', () => {
  const page = make(HomeEnterViewObject);
  const told = vi.fn();
  page.setEventCallback(told);
  const parent = nodeIn(home, 'pages');
  page.setSubViewMode(parent);
  page.show();
  page.close();
  expect([page.node.parent, told.mock.calls.length]).toEqual([parent, 0]);
  // Switching the node off is what reports the end of a page; its close does nothing.
  page.node.active = false;
  expect(told.mock.calls).toEqual([[ViewEvent.close]]);
  const alone = make(HomeEnterViewObject);
  alone.show();
  alone.close();
  expect(alone.node.ending).toBe(true);
});

test('the first change of scenes has no transition, later ones close a hole over the target', () => {
  const node = nodeIn(manager.node, 'cut_scenes');
  const maskNode = nodeIn(node, 'mask');
  maskNode.setSize(2500, 2500);
  const sNode = nodeIn(maskNode, 'cover');
  const cut = node.addComponent(CatScene, { maskNode, sNode });
  seconds(0.1);
  const done = vi.fn();
  cut.actionOut(home, manager.camera, done);
  expect([done.mock.calls.length, node.active, maskNode.width]).toEqual([1, false, 0]);
  cut.actionIn();
  seconds(0.6);
  home.setPosition(120, -40);
  cut.actionOut(home, manager.camera, done);
  // The mask moves to the target and the cover inside it by the opposite amount, 120, 60 against
  // -120, -60, so the cover stays in place while the hole travels.
  expect([node.active, maskNode.x, maskNode.y, sNode.x, sNode.y]).toEqual([true, 120, 60, -120, -60]);
  seconds(0.4);
  expect(done).toHaveBeenCalledOnce();
  seconds(0.2);
  // The node stays active with the hole shut until actionIn has opened it again.
  expect([done.mock.calls.length, maskNode.width, node.active]).toEqual([2, 0, true]);
  cut.actionIn();
  seconds(0.6);
  expect([maskNode.width, node.active]).toEqual([2500, false]);
});

test('a level-up plays once, calls back and closes itself', async () => {
  const clips = { '01': { length: 0.5, tracks: {} } };
  const spine = new Spine('up', { size: [1, 1], root: { name: 'root' }, clips }, new Map());
  const node = new Node('level_up');
  const levelUpAnimation = nodeIn(node, 'spine').addComponent(SpineView, { spine });
  const view = node.addComponent(LevelUpEffectView, { levelUpAnimation });
  view.viewManage = manager;
  const done = vi.fn();
  view.init(done);
  view.show();
  // The clip lasts 0.5 seconds: 0.4 is short of its end, and 0.3 more is past it.
  seconds(0.4);
  expect([done.mock.calls.length, view.valid]).toEqual([0, true]);
  seconds(0.3);
  expect([done.mock.calls.length, view.valid]).toEqual([1, false]);
});

test('screens of their own layers open once by their class', async () => {
  class TestScreen extends BaseUI {
    static override prefabPath = 'view/Test';
    static override layerType = LayerType.PopUI;
  }
  providePrefabs({ 'view/Test': { name: 'Test' } });
  const screens = new UIManager(home);
  expect(() => screens.open(BaseUI, null, () => {})).toThrow('prefabPath must be not empty');
  const opened: Node[] = [];
  const open = () => screens.open(TestScreen, null, node => opened.push(node));
  open();
  // Asked for again before the first has loaded: both callbacks run, with the same node.
  open();
  await frames(3);
  screens.remove(TestScreen);
  // Without the second argument, remove only switches the screen off; it keeps its place in PopUI.
  expect([opened.length, opened[0]!.active, opened[0]!.parent?.name]).toEqual([2, false, 'PopUI']);
  screens.remove(TestScreen, true);
  open();
  expect([new Set(opened).size, opened[0]!.active, opened[0]!.parent?.name]).toEqual([1, true, 'PopUI']);
  screens.destroyAll();
  await frames(1);
  expect(opened[0]!.valid).toBe(false);
});
