/*
 * Looks for the light by name among the children of the node, loads its prefab if there is none
 * yet, and then plays the animation.
 */
import { resources } from '#engine/bundles';
import type { Node } from '#engine/node';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { beginLoad } from '#state/latest-load';
import { instanceOf } from '#state/prefab-manage';
import { QualityFrame } from './quality-frame';

/** A light behind precious pieces. Each node gets it once; then it changes, or hides without an animation. */
export async function showGlow(
  node: Node,
  name: string,
  animation: string | undefined,
  failure = '',
): Promise<void> {
  if (node.ending) return;
  // Taken before the branch that hides, so that a later call that only hides also outdates a load
  // still under way.
  const isWanted = beginLoad(node);
  let glow = node.child(name);
  if (!animation) {
    if (glow) glow.active = false;
    return;
  }
  if (!glow) {
    const prefab = await resources.load('prefab', DRD.spine.spineAni + name);
    if (prefab instanceof Error) {
      CCError(failure, prefab.message);
      return;
    }
    if (node.ending || !isWanted()) return;
    glow = instanceOf(prefab);
    // By this name the next call finds the light instead of loading another.
    glow.name = name;
    node.addChild(glow);
  }
  glow.active = true;
  glow.getComponent(QualityFrame)?.play(animation);
}
