import { Component } from '#engine/component';
import { BuffType } from '../buffs/buff-type';
import { TOLERANCE } from '../effects/reached';
import type { CObject } from './c-object';
import { type FSkillData, SkillStatus, SkillType } from './casts/f-skill-data';
import { StatusType } from './unit-kinds';

/** 0: nothing to cast; 1: walk until the skill reaches; 2: cast it now. */
export interface Decision {
  status: 0 | 1 | 2;
  skillData?: FSkillData;
}

export const NOTHING: Decision = { status: 0 };

export const isReady = (skill: FSkillData): boolean => skill.status === SkillStatus.ready;

/** Decides a few times a second what its unit does next. Distances count along x alone. */
export class CAI extends Component {
  static readonly onlyInFights = true;

  cobject: CObject | null = null;
  /** The skill that the unit walks up for. */
  currentSkill: FSkillData | null = null;
  atkCount = 0;
  /** Seconds since the last decision. */
  aiTime = 0;

  /** Seconds between two decisions. */
  protected get pause(): number {
    return 0.2;
  }

  override update(dt: number): void {
    const unit = this.cobject;
    if (!unit?.ff || unit.ff.pause || unit.hp <= 0) return;
    this.aiTime += dt;
    if (this.aiTime <= this.pause + TOLERANCE) return;
    this.aiTime = 0;
    const isFree = unit.currentState === StatusType.idle || unit.currentState === StatusType.run;
    if (isFree) this.idle(dt);
    else this.wait(dt);
  }

  /** The unit is casting, held or in the air. */
  protected wait(_dt: number): void {}

  idle(_dt: number): void {
    const unit = this.cobject!;
    const enemy = unit.findEnemy();
    const { status, skillData } = enemy ? this.findRightSkill(enemy) : NOTHING;
    if (!enemy || !skillData || status === 0) unit.idle();
    else if (status === 1) this.moveTo(enemy, skillData.__skill.attackScope);
    else {
      unit.useSkill(enemy, skillData);
      this.currentSkill = null;
    }
  }

  findRightSkill(enemy: CObject): Decision {
    if (!this.skills()) return NOTHING;
    const farWeapon = (skill: FSkillData) => {
      this.currentSkill = skill;
    };
    return (
      this.goOn(enemy) ??
      this.chooseActive(enemy, skill => this.isActive(skill)) ??
      this.chooseWeapon(enemy, farWeapon)
    );
  }

  inAtkRange(enemy: CObject): boolean {
    const { node, atkRadiusX, atkRadiusZ } = this.cobject!;
    return Math.abs(node.x - enemy.node.x) <= atkRadiusX && Math.abs(node.z - enemy.node.z) <= atkRadiusZ;
  }

  moveTo(enemy: CObject, reach: number): void {
    this.cobject!.moveTo(enemy.node.position, reach);
  }

  /** Whether active skills are cast as soon as they are ready. */
  autoSkill(): boolean {
    return true;
  }

  /** Nothing when the unit has none yet; from now on it has an empty list. */
  protected skills(): FSkillData[] | null {
    const unit = this.cobject!;
    if (unit.skills) return unit.skills;
    unit.skills = [];
    return null;
  }

  /** With the skill that the unit has been walking up for, even if it could not be chosen now. */
  protected goOn(enemy: CObject, scale = 1): Decision | null {
    const pending = this.currentSkill;
    return pending && isReady(pending) ? this.approach(pending, enemy, scale) : null;
  }

  /** The first that fits. Out of reach it becomes the one to walk up for. */
  protected chooseActive(enemy: CObject, fits: (skill: FSkillData) => boolean): Decision | null {
    const unit = this.cobject!;
    const chosen = unit.getBuffByType(BuffType.cm_debuff) ? undefined : unit.skills?.find(fits);
    if (!chosen) return null;
    const decision = this.approach(chosen, enemy);
    if (decision.status === 1) this.currentSkill = chosen;
    return decision;
  }

  protected isActive(skill: FSkillData): boolean {
    return skill.__skill.type <= SkillType.career && (this.autoSkill() ? isReady(skill) : skill.auto);
  }

  /** The first weapon attack that reaches, else the last one; `far` is told of those that don't. */
  protected chooseWeapon(
    enemy: CObject,
    far: (skill: FSkillData) => void = () => {},
    fits: (skill: FSkillData) => boolean = () => true,
  ): Decision {
    const unit = this.cobject!;
    let candidate = NOTHING;
    if (unit.getBuffByType(BuffType.noweapon)) return candidate;
    for (const skill of unit.skills ?? []) {
      if (skill.__skill.type !== SkillType.weapon || !fits(skill)) continue;
      candidate = this.approach(skill, enemy);
      if (candidate.status === 2) return candidate;
      far(skill);
    }
    return candidate;
  }

  protected approach(skill: FSkillData, enemy: CObject, scale = 1): Decision {
    const distance = Math.abs(this.cobject!.node.x - enemy.node.x);
    return { status: distance <= skill.__skill.attackScope * scale ? 2 : 1, skillData: skill };
  }
}
