/*
 * Passes the marks of a unit's animation clips on to that unit, and camera and sound marks to its
 * field or the audio manager. Marks are called by method name, so the names and arguments here
 * must match those in the clips. Without a unit a mark does nothing. The one mark with logic of
 * its own is the call of a creature, which a buff can repeat.
 */
import { Component } from '#engine/component';
import { audioManage } from '#state/audio-manage';
import { BuffType } from '../buffs/buff-type';
import type { CObject } from '../units/c-object';
import { isSuccess } from '../units/damage/rolls';

/** Operations that some units lack; their clips don't carry the marks. */
type Extras = Partial<{
  throwGrenade(count: number): void;
  onPlayEventArray(): void;
  onPlayEventIn(): void;
  onSendBall(): void;
  onProjectile(hitBack: number): void;
}>;

/** Hands the marks of a unit's clips on to the unit. Single copies of a model replace some of the methods. */
export class FrameEvent extends Component {
  cobject: CObject | null = null;

  /**
   * The cast only satisfies the type checker; callers still need `?.`, since the unit may lack the
   * operation.
   */
  get #extras(): Extras {
    return (this.cobject ?? {}) as Extras;
  }

  onHitEvent(hitBack = 0): void {
    this.cobject?.onHitEvent(hitBack);
  }

  onMoveEvent(distance: number, seconds?: number): void {
    this.cobject?.onMoveEvent(distance, seconds);
  }

  onMoveToTarget(): void {
    this.cobject?.onMoveToTarget();
  }

  onEffect(): void {
    this.cobject?.onEffect();
  }

  throwGrenade(count: number): void {
    this.#extras.throwGrenade?.(count);
  }

  callMonster(): void {
    const unit = this.cobject;
    if (!unit) return;
    unit.callMonster();
    const again = unit.getBuffByType(BuffType.ewzh);
    // The buff's first value is the chance of a second call, rolled with the random source of the
    // fight.
    if (!again || !isSuccess(unit.ff?.random, again.value(0))) return;
    // Kept now, because the unit may be on another skill half a second later.
    const skill = unit.currentSkill;
    // Goes straight to the unit and not through this method, so a repeat can't roll for a further
    // one.
    this.scheduleOnce(() => this.cobject?.callMonster(skill), 0.5);
  }

  callBomb(): void {
    this.cobject?.callBomb();
  }

  nextAction(clip: string | number): void {
    this.cobject?.nextAction(clip);
  }

  onPlayEvent(mode = 0): void {
    this.cobject?.onPlayEvent(mode);
  }

  onPlayEventMy(): void {
    this.cobject?.onPlayEventMy();
  }

  onPlayEventArray(): void {
    this.#extras.onPlayEventArray?.();
  }

  onPlayEventIn(): void {
    this.#extras.onPlayEventIn?.();
  }

  onPlayEvent1113(): void {
    this.cobject?.onPlayEvent1113();
  }

  onSend(distance: number, seconds?: number): void {
    this.cobject?.onSend(distance, seconds);
  }

  onSendBall(): void {
    this.#extras.onSendBall?.();
  }

  onProjectile(hitBack: number): void {
    this.#extras.onProjectile?.(hitBack);
  }

  onVibrateUD(strength: number): void {
    this.cobject?.ff?.cameraVibrateUD(strength);
  }

  onVibrateLR(strength: number): void {
    this.cobject?.ff?.cameraVibrateLR(strength);
  }

  onVibrateSpan(strength = 1): void {
    this.cobject?.ff?.cameraVibrateSpan(strength);
  }

  /** A fight that goes on unseen is silent. */
  onSound(name: string): void {
    const unit = this.cobject;
    if (unit?.valid && unit.ff?.isHot && unit.ff.isWatched) void audioManage.playOneShot(`sound/${name}`);
  }

  /**
   * Present so that clips carrying these marks find a method to call.
   */
  onHitStart(): void {}
  onHitEnd(): void {}

  onHitPause(seconds: number): void {
    this.cobject?.onHitPause(seconds);
  }

  onMapBlack(seconds: number): void {
    this.cobject?.onMapBlack(seconds);
  }

  onMoveCamera(distance: number, seconds: number): void {
    const field = this.cobject?.ff;
    // Only the field's main unit may move the camera; the same mark on others is ignored.
    if (field?.main === this.cobject) field?.moveCamera(distance, seconds);
  }
}
