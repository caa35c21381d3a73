/*
 * Gives each view path a function for its node: most do nothing, while the particle test starts
 * its clip and effect.
 */
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import { ParticleTest } from '#features/makers-tools/scenes/particle-test';

const plain = () => {};

export default {
  'view/gmMainView': plain,
  'view/gmMailview': plain,
  'view/gmview1': plain,
  'view/gm/add_item': plain,
  'view/GMRecharge': plain,
  'view/test/particle_test': (node: Node) => node.getComponent(ParticleTest)!.onclickT(),
} satisfies Samples;
