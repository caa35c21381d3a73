/*
 * Makes a prop that takes hits but has no AI, does not move and has a repel force of 0. Being
 * lifted is answered like a hit: the hit clip plays, then the idle one.
 */
import { instantiate, type Prefab } from '#engine/prefab';
import { destroyAfter, placeUnder } from '../effects/placing';
import { EnemyObject } from './enemy-object';
import { AnimationName, StatusType } from './unit-kinds';

/** A jar or a crate: it stands where it is and shakes when it is hit. */
export class StaticObject extends EnemyObject {
  gunziEffect: Prefab | null = null;
  override repel_force = 0;

  override makeAI(): null {
    return null;
  }

  override hover(): void {
    this.playHit();
  }

  override playHit(): void {
    this.currentState = StatusType.hit;
    this.__playAnimation(AnimationName.Hit);
    if (this.gunziEffect && this.ff?.isWatched) {
      const effect = instantiate(this.gunziEffect);
      effect.setPosition(0, 0.6);
      placeUnder(this.node, effect);
      destroyAfter(effect, 1.5);
    }
    // Drops the listener of an earlier hit, so that quick hits in a row don't pile up returns to
    // idle.
    this.node.off('onAnimationFinished');
    this.node.once('onAnimationFinished', () => this.__playAnimation(AnimationName.Idle));
  }

  override moveTo(): void {}
}
