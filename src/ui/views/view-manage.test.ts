/*
 * Runs the view manager in a small scene with made-up prefabs and steps the frames by hand, so
 * that loading, waiting and closing can be checked at chosen moments. Each test starts with a
 * fresh manager whose only view is the home view; the helpers open a view and tell the order of
 * the layer. The tests cover the overlay, failed loads, leaks, kept views, refreshing, stacking,
 * and the end of a scene.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { resources } from '#engine/bundles';
import { game } from '#engine/game';
import { life } from '#engine/life';
import { tweens } from '#engine/motion/tween';
import { registerComponents } from '#engine/registry';
import { scheduler } from '#engine/scheduler';
import { touches } from '#engine/touch';
import { Button } from '#engine/ui/button';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { frames, nodeIn, providePrefabs, seconds, uiScene } from '#tests/ui-scene';
import { CatScene } from './cat-scene';
import { FullScreenView } from './full-screen-view';
import { HalfFullScreenView } from './half-full-screen-view';
import type { ViewManage } from './view-manage';
import { ViewObject } from './view-object';

class HomeView extends ViewObject {
  override getViewName(): string {
    return 'homeview';
  }
}

/** Does what real views do: listens, waits, moves. */
class SackView extends ViewObject {
  /**
   * Paired with the off in onDestroy, which needs the same function and target. The test of a
   * hundred openings checks that no listener is left.
   */
  override onLoad(): void {
    overallEventTarget.on('BagItemChange', this.refresh, this);
  }
  override onDestroy(): void {
    overallEventTarget.off('BagItemChange', this.refresh, this);
  }
  override update(): void {}
  override start(): void {
    // Nothing here stops this timer, so the count of timers shows whether closing the view does.
    this.schedule(() => {}, 1);
  }
  override refresh(): void {}
  override getViewName(): string {
    return 'SackView';
  }
}

class KeptView extends ViewObject {
  /**
   * ViewLoader hands out a view a second time only if this is true; the other classes here are
   * made anew.
   */
  override isInstance(): boolean {
    return true;
  }
}

class HalfView extends HalfFullScreenView {}
class FullView extends FullScreenView {}

// The prefabs below name their components by these keys, so a key and its "type" must match.
registerComponents({ SackView, KeptView, HalfView, FullView, ViewObject });
const view = (name: string, type: string) => ({ name, components: [{ type }] });
let manager: ViewManage;

beforeEach(() => {
  providePrefabs({
    'view/bag': {
      ...view('bag_view', 'SackView'),
      children: [{ name: 'title', components: [{ type: 'Label', props: { text: '背包' } }] }],
    },
    'view/summon': view('summon_view', 'KeptView'),
    'view/half': view('half_view', 'HalfView'),
    'view/full': view('full_view', 'FullView'),
    'view/other': view('other_view', 'ViewObject'),
  });
  manager = uiScene();
  // Put there by hand and not loaded, it is the first view of layer0. That is why the counts below
  // start at 1 and closeAllView spares it.
  nodeIn(manager.layer0, 'homeView').addComponent(HomeView).viewManage = manager;
});

/**
 * Settles when the view is handed over, so it suits only paths that can be loaded: for others the
 * promise would stay open. The frames are stepped alongside, not awaited.
 */
const open = (path: string) =>
  new Promise<ViewObject>(resolve => {
    manager.shortLoad(path, opened => {
      opened.show();
      resolve(opened);
    });
    void frames(4);
  });
/**
 * From the bottom to the top, as the last child lies over the others.
 */
const names = () => manager.layer0.children.map(({ name }) => name).join(' ');

test.each([
  ['view/bag', 'bag_view'],
  // Comes a frame later than others.
  ['view/half', 'half_view'],
])(
  'while %s loads, the overlay keeps taps from the button; it is gone when the view comes',
  async (path, name) => {
    const button = nodeIn(manager.layer0.children[0]!, 'button');
    button.setSize(100, 100);
    button.addComponent(Button);
    const tap = () => {
      touches.start(1, 0, 0);
      touches.end(1, 0, 0);
      game.step(0);
    };
    button.on('click', () => manager.open(path));
    // Large enough to lie over the button at 0, 0, which would get the taps otherwise.
    manager.shortLoadView.node.setSize(750, 1334);
    // Taps once a frame until a second view is there, at most 5 times. Each tap that got through
    // to the button would ask for the view again.
    for (let i = 0; i < 5 && manager.getViewCount() === 1; i++) {
      tap();
      await frames(1);
    }
    await frames(5);
    expect([names(), manager.shortLoadView.node.active]).toEqual([`homeView ${name}`, false]);
    // HalfView doesn't answer to "SackView", neither by getViewName nor by its class, so null is
    // expected for it.
    expect(manager.getViewByName('SackView')).toBe(path === 'view/bag' ? manager.getTopView() : null);
    expect([manager.getViewByName('GuildView'), manager.getViewCount()]).toEqual([null, 2]);
  },
);

test('the overlay stays until the last who needs it is done, and no stray end takes it from a view', async () => {
  const { node, title, node1 } = manager.shortLoadView;
  // An end without a start must not be counted, or the start that follows would be cancelled by
  // it.
  manager.endShortLoad();
  manager.startShortLoad('网络链接中...');
  expect(title.text).toBe('网络链接中...');
  manager.shortLoad('view/bag' as string, () => {});
  // This ends the wait for the network. The view is still on its way and holds the overlay by
  // itself.
  manager.endShortLoad();
  expect(node.active).toBe(true);
  await frames(4);
  expect(node.active).toBe(false);
  // With overlay set to false, the load leaves the overlay alone.
  manager.shortLoad('view/bag' as string, () => {}, false);
  expect(node.active).toBe(false);
  manager.netLoad();
  await frames(4);
  // A request blocks taps at once, but node1 stays hidden at first; 3 seconds later it shows.
  expect([node.active, node1.active, title.text]).toEqual([true, false, '']);
  seconds(3);
  expect(node1.active).toBe(true);
  manager.endShortLoad();
  expect(node.active).toBe(false);
});

test('a view that cannot be loaded is logged, calls nobody back, tells the player and leaves no overlay', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const tips = vi.spyOn(manager, 'showTips');
  const ready = vi.fn();
  manager.shortLoad('view/none' as string, ready);
  await frames(4);
  expect([ready.mock.calls.length, errors.mock.calls.length]).toEqual([0, 1]);
  expect(tips.mock.calls).toEqual([['载入失败,请重试!']]);
  expect(manager.shortLoadView.node.active).toBe(false);
  errors.mockRestore();
});

test.each(['view/bag', 'view/half', 'view/full', 'view/summon'])(
  '%s, opened and closed a hundred times, leaves nothing behind',
  async path => {
    const count = () => {
      let nodes = 0;
      game.scene.walk(() => nodes++);
      // Timers, tweens and updating components are added up, so a leak in one of them changes the
      // sum.
      const timers = scheduler.size + tweens.size + life.updatingCount;
      return { nodes, timers, assets: resources.size };
    };
    const turn = async () => {
      (await open(path)).close();
      await frames(2);
    };
    // One turn before counting: a kept view and its prefab stay after the first closing and belong
    // to the baseline.
    await turn();
    const before = count();
    for (let i = 0; i < 100; i++) await turn();
    // Something left behind by each turn would have added up to 100 by now.
    expect(count()).toEqual(before);
    expect(overallEventTarget.has('BagItemChange')).toBe(false);
  },
);

test('an instance view is the same each time and forgets its last listener, until its memory is wanted', async () => {
  const first = await open('view/summon');
  const heard = vi.fn();
  first.setEventCallback(heard);
  first.close();
  expect(await open('view/summon')).toBe(first);
  expect(heard).toHaveBeenCalledOnce();
  manager.removeAllViewObjects();
  await frames(1);
  // It is in the tree, so freeKept passes over it. Only after the next closing, when it has no
  // parent, is it destroyed and its prefab let go.
  expect(first.valid).toBe(true);
  first.close();
  manager.removeAllViewObjects();
  await frames(1);
  expect([first.valid, resources.size]).toEqual([false, 0]);
});

test('when the state has come anew, views refresh: open, hidden behind others, and pages within them', async () => {
  const [bag, other] = [await open('view/bag'), await open('view/other')];
  const page = nodeIn(other.node, 'page').addComponent(ViewObject);
  const refreshed: string[] = [];
  for (const view of [bag, other, page]) view.refresh = () => void refreshed.push(view.node.name);
  bag.hide();
  // Linked by hand: refreshViews reaches the hidden bag only by following prev from the view that
  // is open.
  other.prev = bag;
  manager.refreshViews();
  // The open view comes first, then the page inside it, then what it covers.
  expect(refreshed).toEqual(['other_view', 'page', 'bag_view']);
  // An answered question closes.
  other.refresh = () => other.close();
  manager.refreshViews();
  expect(names()).toBe('homeView bag_view');
});

test('a view that is open comes to the front, unless it may show something else then', async () => {
  const bag = await open('view/bag');
  const full = await open('view/full');
  await frames(3);
  expect(bag.node.opacity).toBe(0);
  // Nothing to fill, so the open bag is moved to the top at once, with no frame in between.
  manager.open('view/bag' as string);
  expect([names(), bag.node.opacity, manager.getTopView()]).toEqual([
    'homeView full_view bag_view',
    255,
    bag,
  ]);
  const fill = vi.fn();
  // Lets the open view take new content, so fill gets this same view and none is loaded.
  full.canBeRefilled = () => true;
  manager.open('view/full' as string, fill);
  expect([names(), fill.mock.calls]).toEqual(['homeView bag_view full_view', [[full]]]);
  // The open bag doesn't agree to be refilled, so a second one is loaded and lies on top.
  manager.open('view/bag' as string, fill);
  await frames(4);
  expect(names()).toBe('homeView bag_view full_view bag_view');
});

test('a view shows once its answers and pages are there; what it replaces stays until then', async () => {
  const answers: (() => void)[] = [];
  // Each wait for requests now ends only when the test calls its entry in answers, which decides
  // when a view may be seen.
  vi.spyOn(gameApi, 'followRequests').mockImplementation(
    () => () => new Promise<void>(resolve => answers.push(resolve)),
  );
  const before = await open('view/other');
  await frames(2);
  // Taking all entries out leaves the list empty, so that later ones belong to the views opened
  // below.
  for (const answer of answers.splice(0)) answer();
  await frames(1);
  const shown = () => manager.layer0.children.filter(({ opacity }) => opacity > 0).map(({ name }) => name);
  let page: ViewObject | undefined;
  const replaced = vi.fn();
  manager.shortLoad('view/full' as string, (full: ViewObject) => {
    // The full view replaces the earlier one, and opens a page of its own while it is being
    // filled.
    full.show(before);
    manager.shortLoad('view/bag' as string, (bag: ViewObject) => {
      page = bag;
      full.node.addChild(bag.node);
      bag.whenSeen(replaced);
    });
  });
  await frames(4);
  answers.shift()!();
  await frames(4);
  // One of two answers has come, which isn't enough: the old view stays in sight, the page is
  // transparent and the overlay still holds.
  expect([shown(), page!.node.opacity]).toEqual([['homeView', 'other_view'], 0]);
  expect([replaced.mock.calls.length, manager.shortLoadView.node.active]).toEqual([0, true]);
  answers.shift()!();
  await frames(2);
  // The full view now covers the home view, whose opacity drops to 0, and the replaced view is
  // gone.
  expect([shown(), page!.node.opacity]).toEqual([['full_view'], 255]);
  expect([replaced.mock.calls.length, manager.shortLoadView.node.active]).toEqual([1, false]);
  // A lost answer keeps the player only for a moment.
  await open('view/half');
  await frames(2);
  expect(shown()).toEqual(['full_view']);
  // No answer is given for this view. After 1.5 seconds it shows all the same and the overlay
  // goes.
  seconds(1.5);
  await frames(1);
  expect([shown(), manager.shortLoadView.node.active]).toEqual([['half_view'], false]);
});

test('closing all leads home, also from under other views', async () => {
  const bag = await open('view/bag');
  const other = await open('view/other');
  other.hide();
  // Puts the bag under the other view and out of the layer, so the names below don't list it.
  other.show(bag);
  (await open('view/half')).close();
  await open('view/half');
  await frames(1);
  expect(names()).toBe('homeView other_view half_view');
  // Closing the other view brings the bag back, so closeAbove has to look for the topmost view
  // again after each closing.
  manager.closeAllView();
  await frames(1);
  expect([names(), bag.valid, other.valid]).toEqual(['homeView', false, false]);
  expect(manager.getTopView()?.getViewName()).toBe('homeview');
});

test('a scene ends with all of its views; those on their way are let go', async () => {
  const bag = await open('view/bag');
  const kept = await open('view/summon');
  // Closed but kept, and the hidden view below is out of the tree as well; neither would end with
  // the scene's nodes. The manager destroys them in its own onDestroy.
  kept.close();
  const other = await open('view/other');
  other.hide();
  const late = vi.fn();
  manager.shortLoad('view/half' as string, late);
  const old = manager;
  manager = uiScene();
  await frames(5);
  expect([old.valid, bag.valid, kept.valid, other.valid]).toEqual([false, false, false, false]);
  // The half view arrives when its manager is gone: its prefab is released and its callback never
  // runs.
  expect([late.mock.calls.length, resources.size]).toEqual([0, 0]);
});

test('a game within the game opens behind a change of scenes, which also ends when there is no such view', async () => {
  providePrefabs({ 'view/td': view('td_view', 'FullView') }, 'tower_defence');
  const node = nodeIn(manager.node, 'cut_scenes');
  const maskNode = nodeIn(node, 'mask');
  const cut = node.addComponent(CatScene, { maskNode, sNode: nodeIn(maskNode, 'cover') });
  manager.catScene = cut;
  cut.first = false;
  await frames(1);
  manager.loadBundle('tower_defence', 'view/td', td => td.show());
  await frames(20);
  // After 20 frames the change still covers the scene. The view waits for that even if its prefab
  // is loaded.
  expect([names(), node.active]).toEqual(['homeView', true]);
  await frames(15);
  expect(names()).toBe('homeView td_view');
  await frames(35);
  // The scenes change back only once the view can be seen, and the overlay has gone too.
  expect([node.active, manager.shortLoadView.node.active]).toEqual([false, false]);
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  manager.loadBundle('tower_defence', 'view/none', td => td.show());
  // As many frames as the three steps above together, 20 + 15 + 35. A failed load also ends in
  // actionIn, so the cover doesn't stay.
  await frames(70);
  expect([errors.mock.calls.length, node.active]).toEqual([1, false]);
  errors.mockRestore();
});
