import type { CObject } from '../c-object';
import { WHOLE } from '../damage/fight-attr';

/** What fights read of a row of `skillRef`. Ratios are in units of 100,000 = 100 %, times seconds. */
export interface SkillRow {
  Id: number;
  name: string;
  /** See `SkillType`. */
  type: number;
  icon?: string;
  equipQualityId?: number;
  /** Reach along x, in units of the field. */
  attackScope: number;
  /** Share of the damage that each hit of the skill does. */
  harmRatio?: number[];
  /** Damage by the target's health or attack with the first hit: the kind, the share, and its bounds. */
  effect2?: number[];
  /** The clip of the caster. */
  skillAction: string;
  /** Prefabs that lend the clip to a model without it, joined by "|". */
  action?: string;
  /** How long a summoned creature or a standing effect lives. */
  skillTime?: number;
  skillCd: number;
  /** The effect of a level: its kind and value, what it grows by, and the star that the skill begins with. */
  effect?: readonly number[];
  lvEffect?: number;
  star?: number;
  monsterId?: number;
  /** The effect set. */
  specialEffects: string;
  /** Buffs laid with the cast, with the first hit, and at the end of the cast. */
  buffId1?: number[];
  buffId2?: number[];
  buffId4?: number[];
}

/** A level of a skill; `effect` is the kind and the value, a ratio. */
export interface SkillLevelRecord {
  effect?: readonly number[];
}

export interface SkillStarRow {
  /** Of the skill. */
  Id: number;
  star: number;
  effectstar?: number;
  skillCd?: number;
  /** Buffs that belong to the skill as long as its owner fights: buff id and values. */
  buffEffect?: (number | number[])[][];
}

export const SkillType = {
  active: 1,
  career: 2,
  weapon: 5,
  /** Follows a weapon attack at once. */
  followUp: 6,
  /** Of monsters. */
  special: 10,
} as const;

export const SkillStatus = { ready: 1, cooling: 2 } as const;

/** A skill in the hands of a unit. */
export class FSkillData {
  cobject: CObject | null = null;
  /** Marked by the player to be cast next, where units do not cast on their own. */
  auto = false;
  /** Seconds until it is ready. */
  time = 0;
  /** The whole of the cooldown that is running out. */
  _xtime = 0;
  /** Factor on the damage of the cast under way. */
  extRatio = 1;
  /** Factor on the damage, and seconds off the cooldown; both come from buffs. */
  skillRatio = 1;
  skillTimeJS = 0;
  /** Factor on how often a weapon strikes. */
  speed = 1;
  /** Hit effects shown for the cast under way. */
  hitEffectCount = 0;
  /** The place in the skill bar that shows it. */
  skillItem: object | null = null;

  constructor(
    readonly __skill: SkillRow,
    readonly level: SkillLevelRecord = {},
    readonly star: SkillStarRow | null = null,
  ) {}

  get status(): number {
    return this.time > 0 ? SkillStatus.cooling : SkillStatus.ready;
  }

  /** Under these names skill bars read how far it has cooled. */
  get _status(): number {
    return this.status;
  }

  get xtime(): number {
    return this.time;
  }

  get isNormalAtk(): boolean {
    return this.__skill.type === SkillType.weapon;
  }

  /** Also the attack that may follow the normal one. */
  get isWeapon(): boolean {
    return this.isNormalAtk || this.__skill.type === SkillType.followUp;
  }

  getEffectValue(): number {
    return this.level.effect?.[1] ?? WHOLE;
  }

  getBuffId1(): readonly number[] {
    return this.__skill.buffId1 ?? [];
  }

  getBuffId2(): readonly number[] {
    return this.__skill.buffId2 ?? [];
  }

  getBuffId4(): readonly number[] {
    return this.__skill.buffId4 ?? [];
  }

  /** A cast begins. */
  useSkill(): void {
    this.auto = false;
    this.hitEffectCount = 0;
    this.setSkillDjs();
  }

  /** The cooldown runs from its start, also for those who join a fight and shall not strike at once. */
  setSkillDjs(): void {
    this._xtime = Math.max(0, (this.star?.skillCd ?? this.__skill.skillCd) - this.skillTimeJS) / this.speed;
    this.time = this._xtime;
  }

  /** In place of the same skill, which may still be cooling. */
  goOnFrom(before: FSkillData | undefined): void {
    if (!before) return;
    const { time, _xtime, skillRatio, skillTimeJS } = before;
    this.time = time;
    this._xtime = _xtime;
    this.skillRatio = skillRatio;
    this.skillTimeJS = skillTimeJS;
  }

  /** `dt` is fight seconds. */
  update(dt: number): void {
    if (this.time > 0) this.time = Math.max(0, this.time - dt);
  }
}
