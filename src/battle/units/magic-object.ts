/*
 * Sends out the effects of a staff hero's casts: a straight bolt, an effect placed at the hero,
 * and a ball that jumps between enemies. Each takes its effect from the current resource and does
 * nothing without one. Hits are bound before the effect is placed or moved. The ball's first touch
 * hands it from its straight flight to `turnBall`, which calls itself after each hop.
 */
import { stopTweens, tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { MultipleColliderEvent } from '../effects/collider-event';
import { destroyAfter } from '../effects/placing';
import { bind, burstOrHit, fly, place, resourceOf, turn } from './casts/cast-effects';
import { MusketeerObject } from './musketeer-object';
import { UnitKind } from './unit-kinds';

const HAND_HEIGHT = 1.2;

/** How often a ball goes on to another enemy. */
const HOPS = 4;

/** A hero with a staff. */
export class MagicObject extends MusketeerObject {
  override onLoad(): void {
    super.onLoad();
    this.height = 170;
    this.otype = UnitKind.magic;
  }

  /** Bolts are slow: they take a second, however far. */
  override onSend(distance: number, _seconds?: number): void {
    const resource = resourceOf(this);
    const bolt = resource?.getEffect();
    if (!bolt) return;
    turn(this, bolt);
    bind(this, bolt, burstOrHit(this, bolt, resource!));
    place(this, bolt, { ...this.node.position, y: HAND_HEIGHT });
    fly(this, bolt, distance, 1);
  }

  override onPlayEventIn(): void {
    const resource = resourceOf(this);
    const effect = resource?.getEffect();
    if (!effect) return;
    // Where `bind` does not take the effect, its own collider reports the hits; a bomb, if there
    // is one, then replaces the direct hit.
    if (!bind(this, effect)) {
      effect
        .getComponent(MultipleColliderEvent)
        ?.init(this.currentSkill!, (skill, target, segment, { hitBack }) => {
          const bomb = resource!.getBombEffects();
          if (bomb) this.explode(bomb, skill, target.node, hitBack);
          else this.hitBySkill(skill, target, segment, hitBack);
        });
    }
    place(this, effect, { x: 0, y: 0, z: 0 }, this.node);
    destroyAfter(effect, 5);
  }

  /** A ball that springs from the first enemy to others. */
  onSendBall(): void {
    const ball = resourceOf(this)?.getEffect();
    if (!ball) return;
    // Later touches still hurt, but only the first may start the hops; otherwise each would begin
    // another chain at 0.
    let hasTouched = false;
    bind(this, ball, (skill, target, segment, { hitBack }) => {
      this.hitBySkill(skill, target, segment, hitBack);
      if (hasTouched) return;
      hasTouched = true;
      this.turnBall(ball, 0);
    });
    place(this, ball, { ...this.node.position, y: HAND_HEIGHT });
    fly(this, ball, 7, 2);
  }

  turnBall(ball: Node, bounce: number): void {
    // Ends the straight flight, which would otherwise go on moving the ball during the hop.
    stopTweens(ball);
    const enemies = this.ff?.getEnemy(this) ?? [];
    // Bounces 0 to 3 each make a hop; the call with 4 destroys the ball.
    if (bounce === HOPS || enemies.length === 0) {
      ball.destroy();
      return;
    }
    // Both ends of the draw are included, hence the -1. The same enemy can be drawn twice running,
    // and the ball heads for where it stood at the draw.
    const { x, y, z } = enemies[this.ff!.random.seedRandom(0, enemies.length - 1)]!.node.worldPosition;
    tween(ball)
      .to(0.3, { worldPosition: { x, y: y + 0.7, z } })
      .call(() => this.turnBall(ball, bounce + 1))
      .start();
  }
}
