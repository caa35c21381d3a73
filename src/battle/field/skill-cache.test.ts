/*
 * Checks which effect sets `FSkillCache` holds, shares and lets go of, using an in-memory bundle
 * with four prefabs. Loading depends on both promises and game frames, so the tests start it and
 * then drive both through `settle`.
 */
import { expect, it } from 'vitest';
import { setBundleSource } from '#engine/bundle-source';
import { game } from '#engine/game';
import { registerComponents } from '#engine/registry';
import { skillOf } from '../testing/bout';
import { FSkillCache } from './f-skill-cache';
import { FSkillRes } from './f-skill-res';

// The prefabs below name their component by this string, so it must be registered before any of
// them is built.
registerComponents({ FSkillRes });
const names = ['a', 'b', 'c', 'd'];
const prefabs = Object.fromEntries(names.map(name => [`effect/skill/${name}`, name]));
// The index lists `a` to `d`; any other file answers with a one-node prefab. A name outside the
// index, such as `none`, therefore fails to load.
setBundleSource({
  json: async file =>
    file.endsWith('index.json')
      ? { prefabs }
      : { name: file, root: { name: file, components: [{ type: 'FSkillRes' }] } },
  picture: async () => ({ width: 0, height: 0 }),
});

const skill = (specialEffects: string, type = 1) => skillOf({ specialEffects, type });

/**
 * Takes turns between pending callbacks and a game frame. Awaiting the load directly could hang,
 * since nothing else steps the game here.
 */
async function settle<T>(loading: Promise<T> | null = null): Promise<T | null> {
  for (let i = 0; i < 8; i++) {
    await new Promise(setImmediate);
    game.step(1 / 60);
  }
  return loading;
}

const held = (cache: FSkillCache) => [...cache.cacheMap!.keys()];

it('holds what the skills of a fight need, once each', async () => {
  const cache = new FSkillCache();
  await settle(cache.load([skill('a'), skill('a'), skill('b', 3)]));
  expect(held(cache)).toEqual(['a']);
  const before = cache.getSkillRes(skill('a'));
  // The second load shares `a` with the first: it must keep the same object, while a load that no
  // longer needs it makes it invalid.
  await settle(cache.load([skill('c'), skill('a')]));
  expect(held(cache)).toEqual(['c', 'a']);
  expect(cache.getSkillRes(skill('a'))).toBe(before);
  await settle(cache.load([skill('b', 3)]));
  expect([held(cache), before!.valid]).toEqual([[], false]);
});

it('loads other effects with their first use, and does not ask twice for what fails', async () => {
  const cache = new FSkillCache();
  expect([cache.getSkillRes(skill('b', 3)), cache.getSkillRes(skill('b', 3))]).toEqual([null, null]);
  cache.getSkillRes(skill('none'));
  await settle();
  expect(cache.getSkillRes(skill('b', 3))).toBeInstanceOf(FSkillRes);
  // The failed name stays in the map under a marker, which is what stops a second request.
  expect([cache.getSkillRes(skill('none')), cache.cacheMap!.get('none')]).toEqual([null, 'temp']);
});

it('keeps one set when two ways bring it', async () => {
  const cache = new FSkillCache();
  const adding = cache.addSkill([skill('d')]);
  // Asked for while `addSkill` is still under way, so both ways try to bring the same set. One
  // reference shows that only one was kept.
  cache.getSkillRes(skill('d'));
  await settle(adding);
  const { prefab } = cache.getSkillRes(skill('d'))!;
  expect(prefab!.refCount).toBe(1);
});

it('keeps nothing that comes after the fight', async () => {
  const cache = new FSkillCache();
  const loading = cache.loadSkill(skill('a'));
  // Destroyed before any frame has run, so the load finishes into a cache that is already gone.
  cache.destroy();
  expect([await settle(loading), cache.getSkillRes(skill('a')), cache.cacheMap]).toEqual([null, null, null]);
});
