import type { RefreshRow } from '#battle/field/ff';
import type { CopyType } from '#state/public-def/copies';
import type { ItemPair } from '#state/public-def/items';

/** A row of `copyLevelRef`: a level of a copy. They stand in their order. */
export interface CopyLevelRow {
  copyId: CopyType;
  /**
   * Where teams and the night are fought, the number of the level. In all other copies what monsters show: how strong
   * they are is said by their camps.
   */
  level: number;
  /** Monster camps, wave by wave. */
  baseCamp: readonly number[];
  /** Monsters that join a wave later. */
  baseCamp2?: readonly RefreshRow[];
  award: readonly ItemPair[];
  award2?: readonly ItemPair[];
  /** What else may be won. */
  showReward?: readonly ItemPair[];
  SPReward?: readonly ItemPair[];
  /** Pools of special buffs, as rows of `copyBuffRef`. */
  buff?: readonly (readonly number[])[];
  /** Day of the server on which the level opens. What a level without one means, each copy decides. */
  unlockingConditions?: number;
  /** Stage of the main line that has to be passed. */
  unlockingConditions2?: number;
  /** Level that the role needs. */
  unlockingConditions3?: number;
  /** Whose fight score is so high need not fight there. */
  crushScore?: number;
  /** Chapter, and the level within it. */
  index?: readonly [chapter: number, stage: number];
}

/** A row of `copyRef`. The hub lists other modes by such rows as well; they have no levels. */
export interface CopyTableRow {
  id: number;
  name: string;
  /** Of its function, which opens the copy and leads there. */
  unlockingConditions?: number;
  /** Page of the hub, from 1, and the place there. */
  pos?: number;
  index?: number;
  /** Pictures: in the hub, and on the screen of the copy. */
  underlay?: string;
  pic?: string;
  /** Its ticket; 0 for none. */
  item?: number;
  /** Tickets a day, without privileges. */
  upperLimit?: number;
  /** Videos a day, each for a ticket. */
  advertisementCound?: number;
  /** Seconds for a fight, and for its last wave where that has a limit of its own. */
  Ttime?: number;
  TtimeLast?: number;
  /** Backdrop; the usual one without. */
  map?: string;
  helpId?: number;
  /** Price of the second reward card. */
  additionalConsumption?: ItemPair;
  /** Its levels, if they don't stand in `copyLevelRef`. */
  copyLevelRefs?: readonly CopyLevelRow[];
}

/** A copy with its levels. */
export interface CopyRow extends CopyTableRow {
  copyLevelRefs: readonly CopyLevelRow[];
}

/** A row of `copyChapterRewardRef`: what is given for clearing a level, beside its own rewards. */
export interface ChapterRewardRow {
  copyId: CopyType;
  /** From 1 in each copy. */
  index: number;
  level: number;
  /** 1: it is pointed out beforehand. */
  isShow?: number;
  /** The reward. */
  monsterAtk: readonly ItemPair[];
}

/** A row of `copyBuffRef`: a buff that can be had in a copy. */
export interface CopyBuffRow {
  id: number;
  /** The copy. */
  section: number;
  /** Key of the buff. */
  buff: number;
  /** From 1; 0 shows the buff's own picture. */
  quality: number;
  des?: string;
}

type Triple = readonly [x: number, y: number, z: number];

/** A row of `copyBossPlaceRef`, for bosses whose model is unusually large or small. */
export interface BossPlace {
  pos: Triple;
  scale: Triple;
}

/** What is there from a day of the server on, until the next such day. */
interface FromDay {
  openDay: number;
}

/** A row of `abyssBoxRef`: a box for the damage of a day. */
export interface DamageBoxRow extends FromDay {
  damage: number;
  reward: readonly ItemPair[];
}

/** A row of `abyssRankRef`: what places in the ranking of a day bring. */
export interface DamageRankRow extends FromDay {
  section: readonly [first: number, last: number];
  reward: readonly ItemPair[];
}

/** `copyParamRef`. Each feature that brings a copy adds its own. */
export interface CopyParams {
  /** Gold prices of the sweeps of a day in the box copy, and its sweeps for videos. */
  potCopyCost: readonly number[];
  potCopyAd: number;
  /** Seconds of rest between reminders, applications and looks at the list of teams. */
  TeamCopyReadyCD: number;
  TeamCopyStartCD: number;
  TeamCopyJoinCD: number;
  TeamCopyRefreshCD: number;
  /** Seconds until a team that is ready begins by itself. */
  TeamCopyAutoStartTime: number;
  /** What helpers get, and how often a day. */
  TeamCopyHelpReward: readonly ItemPair[];
  TeamCopyHelpRewardMax: number;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    copyRef: CopyTableRow[];
    copyLevelRef: CopyLevelRow[];
    copyChapterRewardRef?: ChapterRewardRow[];
    copyParamRef: CopyParams;
    copyBuffRef?: CopyBuffRow[];
    /** The boss of the abyss, each time that it rises. */
    abyssBossRef?: readonly { monsterHp: number; monsterAtk: number }[];
    abyssBoxRef?: readonly DamageBoxRow[];
    abyssRankRef?: readonly DamageRankRow[];
    /** By monster. */
    copyBossPlaceRef?: Record<number, BossPlace>;
  }
}
