/*
 * Builds the bundles as the game gets them, serves them from memory and loads from there. One test
 * compares the components of whole prefabs, the other the pictures that a skeleton shows under
 * different skins.
 */
import { expect, test } from 'vitest';
import { memorySource, setBundleSource } from '#engine/bundle-source';
import { resources } from '#engine/bundles';
import { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import { componentName, registerComponents } from '#engine/registry';
import { ModelObject } from '#state/model-object';
import { loadSoulSprite } from '#state/utils/models';
import { arrived } from '#tests/ui-scene';
import { loadComponents } from '../markup/components';
import { buildBundles } from '../vite/bundles';

// Each row gives a path, the components of the root and those of its direct children. A model to
// look at carries its figure on the root; a unit has it in a child.
test.each([
  ['model/pet/fox', ['ModelView'], []],
  ['model/hero/jian', ['ModelView', 'ModelObject', 'ModelIdleState'], []],
  ['hero/fashi_2', ['MagicObject', 'CapsuleCollider'], ['ModelView', 'FrameEvent', 'ModelObject']],
  ['monster/goblin', ['EnemyObject', 'CapsuleCollider'], ['ModelView', 'FrameEvent']],
  ['monster/goblin_king', ['BossObject', 'CapsuleCollider'], ['ModelView', 'FrameEvent']],
  ['monster/kraken', ['TaofaBossObject', 'CapsuleCollider'], ['ModelView', 'FrameEvent']],
  ['monster/crate', ['StaticObject', 'CapsuleCollider'], ['ModelView', 'FrameEvent']],
  ['pet/fox', ['PetObject'], ['ModelView', 'PetFrameEvent']],
])('%s comes with what it lives by', async (path, own, figure) => {
  // Component types have to be registered, and the bundle source set, before a prefab is
  // instantiated.
  await loadComponents();
  registerComponents({ ModelObject });
  setBundleSource(memorySource((await buildBundles()).texts));
  const root = instantiate(await arrived(resources.load('prefab', path)));
  // Compares whole lists, so an additional component or another order fails too.
  expect(root.components.map(componentName)).toEqual(own);
  expect(root.children.flatMap(child => child.components.map(componentName))).toEqual(figure);
});

test('a soul sprite loads, and looks as its skin says', async () => {
  setBundleSource(memorySource((await buildBundles()).texts));
  const spine = (await arrived(loadSoulSprite(new Node(), 'spirit_fire')))!;
  const looks = ['', 'skin_3', 'skin_6'].map(skin => {
    spine.skin = skin;
    return spine.parts.map(({ frame }) => frame?.name).join();
  });
  // A set drops equal entries: two skins with the same frames would leave 2.
  expect(new Set(looks).size).toBe(3);
});
