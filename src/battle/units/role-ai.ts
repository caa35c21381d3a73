import { overallEventTarget } from '#state/overall-event-target';
import { reached } from '../effects/reached';
import { CAI, type Decision } from './c-ai';
import type { CObject } from './c-object';
import type { FSkillData } from './casts/f-skill-data';
import { StatusType } from './unit-kinds';

/** Both are sums of the frames on which the AI decides, so about six times as long on the clock. */
const LONGEST_CAST = 5;
const LONGEST_PEACE = 15;

/** Of players' heroes. */
export class RoleAI extends CAI {
  /** Time without any enemy. */
  autoWalkTime = 0;
  /** Idle mode of the main line: a cast waits until it is allowed. */
  isAFK = false;
  canUseSkill = false;
  readySkillCallBack: ((skill: FSkillData | null) => void) | null = null;
  useSkillCallBack: (() => void) | null = null;

  protected override get pause(): number {
    return 0.1;
  }

  /** A cast that never ends must not hold the hero for ever. */
  protected override wait(dt: number): void {
    this.atkCount += dt;
    if (reached(this.atkCount, LONGEST_CAST)) this.cobject!.currentState = StatusType.idle;
  }

  override idle(dt: number): void {
    const unit = this.cobject!;
    const enemy = unit.findEnemy();
    if (!enemy) {
      this.#wander(dt);
      return;
    }
    this.autoWalkTime = 0;
    const decision = this.findRightSkill(enemy);
    this.readySkillCallBack?.(this.currentSkill);
    const { status, skillData } = decision;
    if (status === 2) this.#cast(enemy, decision);
    else if (skillData && !(status === 0 && this.inAtkRange(enemy))) {
      this.moveTo(enemy, skillData.__skill.attackScope);
    } else unit.idle();
  }

  useRoleSkill(enemy: CObject, decision: Decision): void {
    this.atkCount = 0;
    this.cobject!.useSkill(enemy, decision.skillData!);
    this.currentSkill = null;
  }

  override autoSkill(): boolean {
    return this.cobject!.ff?.autoSkill ?? true;
  }

  override findRightSkill(enemy: CObject): Decision {
    const decision = super.findRightSkill(enemy);
    // Also what is cast at once counts as pending until then.
    if (decision.skillData) this.currentSkill = decision.skillData;
    return decision;
  }

  protected override skills(): FSkillData[] | null {
    const skills = super.skills();
    if (!skills) overallEventTarget.emit('UpdateSkill');
    return skills;
  }

  #wander(dt: number): void {
    const unit = this.cobject!;
    this.autoWalkTime += dt;
    if (this.autoWalkTime <= LONGEST_PEACE) {
      unit.idle();
      return;
    }
    this.autoWalkTime = 0;
    unit.ff!.pause = true;
    overallEventTarget.emit('ReConnect');
  }

  #cast(enemy: CObject, decision: Decision): void {
    if (!this.isAFK) {
      this.useRoleSkill(enemy, decision);
      return;
    }
    if (!this.canUseSkill) {
      this.cobject!.idle();
      return;
    }
    this.useSkillCallBack?.();
    this.canUseSkill = false;
    this.useRoleSkill(enemy, decision);
  }
}
