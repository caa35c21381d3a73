import type { PlayerInfo } from '#messages/records/player-info';
import type { PlayerData } from '#state/player-data';
import { type SysData, sysData } from '#state/sys-data';
import type { ColorStyle } from '#ui/widgets/quality-texts';
import type { BuffData } from './buffs/buff-data';
import type { SkillBuffRow } from './buffs/skill-buff-row';
import type { SysMonster } from './field/sys-monster';
import type { SkillLevelRow, SkillRow, SkillStarRow } from './units/f-skill-data';

/** What fights read of the table accessors; all but one come from features. */
interface Tables {
  sysMonster: SysMonster;
  sysSkill: {
    findById(id: number): SkillRow | undefined;
    findByIdSkilllV(id: number, level: number, star?: number): SkillLevelRow | undefined;
    findSkillStarById(id: number, star: number): SkillStarRow | undefined;
    findBuffById(id: number): SkillBuffRow | undefined;
    /** Whether a place for skills is open, from 1. */
    unlockSkillPos?(place: number): { type: boolean };
  };
  sysHero: {
    findByIdList(roleId: number): { attack: number[]; careerSkill: number } | undefined;
    /** The divisor of damage between players, by the highest fight score. */
    getPVPrectify(score: number): number;
    /** The second row: the factor on shields and healing between players. */
    PVPrectify2: { value: number }[];
  };
  sysEquip: {
    /** Times are those of an attack of careers 1, 2 and 3; at `attackSpeed` clips run as they are. */
    attrConfigRef: { swordTime: number; lawTime: number; gunTime: number; attackSpeed: number };
    /** By quality: the colour of names on dark grounds. */
    quality_color?: readonly { dark: string }[];
  };
  sysPet: {
    findById(id: number): PetRow | undefined;
    getNowAnyAttr(
      companions: readonly object[],
      buffs: readonly object[],
    ): { injury: number; atkSpeed: number };
    /** Seconds between two speech bubbles, from and below. */
    textInterval: readonly number[];
    textRef?: readonly { text: string }[];
  };
  sysSoulSprite: {
    getSoulSpriteCfg(id: number): { magicList: number[]; quality: number } | undefined;
    getSoulSpriteQualityCfg(quality: number): { magicListUnlock: number[] } | undefined;
  };
}

export interface PetRow {
  id: number;
  /** Name of the model. */
  modle: string;
  type: number;
}

/** Gives the hero buffs for a fight. */
interface Giver {
  getBuff?(): BuffData[];
}

/** What fights read of the player's state as features keep it. */
interface Holders {
  role: { _roleData: PlayerInfo };
  equip: { getDropColor(quality: number): ColorStyle };
  /** Delays between casts, in seconds. */
  skill: { skillselet?: readonly number[] };
  talant: Giver;
  pet: Giver;
  reliqueData: Giver;
  soulSpriteData: Giver & { fightList?: { slot: number; soulId: number; level: number }[] };
  wingData: Giver;
  activityRechargeData: {
    /** Of a privilege card; an `effect` of 1 is in force. */
    getCardInfo?(cardId: number): { effect: number } | undefined;
    getEffectValue?(effectId: number): number | undefined;
  };
}

export const holdersOf = (player: PlayerData) => player as Partial<Holders>;

/** Absent are those whose feature is not plugged in. */
export const tablesOf = (data: SysData = sysData): Partial<Tables> => data;
