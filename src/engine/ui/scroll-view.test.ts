/*
 * Checks how a scroll view answers to fingers, a wheel and calls from code. The tests build a list
 * in a fresh scene, feed it input, let frames pass with `game.step`, and compare the offsets with
 * what is expected. Clicks and edge events go into one shared log in the order they happen;
 * reading the log empties it, so an expectation covers just what came since the last reading.
 * Offsets grow as the content moves up, so a finger going up scrolls towards the bottom.
 */
import { beforeEach, expect, test } from 'vitest';
import { game } from '../game';
import { Node, type NodeEvents } from '../node';
import { touches } from '../touch';
import { Button } from './button';
import { Layout } from './layout';
import { ScrollView, scrollAt } from './scroll-view';

const log: string[] = [];
const took = () => log.splice(0).join(' ');
const EDGES = ['scroll-to-top', 'scroll-to-bottom', 'scroll-to-left', 'scroll-to-right'] as const;

beforeEach(() => {
  game.loadScene('test');
  log.length = 0;
});

/** A view of 300 x 200 around the origin, with a column of rows of 300 x 50. */
function list(rows: number, settings: Partial<ScrollView> = {}): ScrollView {
  const node = new Node('list');
  node.setSize(300, 200);
  const content = new Node('content');
  content.setSize(300, 0);
  // Anchored at its top edge, the content grows downwards and its y stays the same as rows are
  // added.
  content.setAnchor(0.5, 1);
  node.addChild(content);
  content.addComponent(Layout, { type: 'column', resize: 'container' });
  const view = node.addComponent(ScrollView, { content, ...settings });
  game.scene.addChild(node);
  addRows(view, rows);
  // Lets the column set the content's height before a test begins: 20 rows give 1000, which leaves
  // 800 to scroll in a view of 200. Listening starts after this, so the log holds no edge events
  // from the setup.
  game.step(0);
  for (const edge of EDGES) node.on(edge as keyof NodeEvents, () => log.push(edge));
  return view;
}

function addRows(view: ScrollView, count: number): void {
  for (let i = 0; i < count; i++) {
    const row = new Node('row');
    row.setSize(300, 50);
    view.content.addChild(row);
    row.addComponent(Button);
    row.on('click', () => log.push('click'));
  }
}

/** Moves a finger in steps of a frame and leaves it down. */
function drag(x: number, y: number, frames = 10, id = 1): void {
  // At offset 0 the rows cover y 100 to 50, 50 to 0 and so on, so 25 is the middle of the second
  // row.
  touches.start(id, 0, 25);
  for (let i = 1; i <= frames; i++) {
    touches.move(id, (x * i) / frames, 25 + (y * i) / frames);
    game.step(1 / 60);
  }
}

/**
 * Waits at most 600 frames, or ten seconds, for the content to stand still. The bound keeps an
 * endless motion from hanging the test, and the check after the loop makes it fail instead.
 */
function rest(view: ScrollView): number {
  for (let i = 0; i < 600 && (view.isScrolling() || view.isAutoScrolling()); i++) game.step(1 / 60);
  expect(view.isAutoScrolling()).toBe(false);
  return Math.round(view.offset.y);
}

/**
 * Frames without a move bring the measured speed down, so that letting go afterwards is no flick.
 */
const hold = () => {
  for (let i = 0; i < 10; i++) game.step(1 / 60);
};

test('a drag moves the content and no longer presses the row; a small one is a tap', () => {
  const view = list(20);
  drag(0, 8);
  touches.end(1, 0, 33);
  expect([took(), view.offset.y]).toEqual(['click', 0]);
  drag(0, 110);
  // The finger moves 11 a frame. The first move passes the threshold of 10 but only takes hold
  // there, so 99 of the 110 scroll.
  expect([view.isScrolling(), view.offset.y]).toEqual([true, 99]);
  hold();
  touches.end(1, 0, 135);
  expect([took(), rest(view)]).toEqual(['', 99]);
  // This view does not scroll sideways, so it never takes the touch over and the row still gets
  // its click.
  drag(100, 0);
  touches.end(1, 100, 25);
  expect([took(), rest(view)]).toEqual(['click', 99]);
});

test('a flick glides on, the next touch stops it without a click', () => {
  const view = list(100);
  drag(0, 100, 5);
  touches.end(1, 0, 125);
  const left = view.offset.y;
  game.step(0.1);
  expect(view.isAutoScrolling()).toBe(true);
  const moving = view.offset.y;
  expect(moving).toBeGreaterThan(left + 50);
  // The content is still faster than the catch speed, so the view takes this touch over and the
  // row gets no click.
  touches.start(1, 0, 0);
  touches.end(1, 0, 0);
  expect([took(), rest(view)]).toEqual(['', Math.round(moving)]);
  drag(0, 100, 5);
  touches.end(1, 0, 125);
  expect(rest(view)).toBeGreaterThan(moving + 200);
  expect(took()).toBe('');
});

test('a flick goes nearly as far on a slow screen, where frames come several at a time', () => {
  // Each way covers 240 units in 12 frames, but the finger is seen only every 1, 2, 3 or 6 frames.
  // The speed has to come out nearly the same, whether the offset changes by 20 each frame or by
  // 120 every sixth.
  const ways = [1, 2, 3, 6].map(frames => {
    const view = list(200);
    touches.start(1, 0, 0);
    for (let frame = frames; frame <= 12; frame += frames) {
      touches.move(1, 0, frame * 20);
      for (let i = 0; i < frames; i++) game.step(1 / 60);
    }
    touches.end(1, 0, 240);
    return rest(view);
  });
  expect(ways[0]).toBeGreaterThan(700);
  expect(Math.min(...ways)).toBeGreaterThan(ways[0]! * 0.8);
  expect(Math.max(...ways)).toBeLessThan(ways[0]! * 1.2);
});

test('edges give way less and less, swing back, and report once each time they are reached', () => {
  const view = list(6);
  // Six rows leave 100 to scroll. The finger takes hold at 20, so without resistance the offset
  // would reach 380.
  drag(0, 400, 40);
  expect(view.offset.y).toBeGreaterThan(150);
  expect(view.offset.y).toBeLessThan(250);
  touches.end(1, 0, 425);
  expect([rest(view), took()]).toEqual([100, 'scroll-to-bottom']);
  drag(0, -30);
  hold();
  touches.end(1, 0, -5);
  expect([rest(view) < 100, took()]).toEqual([true, '']);
  drag(0, -400, 40);
  expect([view.offset.y < 0, took()]).toEqual([true, 'scroll-to-top']);
  touches.end(1, 0, -375);
});

test('a list that fits its view can be pulled at its end, for the next page', () => {
  const view = list(2);
  drag(0, 60);
  touches.end(1, 0, 85);
  // Nothing to scroll means that top and bottom are both at 0. The pull reports the bottom; the
  // way back starts beyond that edge and must not report the top.
  expect([rest(view), took()]).toEqual([0, 'scroll-to-bottom']);
});

test('few rows stand in the middle when asked, until there are too many', () => {
  const view = list(2, { centred: true });
  // Two rows are 100 high in a view of 200, so centring puts them 50 below the top edge at y 100.
  expect([view.content.y, list(2).content.y]).toEqual([50, 100]);
  addRows(view, 18);
  game.step(0);
  expect([view.content.y, view.maxOffset.y]).toEqual([100, 800]);
});

test('code scrolls to edges, offsets and shares of the way, at once or over a time', () => {
  const view = list(20);
  const cases: [scroll: (seconds: number) => void, offset: number][] = [
    [seconds => view.scrollToBottom(seconds), 800],
    [seconds => view.scrollToPercentVertical(0.75, seconds), 200],
    [seconds => view.scrollToOffset({ x: 150, y: 330 }, seconds), 330],
    [seconds => view.scrollToPercentVertical(-1, seconds), 800],
    [seconds => view.scrollToTop(seconds), 0],
  ];
  for (const [scroll, offset] of cases) {
    // No case ends at 400, so a scroll that did nothing would be noticed.
    view.scrollToOffset({ x: 0, y: 400 });
    scroll(0);
    expect([view.offset.y, view.isAutoScrolling()]).toEqual([offset, true]);
    view.scrollToOffset({ x: 0, y: 400 });
    scroll(0.5);
    game.step(0.1);
    // After 0.1 of 0.5 seconds, 0.8 cubed or 0.512 of the way is left: the trip from 400 to 800 is
    // near 595.
    expect(view.offset.y).not.toBe(400);
    expect(view.offset.y).not.toBe(offset);
    for (let i = 0; i < 4; i++) game.step(0.1);
    expect(view.offset.y).toBeCloseTo(offset);
  }
  drag(0, 100);
  // A scroll from code lets go of the finger, so its next move must not shift the content.
  view.scrollToTop();
  touches.move(1, 0, 200);
  expect(view.offset.y).toBe(0);
  touches.end(1, 0, 200);
  view.scrollToBottom(0.5);
  game.step(0.1);
  view.stopAutoScroll();
  const stopped = Math.round(view.offset.y);
  expect(rest(view)).toBe(stopped);
});

test('rows added in the same frame count, and what shows stays when the content grows or shrinks', () => {
  const view = list(10);
  addRows(view, 10);
  // The scroll arranges the content first, so the ten new rows count without a frame in between.
  view.scrollToBottom();
  expect(view.offset.y).toBe(800);
  addRows(view, 10);
  game.step(0);
  expect([view.offset.y, view.maxOffset.y]).toEqual([800, 1300]);
  // With 1500 of content, this anchor shifts the y that stands for offset 0 from 100 to -650; the
  // content has to move for the offset to stay.
  view.content.setAnchor(0.5, 0.5);
  game.step(0);
  expect(view.offset.y).toBe(800);
  view.content.destroyAllChildren();
  game.step(0);
  expect(view.offset.y).toBe(0);
});

test('a row that scrolls sideways within a list takes sideways drags, the list takes the others', () => {
  const outer = list(20);
  const strip = outer.content.children[1]!;
  const content = new Node();
  content.setSize(900, 50);
  strip.addChild(content);
  const inner = strip.addComponent(ScrollView, { content, horizontal: true, vertical: false });
  const offsets = () => [Math.round(inner.offset.x), Math.round(outer.offset.y)];
  const start = offsets();
  for (const [x, y, moved] of [
    [-100, 3, [80, 0]],
    [3, 100, [0, 80]],
  ] as const) {
    // Offsets carry over from case to case, and the strip starts in the middle of its content, so
    // only differences are compared. The finger takes hold at 20 of 100, which leaves 80.
    const before = offsets();
    touches.start(1, 0, 25);
    for (let i = 1; i <= 10; i++) touches.move(1, (x * i) / 10, 25 + (y * i) / 10);
    hold();
    touches.end(1, x, 25 + y);
    const after = offsets();
    expect([after[0]! - before[0]!, after[1]! - before[1]!].map(way => Math.round(way / 10) * 10)).toEqual(
      moved,
    );
  }
  expect(start[1]).toBe(0);
});

test('a wheel scrolls the list under it up to its edges, and what lies around where that has none', () => {
  const outer = list(20);
  const strip = outer.content.children[1]!;
  const content = new Node();
  content.setSize(900, 50);
  strip.addChild(content);
  const inner = strip.addComponent(ScrollView, { content, horizontal: true, vertical: false });
  inner.scrollToLeft();
  const turn = (x: number, y: number) => {
    scrollAt({ x: 0, y: 25 }, { x, y });
    return [inner.offset.x, outer.offset.y];
  };
  expect([turn(120, 0), turn(0, 30), turn(0, -50)]).toEqual([
    [120, 0],
    [120, 30],
    [120, 0],
  ]);
  // The turn by -50 from 30 has reached the top and this one the bottom. The offset is cut at 800,
  // with nothing to swing back from.
  expect([turn(0, 5000), took(), rest(outer)]).toEqual([[120, 800], 'scroll-to-top scroll-to-bottom', 800]);
  outer.scrollToTop();
  outer.enabled = false;
  // With the list off, the second try of `scrollAt` turns the 30 sideways, and the strip goes from
  // 120 to 150.
  expect(turn(0, 30), 'where nothing scrolls up and down').toEqual([150, 0]);
});

test('two fingers neither scroll nor click; a view switched off and on in between does not follow', () => {
  const view = list(20);
  touches.start(1, 0, 0);
  touches.start(2, 50, 0);
  touches.move(1, 0, 80);
  touches.end(1, 0, 80);
  touches.end(2, 50, 0);
  expect([view.offset.y, took()]).toEqual([0, '']);
  touches.start(1, 0, 0);
  // Switching off forgets the finger, so later moves find nothing to drag until a new touch
  // starts.
  view.enabled = false;
  touches.move(1, 0, 50);
  view.enabled = true;
  touches.move(1, 0, 90);
  touches.end(1, 0, 90);
  expect(view.offset.y).toBe(0);
});

test('a finger that is there before the first layout drags as usual', () => {
  const view = list(20);
  view.node.setSize(300, 0);
  touches.start(1, 0, 0);
  touches.move(1, 0, 20);
  view.node.setSize(300, 200);
  touches.move(1, 0, 80);
  // The finger took hold at 20, so 60 remain up to 80, although the view's height changed in
  // between.
  expect(view.offset.y).toBe(60);
  touches.cancel(1);
});
