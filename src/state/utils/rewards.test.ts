/*
 * Runs the reward functions against a staged view manager and a small scene, then reads back which
 * views opened and which icons fly. Each test starts with a new stage and a scene holding a layer
 * for flying icons, a source button and the money counter. What a view was given is read from its
 * recorded `setData` calls, flights from the children of the layer.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { resources } from '#engine/bundles';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { ItemIdStatic } from '../public-def/items';
import { sysData } from '../sys-data';
import { startStage } from '../testing/stage';
import { dropItems, getItemDataByRewardConfig, showPropSourceView, unionSameItem } from './rewards';

const { ItemIdCoin, ItemIdSpeedUp, ItemIdBox, ItemIdGoldExLimit } = ItemIdStatic;

let stage: ReturnType<typeof startStage>;
let flying: Node;
let source: Node;

/**
 * Makes whatever part of the path is not there yet. A found child already has a parent and is not
 * added again, so paths with a common beginning share nodes.
 */
function nodeAt(path: string): Node {
  let node: Node = game.scene;
  for (const name of path.split('/')) {
    const child = node.child(name) ?? new Node(name);
    if (!child.parent) node.addChild(child);
    node = child;
  }
  return node;
}

beforeEach(() => {
  stage = startStage();
  game.loadScene('test');
  flying = nodeAt('Canvas/layer1');
  source = nodeAt('Canvas/button');
  nodeAt('Canvas/layer0/homeView/safe_area_full/top/quantity_item-money/icon').setPosition(300, 600);
});

afterEach(() => vi.restoreAllMocks());

const shown = () => stage.views.flatMap(view => view.calls.filter(([method]) => method === 'setData'));
const lists = () => shown().map(([, list]) => list);

describe('what was won', () => {
  const entries = [
    { itemId: ItemIdCoin, amount: 5, newAmount: 15 },
    { itemId: ItemIdSpeedUp, amount: 1, newAmount: 4 },
    { itemId: ItemIdCoin, amount: 7, newAmount: 22 },
    { itemId: ItemIdSpeedUp, amount: 2, newAmount: 3 },
  ];
  // Amounts add up, 1 + 2, but of the stocks 4 and 3 the larger one stays, whichever entry comes
  // last.
  const speedUps = { itemId: ItemIdSpeedUp, amount: 3, newAmount: 4 };

  it('is summed up; money flies to its counter', () => {
    dropItems(entries, source);
    expect(lists()).toEqual([[speedUps]]);
    // One flight has 5 to 8 icons; a flight for each of the two coin entries would give at least
    // 10.
    expect(flying.children.length).toBeGreaterThanOrEqual(5);
    expect(flying.children.length).toBeLessThanOrEqual(8);
    const [icon] = flying.children;
    // The flight lasts 4 × 0.2 + 0.6 = 1.4 s. After 69 steps, 1.38 s, the icon is nearly at x =
    // 300; five more steps pass the end, where it is destroyed.
    for (let i = 0; i < 69; i++) game.step(0.02);
    expect(icon!.x).toBeGreaterThan(250);
    for (let i = 0; i < 5; i++) game.step(0.02);
    expect(flying.children).toEqual([]);
  });

  it('is listed whole when nothing shall fly, and the entries stay as they were', () => {
    const before = structuredClone(entries);
    dropItems(entries, source, true);
    expect(lists()).toEqual([[{ itemId: ItemIdCoin, amount: 12, newAmount: 22 }, speedUps]]);
    expect(flying.children).toEqual([]);
    expect(entries).toEqual(before);
  });

  it('opens no view for money alone, nor anything without the home screen or the source', () => {
    source.destroy();
    dropItems([entries[0]!], source);
    game.loadScene('other');
    // The new scene gets a button, but neither `Canvas/layer1` nor a counter.
    dropItems([entries[0]!], nodeAt('Canvas/button'));
    dropItems(undefined, source);
    expect([stage.views, flying.children]).toEqual([[], []]);
  });
});

// The tables know three places for boxes, two for speed-ups to come from, and none for vouchers of limited time.
it.each([
  [ItemIdBox, true, 'view/home/common/common_Access_methods', '获取途径'],
  [ItemIdSpeedUp, true, 'view/home/common/common_Access_methods_small', '获取途径'],
  [ItemIdCoin, false, 'view/home/common/common_Access_methods_small', '前往'],
  [ItemIdGoldExLimit, true, undefined, undefined],
])('places for item %i (way: %s)', (itemId, isWay, path, caption) => {
  vi.spyOn(resources, 'has').mockReturnValue(true);
  showPropSourceView(itemId, true, isWay);
  expect([stage.views[0]?.path, shown()[0]?.[3]]).toEqual([path, caption]);
});

it('sends nobody to a place that is still to be made', () => {
  // Places with `param1` would stay without asking `hasScreen`. Those of the box have none, so the
  // mock alone decides: first no place is left, then just this one.
  const { openId } = sysData.sysItem.getItemSourceList(ItemIdBox)![1]!;
  const hasScreen = vi.spyOn(sysData.sysFuncOpen, 'hasScreen').mockReturnValue(false);
  showPropSourceView(ItemIdBox);
  expect([stage.views, stage.tips]).toEqual([[], ['暂无获取途径']]);
  hasScreen.mockImplementation(id => id === openId);
  showPropSourceView(ItemIdBox);
  expect(shown()[0]?.[2]).toEqual([expect.objectContaining({ openId })]);
});

it('makes display items of reward fields and joins equal ones', () => {
  const items = getItemDataByRewardConfig([
    [1002, 5],
    [1003, 1],
    [1002, 2],
  ]);
  expect(unionSameItem(items)).toEqual([
    { itemId: 1002, amount: 7 },
    { itemId: 1003, amount: 1 },
  ]);
  // Sums are made in copies, so the first input keeps its 5 although the union says 7.
  expect(items[0]).toEqual({ itemId: 1002, amount: 5 });
});
