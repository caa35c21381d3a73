import { Component } from '#engine/component';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

/** Steps of the tutorial on the popup of a new drop. The tutorial derives its own from these classes. */
export abstract class NewDropGuide extends Component {
  /** Points at the wear button, for a part on which nothing is worn. */
  abstract init(): void;
  abstract setGuide3(): void;
}

export abstract class BetterDropGuide extends Component {
  /** Points at the wear button of a better piece. */
  abstract init(): void;
  /** The next tap ends the step. */
  abstract init1(): void;
  abstract nextGuide(): void;
}

/** The same on the settings of automatic opening. */
export abstract class AutoOpenGuide extends Component {
  abstract nextGuide(): void;
  abstract endGuide(): void;
}

interface Card {
  /** 1 while the card is active. */
  effect: number;
}

/** Titles of red points: `False` stands for none. */
type RedTitle = Record<string, unknown>;

interface Look {
  icon: string;
  quality: number;
}

/** What the equipment screen reads of features that may not be there. */
interface Holders {
  /** `everydayNum` tickets come each day. */
  arenaData: { everydayNum: number };
  activityRechargeData: {
    getCardInfo(cardId: number): Card | undefined;
    getEffectValue(effect: number): number;
    getCardVoById(configurationId: number): object | undefined;
  };
  shop: { checkShowBoxFund?(): void };
  skill: { getHighFightOnSkill(): number | undefined; getAllRecommendRed(): boolean };
  summonData: { checkSummonRed(pool: number): boolean; checkAllSummonRed(): boolean };
  haloData: { getCurHaloIcon(): string; getRed(): boolean };
  reliqueData: { getReliqueIcon(): string; getRed(): boolean };
  wingData: { getWornWing(): { res: string; quality: number } | undefined; getRed(): boolean };
  soulSpriteData: { getFightingIcon(): Look | undefined; getRed(): boolean };
  holyEquipData: { getHolyEquipMaxScore(): Look | undefined; getRed(): boolean };
  godEquip: { getCurrent(): Look | undefined; getRed(): boolean };
  collectionData: { getHightestCollection(): Look | undefined; getRed(): boolean };
}

interface Tables {
  sysPet: { isRedTitle(): RedTitle; findById(id: number): Look | undefined };
  sysSkill: { isRedTitle(): RedTitle; getSkillCfg(id: number): Look | undefined };
  sysActRechargeGift: { powerCardConfDic: Record<number, object> };
}

export const holders = () => playerData as typeof playerData & Partial<Holders>;

export const tables = () => sysData as typeof sysData & Partial<Tables>;
