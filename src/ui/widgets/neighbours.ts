import type { Node } from '#engine/node';
import type { PlayerInfo } from '#messages/records/player-info';
import { type PlayerData, playerData } from '#state/player-data';
import { type SysData, sysData } from '#state/sys-data';
import type { ItemRow } from '#state/tables/sys-item';

export interface Notice {
  title: string;
  /** Rich text. */
  content: string;
  notice_id: number;
}

/** What common views read of holders that features bring. */
interface Holders {
  role: {
    _roleData: PlayerInfo;
    /** Of the career's looks. */
    aspectSeries: number;
    /** By `PlayerDetailExtendKey`; comes with the area's data. */
    detailExtend?: Record<number, number | string>;
    /** The newest first. */
    gameNoticeList: Notice[];
    getfadSkinRed(): boolean;
    getRedInviteFriend(): boolean;
    getEamilRed(): boolean;
    onlineRewardReddot(): boolean;
    sevenSignReddot(): boolean;
  };
  bag: {
    getAmount(itemId: number): number;
    redHasNewBagItem(): boolean;
    /** The item came since the bag was last closed. */
    bagCheckRed(item: ItemRow): boolean;
    curSelectUseId: number;
  };
  friendData: { isRedTille(): boolean };
  pavilionData: { getRed(): boolean };
  dressBookData: { getRed(): boolean };
  holyEquipData: {
    /** Pictures of the rarities from 1 up. */
    holyEquipTypeName: readonly string[];
    loadHolyQualitySpine(node: Node, quality: number): void;
    loadHolyRaritySpine(node: Node, rarity: number): void;
  };
}

export interface AttrRow {
  /** One of `AttrNames`. */
  id: number;
  name: string;
  /** Stands beside special attributes. */
  EntryText?: string;
  icon: string;
  /** For which looks it is a core attribute, where the flag is 1. */
  tagIcon?: [aspectSeries: number, flag: number][];
}

/** What they read of accessors that features bring. */
interface Tables {
  sysEquip: {
    attr: AttrRow[];
    /** The frame's picture, and the names of the quality's font and its second colour. */
    fingColorId(quality: number): { bottom: string; equip: string[] } | undefined;
  };
  sysHolyEquip: { getHolyEquipCfg(itemId: number): { rarity: number } | undefined };
}

/** Absent are those whose feature is not plugged in, and all of them before the login. */
export const holders = (): PlayerData & Partial<Holders> => playerData;

export const tables = (): SysData & Partial<Tables> => sysData;
