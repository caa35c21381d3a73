/*
 * Drives tweens through whole game frames and compares the values of their targets with sums
 * worked out by hand. Each test builds a chain on a node or a plain object, starts it, lets `run`
 * pass some seconds and then looks at the target, at the shared `log` of callbacks or at the
 * number of tweens left.
 */
import { beforeEach, expect, test } from 'vitest';
import { game } from '../game';
import { Node } from '../node';
import { curveTween, pauseTweens, resumeTweens, stopTweens, tween, tweens } from './tween';

/**
 * Cuts the last frame short so that the frames add up to `seconds`: 0.3 in frames of 0.07 gives
 * four of 0.07 and one of 0.02.
 */
function run(seconds: number, frame = 0.05) {
  for (let left = seconds; left > 1e-9; left -= frame) game.step(Math.min(frame, left));
}

const log: string[] = [];
const note = (what: string) => () => {
  log.push(what);
};

beforeEach(() => {
  game.loadScene('test');
  // Emptied in place, because the callbacks from `note` push to this same array.
  log.length = 0;
});

test.each([
  ['even frames', 0.05],
  ['long frames', 0.1],
  ['frames that miss every end', 0.07],
])('steps follow each other without losing time: %s', (_, frame) => {
  const node = new Node();
  tween(node)
    .to(0.33, { position: { x: 33 } })
    .by(0.22, { x: -3, scale: 1 })
    .call(note('there'))
    .parallel(
      t => t.to(0.1, { opacity: 0 }),
      t => t.delay(0.35).set({ angle: 90 }),
    )
    .by(1, { y: 100 })
    .start();
  run(0.3, frame);
  expect(node.x).toBeCloseTo(30);
  // At 0.6 s the first two steps are over (0.33 + 0.22 = 0.55), and the parallel part has had 0.05
  // s.
  run(0.3, frame);
  expect([node.x, node.scaleY, log]).toEqual([30, 2, ['there']]);
  // The parallel part lasts as long as its longer branch, up to 0.9 s, so at 1.4 s the last step
  // is half done.
  run(0.8, frame);
  expect([node.opacity, node.angle]).toEqual([0, 90]);
  expect(node.y).toBeCloseTo(50);
  run(1, frame);
  expect([node.y, tweens.size]).toEqual([100, 0]);
});

test('rounds repeat as often as asked, from where each begins', () => {
  const bar = { progress: 0 };
  tween(bar)
    .sequence(t => t.by(0.1, { progress: 1 }).delay(0.1).repeat(3))
    .call(note('end'))
    .start();
  run(0.5);
  expect([bar.progress, log]).toEqual([3, []]);
  run(0.1);
  expect(log).toEqual(['end']);
  // A round without length runs once in each frame: four frames add four ticks to the one `end`.
  tween(bar).call(note('tick')).repeatForever().start();
  tween(bar).by(0.2, { progress: -1 }).repeatForever().start();
  run(0.4, 0.1);
  expect([bar.progress, log.length]).toEqual([1, 5]);
});

test('a tween started in a frame has its first time in the next, whoever starts it', () => {
  const counter = { value: 0 };
  const child = new Node();
  tween(child)
    .call(() => tween(counter).by(1, { value: 10 }).start())
    .start();
  game.step(0.1);
  expect(counter.value).toBe(0);
  // Only this frame counts for the inner tween: 0.1 of 10 is 1.
  game.step(0.1);
  expect(counter.value).toBeCloseTo(1);
});

test('tweens run while a node is inactive or detached, and end with it', () => {
  const parent = new Node();
  const node = new Node();
  parent.addChild(node);
  game.scene.addChild(parent);
  parent.active = false;
  tween(node).by(1, { x: 100 }).call(note('end')).start();
  run(0.5);
  parent.removeFromParent();
  run(0.25);
  expect(node.x).toBeCloseTo(75);
  // Only 0.25 s of the tween remain, so `end` would be logged if it outlived the node.
  parent.destroy();
  run(1);
  expect([tweens.size, log]).toEqual([0, []]);
});

test('stop ends and pause halts the tweens of one target, also from within', () => {
  const [a, b] = [new Node(), new Node()];
  for (const node of [a, b]) tween(node).by(1, { x: 100 }).start();
  run(0.5);
  pauseTweens(a);
  stopTweens(b);
  run(0.5);
  resumeTweens(a);
  run(0.25);
  expect([a.x, b.x].map(Math.round)).toEqual([75, 50]);
  tween(b)
    .call(() => stopTweens(b))
    .call(note('never'))
    .start();
  run(0.2);
  expect(log).toEqual([]);
});

test('a curve bends toward its control point', () => {
  const node = new Node();
  const at = (x: number, y: number) => ({ x, y, z: 0 });
  curveTween(node, 1, at(0, 0), at(50, 100), at(100, 0)).start();
  // Halfway the weights are 0.25, 0.5 and 0.25, so y is half of the control point's 100.
  run(0.5);
  expect([node.x, node.y].map(Math.round)).toEqual([50, 50]);
  run(0.5);
  expect([node.x, node.y]).toEqual([100, 0]);
});
