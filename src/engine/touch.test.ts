/*
 * Puts made-up fingers on small trees of boxes and compares which listeners heard which phase, in
 * what order. Listeners write to one log, and reading it empties it, so each expectation covers
 * what came since the last one. Each test starts with a new scene, but the held fingers live in
 * the `touches` module, so a test has to end or cancel those it starts.
 */
import { beforeEach, expect, test } from 'vitest';
import { Camera } from './field/camera';
import { game } from './game';
import { Node } from './node';
import { type TouchEvent, touches } from './touch';
import { Mask } from './ui/mask';

const log: string[] = [];
const took = () => log.splice(0).join(' ');

beforeEach(() => {
  game.loadScene('test');
  log.length = 0;
});

function box(parent: Node, name: string, x: number, y: number, width: number, height = width): Node {
  const node = new Node(name);
  node.setPosition(x, y);
  node.setSize(width, height);
  parent.addChild(node);
  return node;
}

function listening(node: Node, answer?: (event: TouchEvent) => void): Node {
  for (const type of ['touch-start', 'touch-move', 'touch-end', 'touch-cancel'] as const) {
    node.on(type, event => {
      log.push(`${node.name}:${event.phase}`);
      answer?.(event);
    });
  }
  return node;
}

function tap(x: number, y: number): string {
  touches.start(1, x, y);
  touches.end(1, x, y);
  return took();
}

test('the topmost node that listens takes a touch, over all roots in the order they are drawn', () => {
  const high = box(game.scene, 'high', 100, 100, 200);
  const low = box(game.scene, 'low', 100, 100, 200);
  high.priority = 1;
  const under = listening(box(low, 'under', 0, 0, 100));
  const a = listening(box(high, 'a', 0, 0, 100));
  const b = listening(box(high, 'b', 20, 0, 100));
  box(b, 'picture', 0, 0, 100);
  // The changes add up from case to case. With `b` inactive and `a` scaled to 0, `under` is left:
  // 10 wide around x 100 it still takes the tap, but moved by 30 it spans 125 to 135 and misses
  // it.
  const cases: [change: () => void, taker: string][] = [
    [() => {}, 'b'],
    [() => (b.opacity = 0), 'b'],
    [() => (b.active = false), 'a'],
    [() => a.setScale(0), 'under'],
    [() => (under.width = 10), 'under'],
    [() => (under.x = 30), ''],
  ];
  for (const [change, taker] of cases) {
    change();
    expect(tap(100, 100)).toBe(taker && `${taker}:start ${taker}:end`);
  }
});

test('masks cut touches, also by an ellipse and by a hole', () => {
  const window = box(game.scene, 'window', 100, 100, 100, 50);
  const mask = window.addComponent(Mask);
  listening(box(window, 'list', 0, 0, 400));
  // The window spans 50 to 150 by 75 to 125, so this point is inside the rectangle but outside the
  // ellipse: (45/50)² + (20/25)² = 1.45, which is more than 1.
  const corner = [145, 120] as const;
  const outside = [160, 100] as const;
  const shown = () => [tap(100, 100), tap(...corner), tap(...outside)].map(Boolean);
  expect(shown()).toEqual([true, true, false]);
  mask.shape = 'ellipse';
  expect(shown()).toEqual([true, false, false]);
  mask.inverted = true;
  expect(shown()).toEqual([false, true, true]);
  mask.enabled = false;
  expect(shown()).toEqual([true, true, true]);
});

test('a touch stays with its node; lifted outside it is a cancel, over a gap inside it is not', () => {
  const field = listening(box(game.scene, 'field', 100, 100, 200));
  listening(box(game.scene, 'other', 400, 100, 200));
  touches.start(1, 50, 50);
  touches.move(1, 150, 150);
  touches.end(1, 150, 150);
  expect(took()).toBe('field:start field:move field:end');
  touches.start(1, 50, 50);
  // `end` moves the finger first, hence the move before the cancel. `other` hears nothing, though
  // the finger is over it, since the touch keeps its owner.
  touches.end(1, 400, 100);
  expect(took()).toBe('field:start field:move field:cancel');
  touches.start(1, 50, 50);
  // Out of the scene, the node is passed over by the move; its cancel comes from the set of nodes
  // that are still owed one.
  field.removeFromParent();
  touches.move(1, 60, 50);
  touches.end(1, 60, 50);
  expect(took()).toBe('field:start field:cancel');
});

test('what another finger has covered meanwhile is not pressed, though what lets touches through covers nothing', () => {
  const button = listening(box(game.scene, 'button', 100, 100, 100));
  // In the last case the window becomes a child of the button. The check for a cover walks up from
  // the topmost hit and meets the owner, so nothing counts as covered.
  const covers: [cover: (node: Node) => void, phase: string][] = [
    [node => listening(node), 'cancel'],
    [() => {}, 'end'],
    [node => (node.active = false), 'end'],
    [node => button.addChild(listening(node)), 'end'],
  ];
  for (const [cover, phase] of covers) {
    touches.start(1, 100, 100);
    const window = box(game.scene, 'window', 100, 100, 400);
    cover(window);
    touches.end(1, 100, 100);
    expect(took()).toBe(`button:start button:${phase}`);
    window.destroy();
    game.step(0);
  }
});

test('events bubble until they are stopped, and whoever heard the start is told that the touch is over', () => {
  const row = listening(box(game.scene, 'row', 100, 100, 200));
  listening(box(row, 'cell', 0, 0, 50), event => {
    if (event.phase === 'end') event.stopBubbling();
  });
  // The stopped `end` never reaches `row`, so `#finish` sends it the cancel it is owed.
  expect(tap(100, 100)).toBe('cell:start row:start cell:end row:cancel');
});

test('a node that does not swallow a touch only watches it', () => {
  const map = listening(box(game.scene, 'map', 100, 100, 200));
  const watch = (event: TouchEvent) => {
    event.swallow = false;
  };
  listening(box(map, 'pinch', 0, 0, 200), watch);
  listening(box(game.scene, 'recorder', 100, 100, 400), watch);
  // `map` hears the start as the parent of `pinch` and, as it does not refuse the touch, becomes
  // its owner. It is logged once per phase because nodes that have heard an event are left out of
  // its later rounds.
  expect(tap(100, 100)).toBe('recorder:start pinch:start map:start recorder:end pinch:end map:end');
});

test('a cover with a hole lets only what lies under the hole be touched', () => {
  const page = listening(box(game.scene, 'page', 375, 667, 750));
  const button = listening(box(page, 'button', 0, 0, 80));
  const hole = box(game.scene, 'hole', 375, 667, 100);
  const mask = hole.addComponent(Mask);
  mask.shape = 'ellipse';
  mask.inverted = true;
  const cover = listening(box(hole, 'cover', 0, 0, 2000));
  cover.on('touch-first', event => {
    // The second tap is 67 below the centre of a hole with radius 50, so it hits the cover.
    // Stopping the event here keeps the cover out of the log, yet the cover still owns the touch
    // and `page` hears nothing.
    if (event.target !== button) event.stopBubbling();
  });
  expect(tap(375, 667)).toBe('button:start page:start button:end page:end');
  expect(tap(375, 600)).toBe('');
});

test('a node that takes a touch over ends it for what lies below, and hears the rest', () => {
  const list = listening(box(game.scene, 'list', 100, 100, 200));
  const row = listening(box(list, 'row', 0, 0, 100));
  listening(box(row, 'cell', 0, 0, 50));
  list.on('touch-first', event => {
    if (event.phase === 'move') event.takeOver(list);
  });
  touches.start(1, 100, 100);
  took();
  touches.move(1, 100, 120);
  // The takeover waits until the move has reached everyone, so `cell` and `row` hear that move
  // before their cancel.
  expect(took()).toBe('cell:move row:move list:move cell:cancel row:cancel');
  touches.end(1, 100, 130);
  expect(took()).toBe('list:move list:end');
});

test('each finger carries its way since the last event of any finger', () => {
  const seen: number[] = [];
  box(game.scene, 'map', 300, 300, 600).on('touch-move', ({ touches: [first, second] }) => {
    const distance = first!.x - second!.x;
    seen.push((distance + first!.dx - second!.dx) / distance);
  });
  touches.start(1, 200, 300);
  touches.start(2, 400, 300);
  touches.move(2, 420, 300);
  // The distance is now 200 - 420 = -220 and the second finger moved by 20: (-220 - 20) / -220 =
  // 1.091, half of which is 0.545.
  expect(0.5 * seen[0]!).toBeCloseTo(0.545, 3);
  touches.move(1, 200, 301);
  // This move set the second finger's `dx` of 20 back to 0, and the first moved in y alone, so the
  // ratio is exactly 1.
  expect(seen[1]).toBe(1);
  touches.cancel(1);
  touches.cancel(2);
});

test('what lies in a field is touched where its camera shows it, and not while the camera is off', () => {
  const field = box(game.scene, 'ff', 0, 0, 0);
  const eye = new Node('eye');
  eye.setPosition(50, 0);
  const camera = eye.addComponent(Camera);
  camera.orthoHeight = 10;
  field.addChild(eye);
  listening(box(field, 'door', 50, 2, 2));
  const place = camera.worldToScreen({ x: 50.5, y: 2.5, z: 0 });
  expect(tap(place.x, place.y)).toBe('door:start door:end');
  // The same numbers taken as a place on the screen miss the door, because touches reach a field
  // through its camera.
  expect(tap(50.5, 2.5)).toBe('');
  camera.enabled = false;
  expect(tap(place.x, place.y)).toBe('');
});
