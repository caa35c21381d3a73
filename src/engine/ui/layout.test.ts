/*
 * Builds small trees of nodes, runs one frame with `game.step(0)` and compares the sizes and
 * positions that layouts and widgets have given them. Changes are mostly gathered until that
 * frame; the tests that expect a result at once leave the step out on purpose. Expected positions
 * are those of a node's anchor within its parent, with y upward, so for nodes anchored in the
 * middle [0, 0] is the centre. The tests share `root`, which is made anew for each.
 */
import { beforeEach, expect, test } from 'vitest';
import { game } from '../game';
import { Node } from '../node';
import { screen } from '../screen';
import { Label } from './label';
import { Layout } from './layout';
import { Widget } from './widget';

let root: Node;

beforeEach(() => {
  // The last test leaves the screen at another size, so it is set again before each one.
  screen.resize(750, 1334);
  root = new Node('root');
  game.loadScene('test').addChild(root);
});

function box(parent: Node, width: number, height = width): Node {
  const node = new Node('box');
  node.setSize(width, height);
  parent.addChild(node);
  return node;
}

/**
 * Inactive children are left out, as the layout leaves them out, and the order is that of the
 * children.
 */
const places = (node: Node) => node.children.filter(child => child.active).map(({ x, y }) => [x, y]);

test('rows, columns and grids place children from the left and from the top', () => {
  // In the first case 40 + 20 + 40 and two gaps of 10 make 120 of the 200 units. Half of the spare
  // 80 goes before the row, so the first child spans -60 to -20 and lies at -40.
  const cases: [settings: Partial<Layout>, size: number[], places: number[][]][] = [
    [
      { type: 'row', spacingX: 10 },
      [200, 100],
      [
        [-40, 0],
        [0, 0],
        [40, 0],
      ],
    ],
    [
      { type: 'row', align: 'left', valign: 'top', padding: 5 },
      [200, 100],
      [
        [-75, 25],
        [-45, 35],
        [-15, 25],
      ],
    ],
    [
      { type: 'row', spacingX: 10, resize: 'container' },
      [120, 100],
      [
        [-40, 0],
        [0, 0],
        [40, 0],
      ],
    ],
    [
      { type: 'column', spacingY: 5, resize: 'container' },
      [200, 110],
      [
        [0, 35],
        [0, 0],
        [0, -35],
      ],
    ],
    [
      { type: 'column', align: 'right', resize: 'both', padding: [10, 0] },
      [60, 100],
      [
        [0, 30],
        [10, 0],
        [0, -30],
      ],
    ],
    [
      { type: 'grid', columns: 2, align: 'left' },
      [200, 100],
      [
        [-80, 20],
        [-50, 20],
        [-80, -20],
      ],
    ],
  ];
  for (const [settings, size, expected] of cases) {
    const node = box(root, 200, 100);
    for (const width of [40, 20, 40]) box(node, width);
    // Would show up in the sizes and places below if inactive children took room or spacing.
    box(node, 70).active = false;
    node.addComponent(Layout, settings);
    game.step(0);
    expect([node.width, node.height], JSON.stringify(settings)).toEqual(size);
    expect(places(node), JSON.stringify(settings)).toEqual(expected);
  }
});

test('growing children share what the others leave of a row or column', () => {
  for (const type of ['row', 'column'] as const) {
    const node = box(root, 200);
    const children = [50, 0, 0].map(length => box(node, length, length));
    node.addComponent(Layout, { type, spacingX: 10, spacingY: 10, growing: children.slice(1) });
    game.step(0);
    // Two gaps of 10 and the fixed 50 leave 130 of the 200 units, 65 for each growing child.
    expect(children.map(child => (type === 'row' ? child.width : child.height))).toEqual([50, 65, 65]);
    children[0]!.active = false;
    game.step(0);
    // The hidden child gives back its length and one gap: (200 - 10) / 2 = 95. No `updateLayout`
    // is needed for this.
    expect(children.map(child => (type === 'row' ? child.width : child.height))).toEqual([50, 95, 95]);
  }
});

test('a grid fills its width, grows downward, and its last row begins where the others do', () => {
  const grid = box(root, 340, 0);
  // With the anchor on the top edge, y = 0 stays there while the height changes, so all rows have
  // negative y.
  grid.setAnchor(0.5, 1);
  for (let i = 0; i < 4; i++) box(grid, 100);
  // Three children and two gaps take 320 of the 340 units; a fourth would need 430 and begins a
  // second row. Height: 100 + 10 + 100 = 210.
  grid.addComponent(Layout, { type: 'grid', spacingX: 10, spacingY: 10, resize: 'container' });
  game.step(0);
  expect(grid.height).toBe(210);
  expect(places(grid)).toEqual([
    [-110, -50],
    [0, -50],
    [110, -50],
    [-110, -160],
  ]);
});

test('nested layouts, wrapped texts and pinned backgrounds settle within one frame', () => {
  const list = box(root, 300, 0);
  list.addComponent(Layout, { type: 'column', resize: 'container', spacingY: 10 });
  // Pinned above and below, it is no part of the column: it adds neither height nor a gap, yet
  // must follow the height that the rows give the list.
  const background = box(list, 0);
  background.addComponent(Widget, { left: 0, right: 0, top: 0, bottom: 0 });
  const rows = [0, 1].map(() => {
    const row = box(list, 0);
    row.addComponent(Layout, { type: 'row', resize: 'both' });
    const text = box(row, 100).addComponent(Label, { size: 20, overflow: 'wrap', lineHeight: 20 });
    text.text = '一二三四五';
    return text;
  });
  game.step(0);
  expect([list.height, background.width, background.height]).toEqual([50, 300, 50]);
  // Eleven letters of 20 units need three lines in a width of 100, so this row grows from 20 to 60
  // and the list to 60 + 10 + 20 = 90. Text, row, list and background have to settle in that order
  // within the one step.
  rows[0]!.text = '一二三四五六七八九十一';
  game.step(0);
  expect([list.height, background.height]).toEqual([90, 90]);
  expect(places(list).map(([, y]) => y)).toEqual([0, 15, -35]);
});

test('what has not changed is not arranged again, even while it is moved about', () => {
  const content = box(root, 300, 0);
  let calls = 0;
  for (let i = 0; i < 200; i++) {
    const row = box(content, 300, 40);
    box(row, 0).addComponent(Label, { text: `row ${i}` });
    row.addComponent(Layout, { type: 'row' });
  }
  content.addComponent(Layout, { type: 'column', resize: 'container' });
  game.step(0);
  expect(content.height).toBe(8000);
  // Replacing the method counts even calls that would return early because nothing is stale.
  for (const layout of content.getComponentsInChildren(Layout)) layout.arrange = () => calls++;
  for (let i = 0; i < 10; i++) {
    content.y += 50;
    game.step(0.02);
  }
  expect(calls).toBe(0);
  content.children[7]!.active = false;
  game.step(0);
  // Only the column that holds the rows is arranged; nothing inside the other rows has changed.
  expect(calls).toBe(1);
});

test('updateLayout places at once, also outside the scene', () => {
  const panel = new Node();
  const row = box(panel, 0);
  const layout = panel.addComponent(Layout, { type: 'column', resize: 'both' });
  row.addComponent(Layout, { type: 'row', resize: 'both' });
  box(row, 50);
  box(row, 50);
  // No frame runs here. The row must get its 100 by 50 first, or the panel would measure it as 0
  // by 0.
  layout.updateLayout();
  expect([panel.width, panel.height]).toEqual([100, 50]);
});

test('widgets pin to the edges of the parent, at once when attached and whenever it changes', () => {
  // Left 10 and right 30 in a parent of 300 leave a width of 260, centred at -10. At scale 0.5 the
  // width has to be 600 to cover 300, and the top pin counts the drawn height of 25: 100 - 12.5 =
  // 87.5.
  const cases: [pins: Partial<Widget>, scale: number, size: number[], place: number[]][] = [
    [{ left: 10, top: 20 }, 1, [100, 50], [-90, 55]],
    [{ right: 10, bottom: 20 }, 1, [100, 50], [90, -55]],
    [{ left: 10, right: 30, centerY: 5 }, 1, [260, 50], [-10, 5]],
    [{ left: 0, right: 0, top: 0 }, 0.5, [600, 50], [0, 87.5]],
  ];
  const parent = box(root, 300, 200);
  for (const [pins, scale, size, place] of cases) {
    const node = new Node();
    node.setSize(100, 50);
    node.setScale(scale);
    node.addComponent(Widget, pins);
    // The widget is there before the parent is, so attaching the node has to place it; no step
    // follows.
    parent.addChild(node);
    expect([node.width, node.height, node.x, node.y]).toEqual([...size, ...place]);
  }
  const [corner] = parent.children;
  parent.setSize(400, 200);
  game.step(0);
  // The first case again, 10 from the left: -200 + 10 + 50 = -140.
  expect(corner!.x).toBe(-140);
  corner!.getComponent(Widget)!.left = 0;
  game.step(0);
  expect(corner!.x).toBe(-150);
});

test('roots pinned to all edges cover the visible screen, which keeps the design width or height', () => {
  root.addComponent(Widget, { left: 0, right: 0, top: 0, bottom: 0 });
  // 1125 by 2436 keeps the width: 2436 * 750 / 1125 = 1624. 750 by 1200 keeps the height: 750 *
  // 1334 / 1200 = 833.75. 1080 by 1920 still keeps the width, although the height then falls just
  // short of 1334.
  const cases: [pixels: [number, number], visible: number[]][] = [
    [
      [750, 1334],
      [750, 1334],
    ],
    [
      [1080, 1920],
      [750, 1333.33],
    ],
    [
      [1125, 2436],
      [750, 1624],
    ],
    [
      [750, 1200],
      [833.75, 1334],
    ],
    [
      [1000, 1700],
      [784.71, 1334],
    ],
  ];
  for (const [pixels, visible] of cases) {
    screen.resize(...pixels);
    game.step(0);
    expect([root.width, root.height].map(value => Math.round(value * 100) / 100)).toEqual(visible);
    // The lower left corner of the visible screen is the origin of world space, whatever the size.
    expect(root.toWorld({ x: -root.width / 2, y: -root.height / 2 })).toEqual({ x: 0, y: 0, z: 0 });
  }
});
