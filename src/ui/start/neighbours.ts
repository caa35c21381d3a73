/*
 * Gives typed access to members that features attach to playerData, sysData and gameApi. The three
 * functions return those very objects and only widen their type, so nothing is copied or checked
 * at run time, and a write through them changes the shared state. The added members are optional,
 * which makes the compiler demand a test for absence before each use.
 */
import type { PlayerInfo } from '#messages/records/player-info';
import type { ReplyOf } from '#messages/routes';
import { type GameApi, gameApi } from '#startup/game-api';
import { type PlayerData, playerData } from '#state/player-data';
import { type SysData, sysData } from '#state/sys-data';
import type { Notice } from '../widgets/neighbours';

/**
 * Derived from the route, so detailExtend below follows the reply of that route without a second
 * definition.
 */
type AreaReply = ReplyOf<'area.areaHandler.enterArea'>;
type Async<T = void> = () => Promise<T>;

/** State of a draw-like activity, as the server tells it. */
export interface ActivityState {
  /**
   * Each field may be missing from a reply, so a reader needs a fallback for it.
   */
  round?: number;
  condition?: unknown;
  taskGets?: unknown;
  giftTimes?: unknown;
  buyrecord?: Record<number, number>;
  rewardrecord?: number[];
}

/** What the start of the game fills or asks of holders that features bring. */
interface Holders {
  role: {
    _roleData: PlayerInfo;
    areaName: string;
    openDtMill: number;
    mailTipNum: number;
    detailExtend: NonNullable<AreaReply['detailExtend']>;
    inviteFriendNum: number;
    inviteFriendGiftList: string[];
    /** The newest first. */
    gameNoticeList: Notice[];
  };
  skill: { checkSkill(): void };
  bag: { initBagItemState(): void; initBagType13(): void };
  guild: {
    isguild: { guildId?: number; level?: number; name?: string };
    guildExpeditionData: { updateGeMainInfo: Async };
  };
  pratice: { goHomeById(isOwn: boolean): void };
  shop: { getShopInfo: Async; loginCheckActivityDirectUpgradeGiftDayGiftRed: Async };
  activityData: { activityTimeMap: ReadonlyMap<number, number> };
  activityRechargeData: {
    requestRecharData(callback: (result: { code: number }) => void): void;
    monthSignInfo: unknown;
    continuousPay: unknown;
    updateConsumeData: Async;
  };
  actRankPromote: {
    /**
     * The values typed unknown are handed through as they come; their shape is not checked on the
     * way.
     */
    setActMsgVo(
      activityId: number,
      round: unknown,
      condition: unknown,
      taskGets: unknown,
      giftTimes: unknown,
      flag: boolean,
    ): void;
    getFirstOpenWefareRed(): { red: boolean; cid: number };
  };
  actThousand: {
    /**
     * The callback may come without data, so it has to cope with undefined.
     */
    requestThousandData(activityId: number, callback: (data?: ActivityState) => void): void;
    buyrecord: Record<number, number>;
    rewardrecord: number[];
    getRed(): boolean;
  };
  actSailData: { activityId: number; rewardRecord: number[]; setEndTime(): void };
  actTCCrossServerData: { getBasicInfo: Async };
  summonData: { loginGetSummonInfo: Async };
  totalRechargeData: { loginGetTotalRechargeData: Async };
  levelWelfareData: { updateLevelWelfInfo: Async };
}

/**
 * Both lookups can yield undefined: groupRef may have gaps, and a client id may have no matching
 * activity.
 */
interface Tables {
  sysActRankPromote: { groupRef: readonly ({ id: number } | undefined)[] };
  sysActivity: {
    getActCommonVoByClientId(clientId: number, modelId: number): { id: number } | undefined;
  };
}

interface Wrappers {
  shopApi: { itemRechargeUseRecord(): void };
}

/** Absent are those whose feature is not plugged in, and most of them before the login. */
export const holders = (): PlayerData & Partial<Holders> => playerData;

/**
 * Reads the import at the time of the call, as the other two functions do. Call it again after a
 * wait instead of keeping the result, in case the object has been replaced.
 */
export const tables = (): SysData & Partial<Tables> => sysData;

export const wrappers = (): GameApi & Partial<Wrappers> => gameApi;
