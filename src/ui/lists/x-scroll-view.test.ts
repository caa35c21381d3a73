/*
 * Runs a scroll view list in a real scene and steps the frames by hand, since rows come and go
 * only while a frame is laid out. Rows are 50 high and carry their entry as text, so what is in
 * sight can be read back from the slots. A counter of constructed rows tells new rows from those
 * used again.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { registerComponents } from '#engine/registry';
import { touches } from '#engine/touch';
import { Label } from '#engine/ui/label';
import { Layout } from '#engine/ui/layout';
import { ScrollView } from '#engine/ui/scroll-view';
import { Pools } from './pools';
import type { XScrollContainer } from './x-scroll-container';
import { XScrollView } from './x-scroll-view';

let made = 0;
class Row extends Label {
  override copied(): void {}
  constructor() {
    super();
    made++;
  }
}
// The prefab below names its component by this string, so the class has to be registered before a
// row is instantiated.
registerComponents({ Row });

const prefab = new Prefab(
  { name: 'row', root: { name: 'row', size: [300, 50], components: [{ type: 'Row' }] } },
  () => null,
);

let list: XScrollView;

/** Seen through 300 x 290: not quite six rows. */
beforeEach(() => {
  game.loadScene('test');
  made = 0;
  const node = new Node('list');
  node.setSize(300, 290);
  const content = new Node('content');
  content.setSize(300, 0);
  // Anchored at its top edge, the content grows downwards as slots are added.
  content.setAnchor(0.5, 1);
  node.addChild(content);
  content.addComponent(Layout, { type: 'column', resize: 'container' });
  game.scene.addChild(node);
  list = new XScrollView(node.addComponent(ScrollView, { content }));
});

const fill = (count: number) =>
  list.showRows(
    Array.from({ length: count }, (_, i) => i),
    prefab,
    Row,
    (row, entry) => {
      row.text = `${entry}`;
    },
  );

/** The entries whose rows are in sight, as they read. */
const shown = () =>
  list.scrollView.content.children.flatMap(slot => slot.children.map(row => row.getComponent(Row)!.text));

test('a hundred entries need one batch of rows, and only slots in sight have one', () => {
  fill(100);
  game.step(0);
  // 290 / 50 is 5.8, so the sixth row is cut off but counts as seen. Ten are made because the pool
  // fills by batches of ten.
  expect([made, shown()]).toEqual([10, ['0', '1', '2', '3', '4', '5']]);
  list.scrollView.scrollToOffset({ x: 0, y: 505 });
  game.step(0);
  // The view now spans 505 to 795, which touches entries 10 (500 to 550) to 15 (750 to 800). All
  // six rows change places; if the old ones were not given back first, twelve would be needed and
  // a second batch made.
  expect([made, shown()]).toEqual([10, ['10', '11', '12', '13', '14', '15']]);
  // An edge that just touches counts.
  list.scrollView.scrollToOffset({ x: 0, y: 500 });
  game.step(0);
  // Entry 9 spans 450 to 500 and ends exactly where the view begins, which makes seven rows.
  expect(shown()).toEqual(['9', '10', '11', '12', '13', '14', '15']);
});

test('what a drag brings into sight is there in the same frame', () => {
  fill(100);
  game.step(0);
  touches.start(1, 0, 0);
  for (let i = 1; i <= 20; i++) {
    touches.move(1, 0, i * 37);
    game.step(1 / 60);
    const { y } = list.scrollView.offset;
    const seen = shown().map(Number);
    // No gap at either edge: at an offset of 37 the view ends at 327, so the last row must be at
    // least entry 6, which ends at 350.
    expect([seen[0]! * 50 <= y, (seen.at(-1)! + 1) * 50 >= y + 290]).toEqual([true, true]);
  }
  touches.end(1, 0, 740);
});

test('slots tell when their row comes, goes or shall be refreshed; filled ones are left alone', () => {
  const log: string[] = [];
  const slots: XScrollContainer<number>[] = [];
  for (let i = 0; i < 20; i++) {
    const slot = list.add<number>(prefab);
    slot.data = i;
    // A question mark would show that the callback ran while the slot had no row. None is
    // expected: the row is set before this callback and taken away after the next one.
    slot.initCallback = ({ data, scrollItem }) => log.push(`+${data}${scrollItem ? '' : '?'}`);
    slot.lossCallback = ({ data, scrollItem }) => log.push(`-${data}${scrollItem ? '' : '?'}`);
    slot.flushCallback = ({ data }) => log.push(`!${data}`);
    slots.push(slot);
  }
  game.step(0);
  expect(log.splice(0).join(' ')).toBe('+0 +1 +2 +3 +4 +5');
  // Asks for a layout with nothing moved. Slots that have their row are skipped, so this adds
  // nothing to the log.
  list.flush();
  game.step(0);
  list.scrollView.scrollToOffset({ x: 0, y: 60 });
  game.step(0);
  // The view spans 60 to 350: entry 0 ended at 50, and entry 7 starts at 350 and just touches.
  expect(log.splice(0).join(' ')).toBe('-0 +6 +7');
  slots[0]!.flush();
  slots[1]!.flush();
  // Slot 0 has lost its row, so only slot 1 passes the flush on.
  expect([log.splice(0).join(' '), slots[0]!.getItem()]).toEqual(['!1', null]);
});

test('rows of other heights move what follows, also when the height is known only by the row', () => {
  for (let i = 0; i < 20; i++) {
    const slot = list.add(prefab);
    slot.initCallback = () => slot.setRect(100);
  }
  game.step(0);
  // Six rows come at first, at 50 each. Once they are 100 high, the fourth slot starts at 300,
  // beyond the 290 in view, and its row goes again.
  expect(list.scrollView.content.children.filter(slot => slot.children.length > 0).length).toBe(3);
  expect(list.scrollView.content.children[0]!.width).toBe(300);
});

test('a refill uses the rows again, and all rows end with the list', () => {
  fill(30);
  game.step(0);
  const rows = list.scrollView.content.children.flatMap(slot => slot.children);
  fill(40);
  game.step(0);
  // `showRows` clears the list first, so the six rows in use return to the pool before the new
  // slots ask for any.
  expect([made, shown().length]).toEqual([10, 6]);
  list.clear();
  game.step(0);
  // Cleared rows are detached but not destroyed; the pool still holds them.
  expect([shown(), rows.every(({ valid }) => valid)]).toEqual([[], true]);
  fill(100);
  game.step(0);
  expect([made, shown().length]).toEqual([10, 6]);
  list.scrollView.node.destroy();
  game.step(0);
  // Destroying the node also ends the pools, and with them the idle rows.
  expect(rows.some(({ valid }) => valid)).toBe(false);
});

test('a list that opens out of sight fills when it is shown', () => {
  list.scrollView.node.active = false;
  fill(10);
  game.step(0);
  expect(shown()).toEqual([]);
  list.scrollView.node.active = true;
  game.step(0);
  expect(shown().length).toBe(6);
});

test('a pool that is missing or fails gives nothing and says so; memory can be had back', () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const pools = new Pools();
  expect(pools.allocc('rank')).toBe(null);
  expect(errors.mock.lastCall?.[0]).toContain('Pools is null pool rank');
  let isBroken = false;
  const ended: Node[] = [];
  const create = () => {
    if (isBroken) throw new Error('no row');
    return instantiate(prefab);
  };
  pools.newPool('rank', create, 2, node => ended.push(node));
  isBroken = true;
  // The first two succeed although `create` already throws, as the batch of two was made along
  // with the pool. The third needs a new batch.
  expect([!!pools.allocc('rank'), !!pools.allocc('rank'), pools.allocc('rank')]).toEqual([true, true, null]);
  expect(errors.mock.lastCall?.[0]).toContain('Pools allocc error rank Error: no row');
  errors.mockRestore();
  pools.free('rank', new Node());
  pools.free('rank', new Node());
  Pools.tryShrink();
  // Shrinking ends one of the two idle nodes, and `destroyAll` ends the other.
  expect(ended.length).toBe(1);
  pools.destroyAll();
  expect(ended.length).toBe(2);
});
