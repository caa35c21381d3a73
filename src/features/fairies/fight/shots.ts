/*
 * Five kinds of shots that vary the life TFBullet gives them: update() calls fly() to move and
 * then look() to find who is touched, and look() calls onEnter() for newcomers. The plain bullet
 * and the laser deal their damage in onEnter(), the saw at intervals in update(), the bomb and the
 * cannon ball in one blow through hitAll(). Nodes come back from pools, so initBullet() has to set
 * again whatever a flight has changed.
 */
import { Node } from '#engine/node';
import { refs } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import { TFFightTermMgr, TFTermEffectId } from '../state/tf-fight-term-mgr';
import { type HitExtra, TFBuffType } from './buffs';
import { currentFight } from './current-fight';
import { TFBulletType } from './skills';
import { type Launch, TFBullet } from './tf-bullet';
import type { TFSpriteBase } from './tf-sprite-base';

const DEGREES = 180 / Math.PI;

const term = (effect: TFTermEffectId, { info }: TFBullet, asFraction = false): number =>
  TFFightTermMgr.instance.getTermEffect(effect, info.type, asFraction);

/** Strikes the first one that it meets. */
export class TFPlainBullet extends TFBullet {
  override bulletType = TFBulletType.Bullet;
  override radius = 12;

  override initBullet(launch: Launch): void {
    super.initBullet(launch);
    // At 900 a second for 0.9 seconds, a bullet that meets nobody ends after about 810 units.
    this.setSpeed(900);
    this.timeout = 0.9;
  }

  protected override onEnter(id: number): void {
    // Several monsters can come within reach in the same look(); the flag lets only the first of
    // them be struck.
    if (this.isHit) return;
    this.isHit = true;
    this.hit(id);
    this.recycle();
  }
}

/** A ray that strikes each one in line once. */
export class TFLaser extends TFBullet {
  override bulletType = TFBulletType.Laser;
  override radius = 16;
  length = 620;

  override initBullet(launch: Launch): void {
    super.initBullet(launch);
    // The ray stays where it was put; the inherited fly() still counts its time and ends it.
    this.setSpeed(0);
    this.timeout = 0.4;
    // Has to follow the base call, which sets flyingTime to 0: a reused ray would otherwise start
    // as thin as it ended.
    this.#fade();
  }

  protected override fly(dt: number): void {
    super.fly(dt);
    this.#fade();
  }

  #fade(): void {
    // Half way, at 0.2 of 0.4 seconds, the ray has half its width; it never gets thinner than a
    // tenth.
    const left = 1 - this.flyingTime / this.timeout;
    this.node.setScale(1, Math.max(0.1, left));
  }

  protected override reaches(monster: TFSpriteBase): boolean {
    const { x, y } = monster.getHitPoint();
    // Turns the distance into the ray's own axes. With the ray at 90 degrees and a monster 5 to
    // the right and 300 up, along is 300 and aside is 5, which is within 16 + 26 for a body of 26.
    // A negative along lies behind the start.
    const angle = this.node.angle / DEGREES;
    const [dx, dy] = [x - this.node.x, y - this.node.y];
    const along = dx * Math.cos(angle) + dy * Math.sin(angle);
    const aside = Math.abs(dy * Math.cos(angle) - dx * Math.sin(angle));
    return along >= 0 && along <= this.length && aside <= this.radius + monster.body;
  }

  protected override onEnter(id: number): void {
    // No isHit here, as one ray may strike many. Who stays in the ray stays in inArea and does not
    // enter again.
    this.hit(id);
  }
}

/** Seconds of the fight between two cuts. */
const CUT = 0.1;

/** Rolls fast until it meets somebody, and then slowly over all that is there. */
export class TFSaw extends TFBullet {
  override bulletType = TFBulletType.Saw;
  override radius = 34;
  damageCD = 0;

  override initBullet(launch: Launch): void {
    super.initBullet(launch);
    // onEnter() cuts the speed to a tenth, so a reused saw needs its full speed back.
    this.setSpeed(1000);
    this.timeout = 1.6;
    this.damageCD = 0;
  }

  override update(dt: number): void {
    super.update(dt);
    // The base update may just have recycled the saw, so this is asked again before anybody is
    // cut.
    if (!this.isFlying) return;
    // Counts in seconds of the fight and runs on even while nobody is touched. There is one cut a
    // frame at most.
    this.damageCD -= dt * currentFight()!.getPlayTime();
    if (this.damageCD > 0) return;
    for (const id of [...this.inArea]) this.hit(id);
    // What a frame is late counts for the next cut: at triple speed it is half of the time.
    this.damageCD += CUT;
  }

  protected override onEnter(): void {
    if (this.isHit) return;
    // Only the first contact slows the saw, from 1000 to 100; a second one would bring it down to
    // 10. The damage comes from update(), not from here.
    this.isHit = true;
    this.setSpeed(this.speed / 10);
  }
}

/** Strikes once, a moment after it has been put down. */
export class TFBomb extends TFBullet {
  flashes = refs(Node);
  override bulletType = TFBulletType.Bomb;
  override radius = 62;
  triggerTime = 0.45;
  triggerCount = 0;

  override initBullet(launch: Launch): void {
    super.initBullet(launch);
    this.timeout = 0.8;
    this.triggerCount = 0;
    this.#show();
  }

  protected override fly(dt: number): void {
    super.fly(dt);
    this.triggerCount += dt;
    this.#show();
  }

  /** One after the other, a tenth of a second apart, around the moment of the strike. */
  #show(): void {
    for (const [i, node] of this.flashes.entries()) {
      // With a trigger at 0.45, the three flashes start at 0.25, 0.35 and 0.45 and last a quarter
      // of a second each, so the last is out at 0.7, before the timeout of 0.8.
      const age = this.triggerCount - this.triggerTime + 0.1 * (2 - i);
      node.active = age >= 0 && age < 0.25;
    }
  }

  protected override look(): void {
    if (this.isHit) return;
    // Brings inArea up to date before the strike. Until then monsters are only noted, as onEnter()
    // does nothing for a bomb.
    super.look();
    if (this.triggerCount < this.triggerTime) return;
    this.isHit = true;
    const isStunning = term(TFTermEffectId.dizziness, this) !== 0;
    this.hitAll(isStunning ? { debuff: { [TFBuffType.Dizziness]: { value: 1, duration: 2 } } } : undefined);
  }
}

/** Flies in an arc over all, and strikes where it comes down. */
export class TFCannonBall extends TFBullet {
  override bulletType = TFBulletType.CannonBall;
  override radius = 74;
  startPos: Vec2 = { x: 0, y: 0 };
  ctrlPos1: Vec2 = { x: 0, y: 0 };
  ctrlPos2: Vec2 = { x: 0, y: 0 };
  endPos: Vec2 = { x: 0, y: 0 };
  outPos: Vec2 = { x: 0, y: 0 };

  override initBullet(launch: Launch): void {
    super.initBullet(launch);
    this.timeout = 0.8;
  }

  /**
   * Needed for each launch, since initBullet() leaves the old track in place. Both points are kept
   * as they are, not copied, so the caller must not change them during the flight.
   */
  setTrack(start: Vec2, end: Vec2): void {
    const halfWay = (end.x - start.x) / 2;
    // The further the target, the flatter the arc. From (0, 0) to (200, 0) the height is 350 - 100
    // = 250 and the control point (100, 250); the ball itself peaks at three quarters of that,
    // 187.5.
    const height = 350 - Math.abs(halfWay) + (end.y - start.y) / 2;
    const control = { x: start.x + halfWay, y: start.y + height };
    this.startPos = start;
    this.endPos = end;
    this.ctrlPos1 = control;
    this.ctrlPos2 = control;
  }

  protected override fly(dt: number): void {
    this.flyingTime += dt;
    if (this.flyingTime >= this.timeout) {
      // hitAll() strikes those in inArea, so the set is renewed right before the blast. Recycling
      // comes last.
      this.look();
      this.#explode();
      this.onTimeOut();
      return;
    }
    const t = this.flyingTime / this.timeout;
    const on = (axis: 'x' | 'y') =>
      (1 - t) ** 3 * this.startPos[axis] +
      3 * (1 - t) ** 2 * t * this.ctrlPos1[axis] +
      3 * (1 - t) * t ** 2 * this.ctrlPos2[axis] +
      t ** 3 * this.endPos[axis];
    this.outPos = { x: on('x'), y: on('y') };
    const { node, outPos } = this;
    // The direction is taken from the old position to the new one, so it must be worked out before
    // the node moves.
    node.angle = Math.atan2(outPos.y - node.y, outPos.x - node.x) * DEGREES;
    node.setPosition(outPos.x, outPos.y);
  }

  #explode(): void {
    // Zero means that there is nothing to add, and the hit goes out without a debuff. Otherwise it
    // raises later damage for 3 seconds; this blast is reckoned before the debuff is set.
    const value = term(TFTermEffectId.hurt_add_percent, this, true);
    const extra: HitExtra = { debuff: { [TFBuffType.DamageAddPercent]: { value, duration: 3 } } };
    currentFight()?.marks.showEffect(this.endPos, 'blast');
    currentFight()?.marks.playSound('blast');
    this.hitAll(value === 0 ? undefined : extra);
  }
}
