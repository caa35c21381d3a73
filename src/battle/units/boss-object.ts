/*
 * Takes damage from bosses and plays out their death. `dedHp` checks and scales a blow, then
 * `lose` lowers the health, reports the loss and, at zero, calls `fall`, which leads to `die`. The
 * end of the death clip triggers `dieEvent`, which removes the boss and returns it to the cache.
 * The second class replaces steps of this path with callbacks.
 */
import type { ModelView } from '#engine/motion/model';
import { BuffType } from '../buffs/buff-type';
import { IconType } from '../effects/tip-kinds';
import { enemyCache } from '../field/enemy-cache';
import type { CObject } from './c-object';
import { grown, isDamage, LONG_BOSS_FIGHT, tellDamage } from './damage/health';
import { EnemyObject } from './enemy-object';
import { dropBuffs } from './held-buffs';
import { AnimationName, StatusType, UnitKind } from './unit-kinds';

/**
 * Set as the clip's speed itself, not multiplied with the one it had.
 */
const SLOW = 0.2;

/** No shield and no buff lessens what a boss takes; its death slows the picture down. */
export class BossObject extends EnemyObject {
  /** Speeds that clips had before they were slowed. */
  readonly #speeds = new Map<string, number>();

  override onLoad(): void {
    super.onLoad();
    this.otype = UnitKind.boss;
  }

  override dedHp(
    damage: number,
    icon: IconType = IconType.none,
    hitBack = 0,
    attacker: CObject | null = null,
  ): number {
    const { ff } = this;
    if (!ff || ff.pause || !isDamage(damage)) return 0;
    return this.lose(grown(damage, ff.getRunTime(), LONG_BOSS_FIGHT), icon, hitBack, attacker);
  }

  /** Takes the damage as it comes. */
  protected lose(damage: number, icon: IconType, hitBack: number, attacker: CObject | null): number {
    if (this.hp <= 0) return 0;
    // Zero or less still costs 1, and no blow takes more than is left: 250.7 against 100 takes
    // 100, against 1000 it takes 250 after rounding down.
    let left = Math.min(damage <= 0 ? 1 : damage, this.hp);
    this.predictionHp();
    left = Math.floor(left);
    this.hp -= left;
    this.hasLost(left);
    // With `lifePerc` set, the health stops at 1, so the death branch below is not reached.
    if (this.lifePerc > 0 && this.hp <= 1) this.hp = 1;
    tellDamage(attacker, left);
    this.floatNum(left, icon);
    if (this.hp <= 0) {
      if (this.getBuffByType(BuffType.buff502)) this.hp = this.attr.fin_hp;
      else {
        this.hp = 0;
        this.fall(hitBack);
      }
    }
    this.flushHp();
    return left;
  }

  /**
   * Runs once the health is lowered, but before death is decided.
   */
  protected hasLost(_damage: number): void {}

  protected fall(hitBack: number): void {
    // Read before `die`, since `__destroy` sets the field to null.
    const { statsView } = this;
    this.die(hitBack);
    if (statsView?.valid && statsView.dieX) statsView.dieX.active = true;
  }

  override die(_hitBack: number): void {
    const { ff, skeletalAnimation: figure } = this;
    if (this.currentState === StatusType.dead) return;
    dropBuffs(this);
    // A clip that stays paused would never finish, and the removal waits for its end.
    figure.clips.resume();
    this.currentState = StatusType.dead;
    // Clears listeners left from earlier clips; it must come before `once`, or it would take the
    // new one away too.
    this.node.off('onAnimationFinished');
    this.node.once('onAnimationFinished', () => this.dieEvent());
    this.playAnimation(AnimationName.Die, true);
    this.setTimeScale(figure, AnimationName.Die, SLOW);
    // All of them: for each member of a team another one is the main unit. Among the boss's helpers they fight on.
    const isLast = ff?.B.every(unit => unit === this);
    for (const hero of isLast ? ff!.A : []) {
      // Heroes share one remembered speed for each clip name, so they are first brought to the
      // field's speed.
      hero.setTimeScaleOne();
      this.setTimeScale(hero.skeletalAnimation, hero.currState, SLOW);
    }
    this.playExEffect('fx_boss_die_id', this.node.position);
    this.scheduleOnce(() => this.setTimeScale(figure, AnimationName.Die, 1), 1);
    ff?.cobjectDie(this);
  }

  override dieEvent(): void {
    this.scheduleOnce(() => {
      // Called before `__destroy`, while the boss still has its field and views.
      this.disappearEvent?.();
      this.__destroy();
      enemyCache.freeItem(this);
    }, 0.8);
  }

  /** 1 is the speed that the clip had when it was first changed. */
  setTimeScale(figure: ModelView, name: string, speed = SLOW): void {
    const clip = figure.clips.get(name);
    if (!clip) return;
    const key = `${figure === this.skeletalAnimation} ${name}`;
    // Only the first speed is kept, so slowing twice does no harm: a clip at 1.5 goes to 0.2, and
    // 1 brings back 1.5.
    if (!this.#speeds.has(key)) this.#speeds.set(key, clip.speed);
    clip.speed = speed === 1 ? this.#speeds.get(key)! : speed;
  }

  override hover(): void {}
  override playHit(): void {}
}

/** A boss whose health and death belong to the mode. */
export class TaofaBossObject extends BossObject {
  dieCb: ((boss: TaofaBossObject) => void) | null = null;
  hpCb: ((damage: number) => void) | null = null;

  override dedHp(
    damage: number,
    icon: IconType = IconType.none,
    hitBack = 0,
    attacker: CObject | null = null,
  ): number {
    if (!this.ff || this.ff.pause || !isDamage(damage)) return 0;
    // Unlike the parent, passes the damage on without letting it grow with the fight's length.
    return this.lose(damage, icon, hitBack, attacker);
  }

  protected override hasLost(damage: number): void {
    this.hpCb?.(damage);
  }

  protected override fall(hitBack: number): void {
    // With a callback set, `die` is not run: no clip, no removal. Health stays at 0 unless the
    // callback changes it, and `lose` then ignores further blows.
    if (this.dieCb) this.dieCb(this);
    else super.fall(hitBack);
  }
}
