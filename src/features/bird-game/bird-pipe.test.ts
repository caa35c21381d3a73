/*
 * Follows one pair of pipes through its whole life with made-up settings: placed, held still, met
 * by the bird, passed, placed again and moved off the stage. The flight state is put into
 * `sysData.sysBird`, which the pipe reads and whose counters it resets, so the expectations on
 * those counters check that link. The steps build on each other: the coin taken in the middle is
 * why the first pass leaves the counters alone.
 */
import { expect, test } from 'vitest';
import { sysData } from '#state/sys-data';
import { builtNode, builtScene } from '#tests/ui-scene';
import { BirdPipe, HIT, NOTHING } from './bird-pipe';
import { BirdItem } from './rows';

test('a pair of pipes comes from the right, is met by the bird, and leaves at the left', async () => {
  await builtScene();
  const pipe = (await builtNode('view/bird/pipe')).getComponent(BirdPipe)!;
  const sysBird = { pipeIsRunning: false, pipeMoveSpeed: 100, getPipeHight: () => [100, 50] };
  Object.assign(sysData, { sysBird: { ...sysBird, itemBeginInds: [3, 0, 0], itemAimInds: [4, 0, 0] } });
  const scene = { getHalfSceneHeight: () => 640 };
  pipe.initData(scene, BirdItem.coin);
  // Heights are 640 - 100 and 640 - 50, and the coin hangs in the middle of the gap from -50 to
  // 100, at 25.
  expect([pipe.node.x, pipe._topHeight, pipe._bottomHeight, pipe.node_coin.y]).toEqual([421, 540, 590, 25]);
  pipe.update(1);
  expect(pipe.node.x).toBe(421);

  // The coin is taken at the left edge, even by a bird that touches a pipe as well.
  expect(pipe.isCollision(80, 375, 25)).toBe(BirdItem.coin);
  expect(pipe.isCollision(80, 375, 25)).toBe(HIT);
  expect(pipe.isCollision(30, 421, 70)).toBe(HIT);
  // The gap ends at 100, so radius 30 just touches it from 70 and misses it from 69.
  expect(pipe.isCollision(30, 421, 69)).toBe(NOTHING);
  pipe.setPassState(true);
  expect(sysData.sysBird.itemBeginInds[0]).toBe(3);

  pipe.initData(scene, BirdItem.coin);
  pipe.setPassState(true);
  expect(sysData.sysBird.itemBeginInds[0]).toBe(0);
  sysData.sysBird.pipeIsRunning = true;
  // 890 units take it from 421 to -469.
  pipe.update(8.9);
  expect(pipe.node.active).toBe(false);
});
