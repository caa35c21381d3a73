/*
 * Turns the gun hero's casts and clip marks into shots, grenades and extra casts. A cast runs
 * through the base class first; then buffs on the hero may add a skill, which goes through
 * #castMore, buff99 and exSkill to a phantom. onSend and onSend1 meet in #shoot, throwGrenade and
 * throwGrenade1 in #throw. onSend and throwGrenade take skill and resource from the hero's current
 * cast, while the variants ending in 1 are handed both.
 */
import type { Clips } from '#engine/motion/clips';
import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import { BuffType } from '../buffs/buff-type';
import { ThrowState } from '../effects/throw-state';
import type { FSkillRes } from '../field/f-skill-res';
import type { CObject } from './c-object';
import {
  bind,
  burstOrHit,
  fly,
  onPlayEventMy,
  place,
  resourceOf,
  turn,
  usualHit,
} from './casts/cast-effects';
import type { FSkillData, SkillRow } from './casts/f-skill-data';
import { castPhantom, loadResource } from './casts/phantom';
import { stealLife } from './casts/role-casts';
import { addSkillClips } from './casts/skill-clips';
import { facing } from './moves';
import { RoleObject } from './role-object';
import { UnitKind } from './unit-kinds';

/** The muzzle, from the feet. */
const MUZZLE_X = 0.8;
const MUZZLE_Y = 1.55;

/** Its shots never burst. */
const SOLID_SHOT_SKILL = 31_101;

/** Speeds across the field of the first, second and third grenade of a throw. */
const SPREAD = [0, 7, -7];

/** A buff that casts further skills: its chance, the skills, cooldown and limit. */
type ExtraCast = { isOk(): boolean; ids(index: number): readonly number[]; values: readonly unknown[] } & {
  __skillBuff: { key: number };
};

/** A hero with a gun. */
export class MusketeerObject extends RoleObject {
  override onLoad(): void {
    this.height = 200;
    super.onLoad();
    this.otype = UnitKind.gun;
    this.repel_force = 3;
  }

  override useSkill(target: CObject | null, skill: FSkillData): void {
    super.useSkill(target, skill);
    if (skill.isNormalAtk) {
      // A normal attack steals life and asks only the wwsf0 buff. It returns here, so buff99 and
      // wwsf belong to the other skills.
      stealLife(this);
      this.buff93();
      return;
    }
    // A faulty buff99 row ends the method, and wwsf is then not asked. A missing buff or a failed
    // chance counts as fine and goes on.
    if (!this.#castMore(this.getBuffByType(BuffType.buff99), '额外召唤 配置错误:')) return;
    const bound = this.getBuffByType(BuffType.wwsf, skill);
    // Compared by identity: the buff adds a cast only for the very skill object it is bound to.
    if (bound?.skillData === skill) this.#castMore(bound, '额外召唤 配置错误:');
  }

  buff93(): void {
    this.#castMore(this.getBuffByType(BuffType.wwsf0), '额外释放 配置错误:');
  }

  /** False when the buff's row is faulty. */
  #castMore(buff: ExtraCast | null, fault: string): boolean {
    if (!buff) return true;
    // The skills are read with ids(1), so a row with fewer than two values is reported before its
    // chance is tried.
    if (buff.values.length < 2) {
      CCError(fault, buff.__skillBuff.key);
      return false;
    }
    if (buff.isOk()) this.buff99(buff.ids(1));
    return true;
  }

  /** One of the skills is cast by a phantom. */
  buff99(ids: readonly number[]): void {
    // Without a fight or with an empty list nothing is drawn from the fight's random numbers.
    if (!this.ff || ids.length === 0) return;
    const id = ids[this.ff.random.seedRandom(0, ids.length - 1)]!;
    const row = sysData.sysSkill?.findById(id);
    if (row) this.exSkill(row);
    else CCError('buff99额外释放 配置错误:', ids, id);
  }

  exSkill(row: SkillRow): void {
    void castPhantom(this, row);
  }

  loadSkill(skill: FSkillData): Promise<FSkillRes | null> {
    return loadResource(skill);
  }

  /** The callback hears of each prefab whether it came. */
  __loadSkillActionNode(row: SkillRow, animation: Clips, callback: (came: boolean) => void): void {
    void addSkillClips(this, row, animation, false, callback);
  }

  // Shots

  override onSend(distance: number, seconds = 0.3): void {
    const resource = resourceOf(this);
    const skill = this.currentSkill;
    // Only this way can a shot be solid; onSend1 passes false whatever the skill's id is.
    if (resource && skill)
      this.#shoot(distance, seconds, skill, resource, skill.__skill.Id === SOLID_SHOT_SKILL);
  }

  onSend1(distance: number, seconds = 0.3, skill: FSkillData, resource: FSkillRes): void {
    // Set before the shot flies, because showHit finds the hit effect through skill.cobject.
    skill.cobject = this;
    this.#shoot(distance, seconds, skill, resource, false);
  }

  #shoot(distance: number, seconds: number, skill: FSkillData, resource: FSkillRes, isSolid: boolean): void {
    const shot = resource.getEffect();
    if (!shot) return;
    const { x, z } = this.node;
    turn(this, shot);
    bind(this, shot, isSolid ? usualHit(this) : burstOrHit(this, shot, resource), skill);
    // With the hero at x = 2 and facing 1 the shot starts at 2.8, with facing -1 at 1.2. Its
    // height is MUZZLE_Y alone; the hero's own y is not added, unlike for grenades.
    place(this, shot, { x: x + MUZZLE_X * facing(this), y: MUZZLE_Y, z });
    fly(this, shot, distance, seconds);
  }

  onPlayEventMy1(skill: FSkillData, resource: FSkillRes): void {
    skill.cobject = this;
    onPlayEventMy(this, skill, resource);
  }

  // Grenades

  throwGrenade(count: number): void {
    const resource = resourceOf(this);
    const skill = this.currentSkill;
    if (!resource || !skill) return;
    const enemy = this.findEnemy();
    // Signed distance to the enemy, or 3 ahead of the hero when there is none.
    const way = enemy ? enemy.node.x - this.node.x : 3 * facing(this);
    // A count of 1 throws only the straight grenade, 2 adds the one at 7, and 3 or more gives all
    // three.
    for (const speedZ of SPREAD.slice(0, count)) {
      this.#throw(skill, resource, speedZ, throwTime => {
        const speed = way / throwTime;
        // Keeps the direction and holds the speed between 1 and 5: a way of -12 in 1 second gives
        // -5, and 0.5 gives 1. A way of 0 counts as positive, so it gives 1 too.
        return Math.sign(speed || 1) * Math.min(Math.max(Math.abs(speed), 1), 5);
      });
    }
  }

  throwGrenade1(_count: number, skill: FSkillData, resource: FSkillRes): void {
    this.#throw(skill, resource, 0, () => facing(this) * this.#throwSpeed());
  }

  /** Between 5 and 6. */
  #throwSpeed(): number {
    // A draw of 250 gives 5.25; without a fight it is 5.
    return 5 + (this.ff?.scatter.seedRandom(0, 999) ?? 0) / 1000;
  }

  #throw(
    skill: FSkillData,
    resource: FSkillRes,
    speedZ: number,
    speedX: (throwTime: number) => number,
  ): void {
    const grenade = resource.getGrenadeEffect();
    if (!grenade) return;
    const { x, y, z } = this.node;
    place(this, grenade, { x: x + 0.5 * facing(this), y: y + 1.2, z });
    const flight = grenade.addComponent(ThrowState);
    // The upward speed goes in first; the throw time is read after it and handed to speedX, which
    // throwGrenade divides its distance by.
    flight.setSpeedY(this.#throwSpeed());
    flight.setSpeedX(speedX(flight.getThrowTime()));
    flight.setSpeedZ(speedZ);
    // The skill is the one held since the throw, even if the hero is casting another by now.
    // Nothing explodes once the hero's node is ending.
    flight.onLand = () => {
      const bomb = resource.getBombEffects();
      if (bomb && !this.node.ending) this.explode(bomb, skill, grenade, 1);
    };
  }
}
