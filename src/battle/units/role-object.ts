import { vec3 } from '#engine/vec3';
import { CCWarn } from '#startup/cc-log';
import { ModelObject } from '#state/model-object';
import { BuffType } from '../buffs/buff-type';
import { CObject } from './c-object';
import { type FSkillData, type SkillRow, SkillType } from './casts/f-skill-data';
import * as casts from './casts/role-casts';
import { addSkillClips } from './casts/skill-clips';
import { AttrUtil } from './damage/attr-util';
import { WHOLE } from './damage/fight-attr';
import { toward } from './moves';
import { RoleAI } from './role-ai';
import * as effects from './role-effects';
import { AnimationName, StatusType } from './unit-kinds';

/** Skills up to this one have clips that are drawn for twice the speed. */
const LAST_SLOW_SKILL = 302;

/** A player's hero; by itself one with a sword. */
export class RoleObject extends CObject {
  override makeAI(): RoleAI {
    return this.node.addComponent(RoleAI);
  }

  /** Each coordinate by itself, so that the nearer one is reached first. */
  override walk(seconds: number): void {
    const { node, targetPosition: goal } = this;
    const step = this.pace * seconds;
    node.setPosition(toward(node.x, goal.x, step), 0, toward(node.z, goal.z, step));
  }

  // Casts

  override useSkill(target: CObject | null, skill: FSkillData): void {
    casts.useSkill(this, target, skill);
  }

  /** The clip of a cast has ended. */
  useSkill2(): void {
    casts.endCast(this);
  }

  /** Follows a weapon attack as soon as it is ready. */
  findSkillType6(): FSkillData | null {
    return this.skills?.find(({ __skill, time }) => __skill.type === SkillType.followUp && time <= 0) ?? null;
  }

  hitTargets(skill: FSkillData, targets: readonly CObject[], segmentIndex: number, hitBack: number): void {
    casts.hitTargets(this, skill, targets, segmentIndex, hitBack);
  }

  override hitEffect(skill: FSkillData | null, hitBack: number): void {
    effects.showHit(this, skill, hitBack);
  }

  // Clips

  /** The speed of a hero is that of his clips. */
  override flushSkillSpeed(): void {}

  override playAnimation(name: string, force = false): boolean {
    if (this._canAnimation) return false;
    this.onColliderEvent = null;
    const isOver = this.currState === AnimationName.Die || this.currState === AnimationName.FlyDown;
    if (!force && (this.currState === name || isOver)) return false;
    this.currState = name;
    const { clips } = this.skeletalAnimation;
    const clip = clips.get(name);
    if (this.ff) {
      if (!clip) {
        CCWarn('没有对应的动作', name);
        return false;
      }
      clip.speed = this.#speedOf(clip.data.loop ?? false);
    }
    // A cast that is cut off never reaches its end.
    this.node.off('onAnimationFinished');
    clips.crossFade(name);
    return true;
  }

  #speedOf(isLoop: boolean): number {
    const { timeScale } = this.ff!;
    if (this.currentSkill?.isNormalAtk) {
      if (isLoop) return timeScale;
      const faster = this.getBuffByType(34)?.atkSpd ?? 1;
      const drawn = this.currentSkill.__skill.Id <= LAST_SLOW_SKILL ? 2 : 1;
      return AttrUtil.getAtkSpeed(this.attr) * timeScale * drawn * faster;
    }
    const slowed = this.getBuffByType(BuffType.dreamscape_debuff);
    return slowed ? (timeScale * (WHOLE - slowed.value(1))) / WHOLE : timeScale;
  }

  override setSkills(skills: FSkillData[]): void {
    super.setSkills(skills);
    for (const { __skill } of skills) {
      if (__skill.action && !this.hasAnimation(__skill.skillAction)) this.loadSkillActionNode(__skill);
    }
  }

  hasAnimation(name: string): boolean {
    return this.skeletalAnimation.clips.get(name) !== null;
  }

  loadSkillActionNode(row: SkillRow): void {
    const { clips } = this.skeletalAnimation;
    this.scheduleOnce(() => void addSkillClips(this, row, clips, true));
  }

  // Marks of the clips

  override onSend(distance: number, _seconds?: number): void {
    effects.onSend(this, distance);
  }

  onPlayEventIn(): void {
    effects.onPlayEventIn(this);
  }

  onPlayEventArray(): void {
    effects.onPlayEventArray(this);
  }

  addArrayNode(skill: FSkillData): void {
    effects.addArrayNode(this, skill);
  }

  onProjectile(hitBack: number): void {
    effects.onProjectile(this, hitBack);
  }

  // Looks

  updateWeapon(weapon: string): void {
    this.#dress?.setWeapon(weapon);
  }

  updateHalo(mount: string): void {
    this.#dress?.setZF(mount);
  }

  updateGodEquip(god: string): void {
    this.#dress?.setGod(god);
  }

  updateWing(wing: string): void {
    this.#dress?.setWing(wing);
  }

  get #dress(): ModelObject | null {
    return this.skeletalAnimation.getComponent(ModelObject);
  }

  /** Back to life with full health, on the ground where it lies. */
  reborn(): void {
    this.node.active = true;
    this.hp = this.attr.fin_hp;
    this.currentState = StatusType.idle;
    this.linearVelocity = vec3();
    this.reset();
  }
}
