import type { Equip } from '#messages/records/equipment';
import type { ItemChange } from '#messages/records/item-change';
import type { PlayerInfo } from '#messages/records/player-info';
import type { GameApi } from '#startup/game-api';
import type { PlayerData } from './player-data';
import type { SysData } from './sys-data';

/** The type that a feature declares for a member; `never` as long as none does. */
export type Declared<Of, Name> = Name extends keyof Of ? Of[Name] : never;

/** A kind of `TaskConditionType` and its values. */
export type Condition = readonly number[];

/** Worn looks by `SkinType`. */
export type Skins = Readonly<Record<number, number>>;

interface Role {
  _roleData: PlayerInfo;
  areaName: string;
  openDtMill: number;
  skinTool: number[];
  zhuanzhiList: { iCareer: number; iTime: number }[];
  resetStauts: number;
  needFinishNum: number;
  getTaskConditions(kind: number): number;
  getMainTask(): { taskid: number } | undefined;
  needFinishNumTask(from: number, to: number): number;
  getIsUnlock(type: number, look: number): boolean;
  unlockSkin(type: number, look: number): void;
}

interface Pet {
  getIScheme(): { id: number; iPos: number }[];
  getPetLv(id: number): number;
  getNowAnyAttr(id: number): number;
  getNewAttrByCwsxBuff(
    id: number,
    injury: number,
    attackSpeed: number,
    flag: boolean,
  ): { outAttackSpeed: number };
}

interface RotateTowerInfo {
  /** Start of the season, in server seconds. */
  begin: number;
}

/** What this folder reads of holders that features bring. */
interface Holders {
  cycle: object;
  role: Role;
  equip: { getBuyType(part: number): Equip | undefined };
  skill: {
    skilldata: { skillGroupId?: number };
    getSkillGroup(group: number): (number | undefined)[];
    getSkillLV(id: number): number;
    getSkillStar(id: number): number;
  };
  bag: {
    getAmount(itemId: number): number;
    resultData(changes: ItemChange[] | undefined, showTips?: boolean): void;
  };
  pet: Pet;
  godEquip: { curGodEquipId: number; sGodEquipData: { c_id?: number } };
  haloData: { sHaloData: { use_m_id?: number } };
  wingData: { useNormalId: number; initWingData(record: unknown): void };
  soulSpriteData: { initFightList(list: unknown): void };
  talant: { getTalantSkillAll(): number[] };
  guild: {
    guilddata?: { flag1?: number; flag2?: number; name?: string; level?: number };
    isguild: { guildId?: number };
  };
  homeData: { getDepth(): number; updateMineData(record: unknown): void };
  shop: { getBuyLimit(shopId: number): number };
  activityData: {
    activityMap: ReadonlyMap<number, unknown>;
    /** In server seconds. */
    activityOpenTimeMap: ReadonlyMap<number, number>;
  };
  homeEnterData: { getHomeEnterFunctionEndTime(functionId: number): { endTime: number } };
  tiktokData: { sideFinish(): boolean; deskTopFinish(): boolean };
  sequenceGiftData: { isShowEntrance(): boolean };
  actTCCrossServerData: { checkActTCCrossServerIsOpen(): boolean };
  rotateTowerData: { rotateTowerInfo?: RotateTowerInfo };
  levelWelfareData: { getLevelWefareRewardInfo(): { lessReward: number } };
  chatData: { lastShareChatDt: number };
}

interface HeroRow {
  attack: number[];
  careerSkill: number;
  /** Exterior ids: the weapon at 0, the body at 2. */
  clothes: number[];
  aspectSeries: number;
  roleCareerRfid: number;
}

interface ModelRow {
  model: string;
}

/** What this folder reads of accessors that features bring. */
interface Tables {
  sysItem: object;
  sysHero: {
    findByIdList(roleId: number): HeroRow | undefined;
    findByStageList(stage: number, aspectSeries: number): { clothes: number[] } | undefined;
  };
  sysEquip: {
    foreverAttr: { type: number; desc: string; config: number }[];
    fingColorId(quality: number): { colour: string } | undefined;
    findExteriorRefById(id: number): ModelRow | undefined;
    getExteriorRefData(roleId: number, part: number, skin: number): ModelRow | undefined;
    getAttrSkinData(equip: Equip): ModelRow | undefined;
  };
  sysMonster: { findMonsterById(id: number): { modle: string; appearanceEffect?: string } | undefined };
  sysPet: {
    findById(id: number): { modle: string; zoom: number; angle: number } | undefined;
    getPetUpgradeStarInfo(
      level: number,
      id: number,
    ): { injuryCoefficient: number[]; attackSpeed: number[] } | undefined;
  };
  sysSkill: {
    findById(id: number): object | undefined;
    findByIdSkilllV(id: number, level: number, star?: number): object | undefined;
    findSkillStarById(id: number, star: number): object | undefined;
  };
  sysHalo: {
    haloAppearance: { id: number; modle: string }[];
    getHaloAppearanceById(id: number): { modle: string } | undefined;
  };
  sysGodEquip: { getGodEquipCfg(id: number): { prefab: string } | undefined };
  sysWing: { getWingSkinById(id: number): { modle: string } | undefined };
  sysShop: {
    shopConRef: { firstRechargeCondition1: Condition[][] };
    idToGiftRef: ReadonlyMap<number, { show: unknown[][] }>;
    findByIdShopRef(id: number): { amount: number; quotaNumber: number } | undefined;
  };
  sysOpenActivity: {
    dayToActivityTask: ReadonlyMap<number, { taskId: number }[]>;
    dayToFreeActivityGiftRef: ReadonlyMap<number, { id: number }[]>;
  };
  sysDailyRecharge: { dailyRechargeConf: { day: [number, number]; cargo: number[] }[] };
  sysActivity: {
    activityFunctionPreviewConfigs: ReadonlyMap<
      number,
      { Id: number; eventConfig?: Condition[]; otherEventConfig?: Condition[] }
    >;
  };
  sysFishing: { fishParameter: { previewCloseTime: number } };
  sysGuild: { guildParameter: { DonationConsumption: unknown[] } };
}

/** What this folder asks of the classes of those accessors. */
export interface TableClasses {
  sysActivity: {
    checkTask(condition: Condition): { finish: boolean };
    /** True when all hold, also when there are none. */
    checkMutilTask(conditions: readonly Condition[] | undefined): boolean;
    checkMultiTaskTwoCondition(
      allOf: readonly Condition[] | undefined,
      anyOf: readonly Condition[] | undefined,
    ): boolean;
  };
}

interface Wrappers {
  setApi: object;
  copyApi: { onPataInfo(): Promise<RotateTowerInfo | undefined> };
}

/** Absent are those whose feature is not plugged in, and all but the early ones before the login. */
export const holdersOf = (player: PlayerData): Partial<Holders> => player;

export const tablesOf = (data: SysData): Partial<Tables> => data;

export const wrappersOf = (api: GameApi): Partial<Wrappers> => api;
