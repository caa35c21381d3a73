import { Component } from '#engine/component';
import { type PlayerData, playerData } from '#state/player-data';
import { type SysData, sysData } from '#state/sys-data';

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

type Check = () => boolean;

/** A picture and the quality of its ground. */
interface Look {
  icon: string;
  quality: number;
}

/** What the equipment screen reads of features that may not be there. */
interface Holders {
  /** So many tickets come each day. */
  arenaData: { everydayNum: number };
  activityRechargeData: {
    getCardInfo(cardId: number): Card | undefined;
    getEffectValue(effect: number): number;
  };
  shop: { checkShowBoxFund?(): void };
  summonData: { checkSummonRed(pool: number): boolean; checkAllSummonRed: Check };
  codex: { isRedTitle(): { False?: boolean } };
  haloData: {
    sHaloData: { use_m_id?: number };
    getCurHaloIcon(): string;
    getUpLvRedPoint: Check;
    getRefineRedPoint: Check;
    getAllAdvRedPoint: Check;
    getAllEnhanceRedPoint: Check;
  };
  reliqueData: {
    getReliqueIcon(): { bg?: string; icon?: string };
    getCurGroupAllCanEquipRed: Check;
    getAdsRed: Check;
    getLuckyDrawRed(draw: number): boolean;
    getAllActiveReliqueCanUpRed: Check;
    getAllStarCanUpRed: Check;
    getOtherReliqueScoreRed: Check;
    getCurGroupAllHighRed: Check;
    getCurGroupAllNewRed: Check;
  };
  wingData: {
    useNormalId: number;
    getEquipedWing(look: number): { res: string; quality: number } | undefined;
    getAllSchemeEquipedRed: Check;
    getAllSchemeEquipedUpgradeRed: Check;
    getAllAdvRedPoint: Check;
    getAllSchemeHighQualityRed: Check;
    getFirstActiveSkinRedPoint: Check;
  };
  soulSpriteData: {
    getSoulSpriteInfo(): Promise<boolean>;
    getFightSoulSprite(): { soulId: number } | undefined;
    getAllCollectRedPoint: Check;
    getAllCallRedPoint: Check;
    getAllFightonRed: Check;
    getAllFightSlotRed: Check;
  };
  holyEquipData: {
    getHolyEquipMaxScore(): { equip_id: number } | undefined;
    getAllHolyEquipRedPoint: Check;
    getAllHolyStrengthRedPoint: Check;
  };
  godEquip: {
    getGodEquipIcon(): { res: string; quality: number };
    getUpgradeRedPoint: Check;
    getAllGodEquipRed: Check;
    hasSoulRedPoint(): { all: boolean; rpUpgradeAll: boolean };
  };
  collectionData: { getHightestCollection(): { id: number } | undefined; checkCollectionRed: Check };
}

interface Tables {
  sysHalo: { getHaloAppearanceById(id: number): { quality: number } | undefined };
  sysSoulSprite: { getSoulSpriteCfg(id: number): Look | undefined };
  sysCollection: { collectionMap: ReadonlyMap<number, Look> };
  sysActRechargeGift: { powerCardConfDic: Readonly<Record<number, object>> };
}

export const holders = (): PlayerData & Partial<Holders> => playerData;

export const tables = (): SysData & Partial<Tables> => sysData;
