/*
 * Opens sample prefabs in the built scene and checks what the pieces of the kit show once their
 * states are set. The scene is built once for all tests, and each sample is added to it. Most
 * checks read the nodes straight after a setter, while the deal of cards also needs game time to
 * pass.
 */
import { beforeAll, expect, test } from 'vitest';
import { bundleOf } from '#engine/bundles';
import { game } from '#engine/game';
import type { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import { sysData } from '#state/sys-data';
import { arrived, builtScene, seconds } from '#tests/ui-scene';
import { Branch } from './branch';
import { CardDeal } from './card-deal';
import { Leaf } from './leaf';
import { Medallion } from './medallion';
import { Niche } from './niche';
import { PrizeCard } from './prize-card';
import { Stone } from './stone';
import { Track, type TrackStep, TrackStepItem } from './track';

// Building may take up to 60 seconds. The result is dropped, since vitest would call a function
// returned here as a cleanup.
beforeAll(async () => void (await builtScene()), 60_000);

/** An example for the kit, in the scene. */
async function open(name: string): Promise<Node> {
  const node = instantiate(await arrived(bundleOf('samples').load('prefab', name)));
  game.scene.addChild(node);
  game.step(0);
  return node;
}

test('dealt cards turn over one after the other, and all at once for players in a hurry', async () => {
  const table = await open('reveal');
  const deal = table.getComponentInChildren(CardDeal)!;
  const closed = () => table.getComponentsInChildren(PrizeCard).filter(card => card.closed).length;
  let isOver = false;
  const turned = deal.turn().then(() => {
    isOver = true;
  });
  expect(closed()).toBe(9);
  // A card starts every 0.16 seconds and shows its front 0.12 later, so by 0.7 four have started
  // and about three are open; the bounds leave room for the length of frames.
  seconds(0.7);
  expect(closed()).toBeGreaterThan(4);
  expect(closed()).toBeLessThan(8);
  deal.finish();
  await turned;
  // A card that is already turning has left the deal's list, so finish leaves it to its own tween,
  // which takes 0.24 seconds in all.
  seconds(0.5);
  expect([closed(), isOver, table.getComponentInChildren(PrizeCard)!.node.scaleX]).toEqual([0, true, 1]);
});

test('pieces of the kit look as their states say, as written and while the game runs', async () => {
  const room = await open('room');
  const [, host, guest] = room.getComponentsInChildren(Stone);
  const lights = () => [host, guest].map(stone => stone!.light.active);
  expect(lights()).toEqual([true, false]);
  guest!.state = 'ready';
  expect([lights(), guest!.base.frame?.name]).toEqual([[true, true], 'scene/stone_ready']);

  const tree = await open('tree');
  const seats = tree.getComponentsInChildren(Medallion);
  const plates = () => seats.map(({ plate }) => plate.frame?.name.replace('kit/disc_', '')).join(' ');
  expect(plates()).toBe('6 5 6 2 4 3 0 0');
  expect(seats.map(({ rim }) => rim!.frame?.name).indexOf('scene/rim_on')).toBe(4);
  const last = seats.at(-1)!;
  // While the seat is locked its new quality is kept but not shown; unlocking brings it out.
  last.quality = 3;
  expect(plates()).toBe('6 5 6 2 4 3 0 0');
  last.locked = false;
  expect([plates(), last.lock.active]).toEqual(['6 5 6 2 4 3 0 3', false]);
  const dark = tree.getComponentsInChildren(Branch).find(({ lit }) => !lit)!;
  const glowing = () => dark.node.children.filter(({ active }) => active).length;
  expect(glowing()).toBe(2);
  dark.lit = true;
  // The edge and the wood are always active; light adds two more layers and the spark.
  expect(glowing()).toBe(5);

  const niche = (await open('shelf')).getComponentsInChildren(Niche)[2]!;
  expect([niche.bar.node.active, niche.stars.node.active]).toEqual([true, false]);
  niche.owned = true;
  expect([niche.bar.node.active, niche.stars.node.active]).toEqual([false, true]);

  const days = (await open('calendar')).getComponentsInChildren(Leaf);
  expect(days.map(({ stamp }) => stamp.active)).toEqual([true, true, true, true, false, false, false]);
});

test('a track shows how far the player is, and lets him claim what he has reached', async () => {
  const track = (await open('wheel')).getComponentInChildren(Track)!;
  Object.assign(sysData, { sysItem: { getItemCfg: () => undefined } });
  const claimed: number[] = [];
  const steps = [10, 30, 50, 80].map((at, i): TrackStep => ({ at, reward: [1001, 1], isClaimed: i < 1 }));
  const shares = (places: Track['places']) =>
    [0, 5, 10, 65, 80, 999].map(value => {
      track.places = places;
      track.show(value, steps, () => {});
      return track.bar.progress;
    });
  // Four steps stand at 1/8, 3/8, 5/8 and 7/8 of the bar. 65 is halfway from 50 to 80, so it gives
  // 0.75; with the steps at the ends of their quarters it gives 0.875.
  expect(shares('middle')).toEqual([0, 0.0625, 0.125, 0.75, 1, 1]);
  expect(shares('end')).toEqual([0, 0.125, 0.25, 0.875, 1, 1]);
  // Here the first step stands at 0 and the last at 1, so 65 is two and a half of three gaps
  // along.
  expect(shares('ends')).toEqual([0, 0, 0, 2.5 / 3, 1, 1]);
  track.show(5, [], () => {});
  expect(track.bar.progress).toBe(0);
  track.show(40, steps, ({ at }) => claimed.push(at));
  for (const { item } of track.node.getComponentsInChildren(TrackStepItem)) {
    item.isTouch = false;
    item.onClickTips();
  }
  // At 40 the steps at 10 and 30 are reached, and the one at 10 is already claimed.
  expect(claimed).toEqual([30]);
});
