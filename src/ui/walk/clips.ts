import { ModelView } from '#engine/motion/model';
import type { Node } from '#engine/node';

/** Clips of heroes. */
export const AnimationState = { Run: 'run', Await: 'await' } as const;
export type AnimationState = (typeof AnimationState)[keyof typeof AnimationState];

/** Goes over to the clip, if the model that the node holds doesn't play it yet. */
export function playClip(holder: Node, state: AnimationState): void {
  const clips = holder.getComponentInChildren(ModelView)?.clips;
  // Pets have no clip of their own for waiting.
  const clip = clips?.get(state) ? state : 'idle';
  if (clips && clips.current?.name !== clip) clips.crossFade(clip);
}
