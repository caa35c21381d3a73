/*
 * Checks that the component types named in the early prefabs are registered once src/client is
 * imported, layout words aside. Expecting Main among them keeps an empty list, such as after a
 * changed path, from passing.
 */
import { expect, test } from 'vitest';
import { componentNames } from '#engine/registry';
import { buildBundles } from '../../tools/vite/bundles';
import '../../src/client';

test('the start screen and its tips need no code that comes later', async () => {
  const { texts } = await buildBundles();
  const known = componentNames();
  const early = Object.keys(texts).filter(file => /^main\/prefabs\/(mainScene|start\/|sys\/)/.test(file));
  const used = early.flatMap(file => [...texts[file]!.matchAll(/"type":"(\w+)"/g)].map(([, type]) => type!));
  const layouts = ['row', 'column', 'grid'];
  expect(used).toContain('Main');
  expect(used.filter(type => !known.includes(type) && !layouts.includes(type))).toEqual([]);
});
