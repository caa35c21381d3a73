import { clipsOf } from '#engine/motion/node-animation';
import { ParticleView } from '#engine/motion/particles';
import type { Node } from '#engine/node';
import { scheduler } from '#engine/scheduler';
import { setLayer, setParticleSpeed } from '#state/utils';

/** Runs the clips and particles of an effect at a speed; particles can be left out. */
export function setEffectSpeed(effect: Node, speed: number, withoutParticles = false): void {
  for (const clip of clipsOf(effect)?.list ?? []) clip.speed = speed;
  setParticleSpeed(effect, speed);
  if (!withoutParticles) return;
  for (const particles of effect.getComponentsInChildren(ParticleView)) particles.enabled = false;
}

/** Puts a node into the field below another, with all else that belongs to the same picture. */
export function placeUnder(parent: Node, node: Node): void {
  setLayer(node, parent);
  parent.addChild(node);
}

/** Prefabs of effects have a scale of their own, which brings them into the field. */
export function resize(effect: Node, factor: number): void {
  const { x, y, z } = effect.scale;
  effect.setScale(x * factor, y * factor, z * factor);
}

/** Effects are drawn for casters that face right. */
export function mirror(effect: Node): void {
  const { x, y, z } = effect.scale;
  effect.setScale(-x, y, z);
}

/** Ends the node after real seconds; does no harm when it has ended before. */
export function destroyAfter(node: Node, seconds: number): void {
  scheduler.add(node, () => node.destroy(), seconds);
}
