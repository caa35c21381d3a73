import { Component } from '#engine/component';
import type { ItemChange } from '#messages/records/item-change';
import type { PlayerInfo } from '#messages/records/player-info';
import type { ReplyOf, RouteName } from '#messages/routes';
import { type GameApi, gameApi, type Result } from '#startup/game-api';
import { type PlayerData, playerData } from '#state/player-data';
import { type SysData, sysData } from '#state/sys-data';
import type { AttrRow } from '../widgets/neighbours';
import type { ItemPriceRow, ShopRow } from './shop/shop-row';

/** A guild's flag. The guild feature derives its own from this. */
export abstract class GuildFlag extends Component {
  abstract init(ground: number, sign: number): void;
}

/** Points new players to goods. The tutorial derives its own from this and puts it beside a shop view. */
export abstract class ShopGuide extends Component {
  abstract checkGuide(shopType: number, rows: readonly ShopRow[]): void;
  abstract exeGuide(shopType: number, row: ShopRow): void;
}

export interface FaceRow {
  id: number;
  picture: string;
  name?: string;
}

export interface AttributeRow extends AttrRow {
  /** Group; from 5 up it stands in no summary. */
  type: number;
  /** 1 for those that no summary shows. */
  show?: number;
  Order: number;
}

interface Holders {
  role: { _roleData: PlayerInfo };
  bag: { getAmount(itemId: number): number; resultData(changes: ItemChange[] | undefined): void };
  shop: {
    /** Purchases in the period of the row's limit. */
    getBuyLimit(shopId: number): number;
    /** All purchases ever. */
    getNumBuyTotal(shopId: number): number;
    getByitemLimit(itemId: number): number;
    setitemLimit(itemId: number, times: number): void;
    onShopBuyAll(shopId: number, times: number): void;
    shopBuy(row: ShopRow, done: () => void): void;
  };
  soulSpriteData: { getLeftSoulBag(): number };
  arenaData: { getGradeRef(grade: number): { name: string; picture: string } | undefined };
  activityData: { activityMap: ReadonlyMap<number, unknown> };
  minigameCardData: {
    /** Of the last face sent, in server seconds. */
    chatCdTime: number;
    requestCrossEmotion(faceId: number): Promise<unknown>;
  };
}

interface Tables {
  sysShop: {
    findByIdShopRef(id: number): ShopRow | undefined;
    findByTypeShopRef(type: number): ShopRow[];
    /** A recharge, with its price in yuan. */
    findById(id: number): { price: number } | undefined;
    findByIdItemPrice(itemId: number): ItemPriceRow | undefined;
    getShopRefCostItem(type: number): (number | undefined)[];
  };
  sysHero: { findByIdList(roleType: number): { roleCareerRfid: number } | undefined };
  sysEquip: { attr: AttributeRow[]; fingColorId(quality: number): { bottom: string } | undefined };
  sysSkill: {
    findById(id: number): { name: string } | undefined;
    /** The skill that an item stands for comes first. */
    getSkillItem(itemId: number): number[] | undefined;
  };
  sysActivity: {
    activityModelConfigs: ReadonlyMap<number, unknown>;
    activityConfigs: ReadonlyMap<number, { clientData: number[] }>;
  };
  sysChat: {
    getFaceRefs(type: number): FaceRow[];
    getFaceType(id: number): number;
    getFaceUrl(id: number): string;
  };
  sysCard: { confConstRef: { game2ChatCD: number } };
  sysLevel: { getLevelSort(stage: number): number };
  sysCopy: {
    getCopyRefById(id: number): { copyLevelRefs: { index: [chapter: number, stage: number] }[] } | undefined;
  };
  sysMonster: { findMonsterById(id: number): { monsterType: number; icon: string } | undefined };
  sysTitles: { getTitleByLevel(level: number): [{ name: string }?, ...unknown[]] };
}

type Callback<R extends RouteName> = (result: Result<ReplyOf<R>>) => void;

interface Wrappers {
  careerApi: {
    requestTransferItem(
      itemId: number,
      amount: number,
      callback: Callback<'connector.playerHandler.tranferItem'>,
    ): void;
  };
  shopApi: {
    quickBuy(itemId: number, times: number, callback: Callback<'connector.shopHandler.quickBuy'>): void;
    shopBuy(shopId: number, times: number, callback: Callback<'connector.shopHandler.shopBuy'>): void;
  };
  boxApi: {
    useSpeedUpItem(
      cycleTimeType: number,
      amount: number,
      callback: Callback<'connector.playerHandler.useSpeedUpItem'>,
    ): void;
  };
}

/** Absent are those whose feature is not plugged in, and all of them before the login. */
export const holders = (): PlayerData & Partial<Holders> => playerData;

export const tables = (): SysData & Partial<Tables> => sysData;

export const wrappers = (): GameApi & Partial<Wrappers> => gameApi;

/** How many of an item the player has. */
export function owned(itemId: number): number {
  return holders().bag?.getAmount(itemId) ?? 0;
}

/** What replies give and take; windows that list rewards only show them. */
export function store(...changes: (ItemChange[] | undefined)[]): void {
  for (const change of changes) holders().bag?.resultData(change);
}
