import { expect, test } from 'vitest';
import { memorySource, setBundleSource } from '#engine/bundle-source';
import { resources } from '#engine/bundles';
import { instantiate } from '#engine/prefab';
import { componentName, registerComponents } from '#engine/registry';
import { ModelObject } from '#state/model-object';
import { arrived } from '#tests/ui-scene';
import { loadComponents } from '../markup/components';
import { buildBundles } from '../vite/bundles';

test.each([
  ['model/pet/fox', ['ModelView'], []],
  ['model/hero/jian', ['ModelView', 'ModelObject', 'ModelIdleState'], []],
  ['hero/fashi_2', ['MagicObject', 'CapsuleCollider'], ['ModelView', 'FrameEvent', 'ModelObject']],
  ['monster/goblin', ['EnemyObject', 'CapsuleCollider'], ['ModelView', 'FrameEvent']],
  ['monster/goblin_king', ['BossObject', 'CapsuleCollider'], ['ModelView', 'FrameEvent']],
  ['monster/crate', ['StaticObject', 'CapsuleCollider'], ['ModelView', 'FrameEvent']],
  ['pet/fox', ['PetObject'], ['ModelView', 'PetFrameEvent']],
])(
  '%s comes with what it lives by',
  async (path, own, figure) => {
    await loadComponents();
    registerComponents({ ModelObject });
    setBundleSource(memorySource((await buildBundles()).texts));
    const root = instantiate(await arrived(resources.load('prefab', path)));
    expect(root.components.map(componentName)).toEqual(own);
    expect(root.children.flatMap(child => child.components.map(componentName))).toEqual(figure);
  },
  60_000,
);
