/*
 * Checks by counts and by identity which items the two pools hand out, keep and end.
 */
import { expect, test } from 'vitest';
import { game } from './game';
import { Node } from './node';
import { BatchPool, NodePool } from './pools';

test('a batch pool makes ten at a time, gives out what was freed first, and shrinks', () => {
  let made = 0;
  const ended: number[] = [];
  const pool = new BatchPool<number>(
    () => made++,
    10,
    item => ended.push(item),
  );
  const items = Array.from({ length: 10 }, () => pool.alloc());
  expect(made).toBe(10);
  pool.giveBack(items[3]!);
  // The second return of the same item is ignored, or `free` would be 1 after the next `alloc`.
  pool.giveBack(items[3]!);
  expect([pool.alloc(), pool.free, made]).toEqual([items[3], 0, 10]);
  pool.alloc();
  expect(made).toBe(20);
  // Nine of the second ten are free; half, rounded up, is five.
  pool.tryShrink();
  expect([pool.free, ended.length]).toEqual([4, 5]);
  pool.destroy();
  expect([pool.free, ended.length]).toEqual([0, 9]);
});

test('a node pool gives back the node that came last, never one that has ended', () => {
  const pool = new NodePool();
  expect(pool.get()).toBe(null);
  const [a, b] = [new Node('a'), new Node('b')];
  game.scene.addChild(a);
  pool.put(a);
  pool.put(b);
  expect(a.parent).toBe(null);
  b.destroy();
  // A destroyed node stays valid until its frame ends; after that `get` skips `b` and goes on to
  // `a`.
  game.step(0.1);
  expect([pool.get(), pool.get()]).toEqual([a, null]);
});
