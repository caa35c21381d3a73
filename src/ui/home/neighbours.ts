/*
 * Describes what the home screen expects of features that may be missing. The abstract classes are
 * base classes for pieces placed on the screen; the interfaces type what is read from the player
 * data, the tables and the server calls. `holders`, `tables` and `wrappers` hand out the shared
 * objects themselves under a wider type in which these members are optional, so the compiler asks
 * for a check at each use. Nothing is verified at run time. `roleData` gives a new empty object
 * while there is no role, so what is written to it then is lost.
 */
import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import type { Prefab } from '#engine/prefab';
import type { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import type { PlayerInfo } from '#messages/records/player-info';
import type { ReplyOf } from '#messages/routes';
import { type GameApi, gameApi, type Result } from '#startup/game-api';
import type { Condition } from '#state/neighbours';
import { type PlayerData, playerData } from '#state/player-data';
import { type SysData, sysData } from '#state/sys-data';
import type { ViewObject } from '../views/view-object';

// Pieces of the home screen that features bring. Each derives its own component from the class here and names it in
// the markup of the home screen; until then the piece is absent and the screen does without it.

/** The hero's equipment and the box, in the lower half. */
export abstract class EquipScreen extends Component {
  /** Both are drawn by the home skin. */
  auto_btn: Node | null = null;
  boxlv: Label | null = null;
  /**
   * `code` tells the buttons apart, so one handler can serve several of them.
   */
  abstract onclickButton(event: unknown, code: string): void;
  /** The drop comes out of the box, and the player decides about it. */
  abstract presentDrop(equipId: number): void;
}

/** Holds the main line's fight and its controls. */
export abstract class BattleStrip extends Component {
  abstract ff: Prefab;
  /**
   * Empty at first, so a loop over it does nothing until nodes are supplied; the fields below
   * start as null and need a check.
   */
  auto_ani: Node[] = [];
  auto_ani1: Node | null = null;
  levelSkill: Component | null = null;
}

/** Drives the main line's fight; it sits on the prefab of the strip. */
export abstract class StageDriver extends Component {
  /**
   * Null until supplied, like the two fields after it, whereas the abstract members must come from
   * the derived class.
   */
  speedBt: Node | null = null;
  speedX: Label | null = null;
  levelInHome: BattleStrip | null = null;
  abstract isFight: boolean;
  abstract setSpeedActive(): void;
  abstract onclickTimeScale(): void;
}

/** Runs the first tutorial that applies. */
export abstract class HomeGuide extends Component {
  abstract exGuide(): void;
}

/** Tells of events that pay for the use of some feature. */
export abstract class ActivityTips extends Component {
  abstract checkAllActive(): void;
}

/** The button of the next function to open. */
export abstract class PreviewButton extends Component {
  abstract init(home: ViewObject): void;
}

/**
 * The check is handed the home view, as this class declares no field for it.
 */
export abstract class WildBossEntry extends Component {
  abstract checkWildBossPlayerInRoom(home: ViewObject): void;
  abstract onclickWildBoss(): void;
}

// What the home screen reads of features that may not be there

type Check = () => boolean;
/**
 * With the default `unknown` a caller can wait for the end but has to narrow the result before
 * reading it.
 */
type Ask<T = unknown> = () => Promise<T>;

export interface Activity {
  actId: number;
  actType: number;
  redPoint?: number;
}

/**
 * Without `dayScore` there are no scores yet. Counting starts at 0, so `dayScore[2]` belongs to
 * the third day.
 */
export interface DailyScores {
  /** By the activity's day, from 0. */
  dayScore?: number[];
}

/**
 * Shared by the two small games below, whose holders look the same to the home screen.
 */
type ParkGame = { redAlways: Check; initDailyGameRed(): void };
/**
 * Taken from the routes, as are the next two, so a changed message shows up here as a type error
 * and not as a wrong field at run time.
 */
type OfflineReward = ReplyOf<'connector.stageHandler.getOfflineReward'>;
type ShopReward = ReplyOf<'connector.shopHandler.rechargeGet'>;
type GiftGroups = ReplyOf<'connector.shopHandler.orderGiftInfo'>;

/**
 * Lists the members that are used from outside, not whole holders. A member marked optional may be
 * missing even where its holder exists, so it needs a check of its own.
 */
interface Holders {
  role: {
    _roleData: PlayerInfo;
    mailTipNum: number;
    detailExtend?: Record<number, number | string>;
    setTaskStatus(status: Record<number, number>): void;
    setTaskConditions(conditions: Record<number, number>): void;
    setTask2Conditions(records: PlayerInfo['task2Conditions']): void;
    getTask: Ask;
    getTaskStatus(taskId: number): number;
    /**
     * Undefined when the main line has no task to offer.
     */
    getMainTask(): { taskid: number } | undefined;
    getAutoData(): { autoType: boolean };
    setEmailRed(count: number): void;
    sevenSignReddot: Check;
    getRedHomeviewOtherNode: Check;
    redSysGameNotice: Check;
    getfadSkinRed: Check;
    isSkinRedTitle?: Check;
    getTittleRed?: Check;
    getEamilRed?: Check;
    /**
     * Optional itself, so it is called with `?.()` even on an existing role.
     */
    skinExpired?(type: number, id: number): void;
  };
  equip: { drawEquip(equips: readonly object[]): void };
  bag: {
    getAmount(itemId: number): number;
    /**
     * Takes undefined, so the changes of a reply can be passed on without a check; the same holds
     * for `showCommonReward`.
     */
    resultData(changes: readonly ItemChange[] | undefined): unknown;
    showCommonReward(rewards: readonly ItemChange[] | undefined): void;
    redHasNewBagItem: Check;
  };
  skill: { getAllRecommendRed: Check; getAllFightOnSkillUpStarRed: Check; hasNewSkill: Check };
  /**
   * Typed as a bare object: its presence can be tested, its contents cannot be read.
   */
  pet: object;
  /**
   * A key that is missing reads as undefined and so counts as not red.
   */
  codex: { isRedTitle(): Partial<Record<string, boolean>> };
  talant: { isRedTitle?: Check };
  shop: {
    getShopInfo: Ask;
    checkDiscountTipsIsGet: Check;
    checkGuildShopDayFreeRed: Check;
    getBuyLimit(shopId: number): number;
    /**
     * `times` is a number of purchases, not of items; a collected order books 1.
     */
    onShopBuyAll(shopId: number, times: number): void;
  };
  summonData: { loginGetSummonInfo: Ask; checkAllSummonRed: Check };
  friendData: { isRedTille: Check };
  pavilionData: { getRed: Check };
  dressBookData: { getRed: Check };
  actDressData: { emitRedChange(): void };
  chatData: {
    getOpenChannel(): void;
    isOpenChannel(type: number): boolean;
    requstPriveChatData: Ask;
    checkPriveChatRedPoint: Check;
  };
  activityData: {
    activityMap: ReadonlyMap<number, Activity>;
    activityTimeMap: ReadonlyMap<number, number>;
    /**
     * Either the holder or this view may be missing, and the view may also be null, so both steps
     * need `?.`.
     */
    activityListView?: { requestActivityList: Ask; gotoActivity(activityId: number): unknown } | null;
    /** View keys or paths of the pages of activities, by their kind. */
    typeToPrefab?: Readonly<Record<number, string>>;
  };
  activityActiveData: {
    /**
     * Null and undefined both mean that there is nothing to read; `setActiveData` takes null as
     * well.
     */
    getActiveData(activityId: number): DailyScores | null | undefined;
    setActiveData(activityId: number, data: DailyScores | null): void;
    getActiveDay(activityId: number): number;
    updateActiveRedPoint(activityId: number): void;
  };
  activityRechargeData: {
    consumeData?: object;
    requestWarOrderInfo: Ask;
    requestFundInfo: Ask;
    getWarOrderRed: Check;
    getPowerCardRed: Check;
    getFundRed: Check;
    getMonthSignRed: Check;
    getContinuousPayRed: Check;
    getSignFundRed: Check;
    getNewWarOrderRed: Check;
    getSignInRewardRed: Check;
    checkFundRed(fundId: number): boolean;
    getCardInfo(cardId: number): { effect: number } | undefined;
  };
  actSailData: {
    endTime: number;
    actName: string;
    activityId: number;
    /**
     * `red` is a number here, unlike the boolean checks around it, so comparing it with `true`
     * never matches.
     */
    resHas(): { red: number };
  };
  /**
   * Null is a second way to be absent: the feature can be plugged in and still have no data.
   */
  actSigninData: {
    days: number;
    rewards: readonly number[];
    /**
     * May be a boolean or a number; test whether it is truthy, as `=== true` misses a 1.
     */
    buyFund?: boolean | number;
    fundRewards: readonly number[];
  } | null;
  actThousand: { getRed: Check };
  actTeamChallengeData: { checkTeamChallengeCountRed: Check; checkTeamChallengeRewardRed: Check };
  actTCCrossServerData: {
    checkTeamChallengeCountRed: Check;
    checkTeamChallengeRewardRed: Check;
    checkTeamChallengeApplyListRed: Check;
  };
  /**
   * The group comes first. Both arguments are numbers, so the compiler does not notice when they
   * are swapped.
   */
  actRankPromote: { redActivityById(groupId: number, activityId: number): boolean };
  sequenceGiftData: {
    giftGroupInfos: GiftGroups;
    isNeedShowGiftView(data: GiftGroups): void;
    checkGiftGroupInfo(): void;
    getAllGroupGiftRedPoint(): unknown;
  };
  tiktokData: { checkTikTokDestopRewardRed(kind: number): boolean };
  totalRechargeData: { checkTotalRechargeRed: Check };
  onlineRewardData: { checkOnlineRewardRed: Check };
  buyoutGiftData: { checkBuyoutGiftRed: Check };
  levelWelfareData: { checkLevelWelfareRed: Check };
  wildBossData: {
    checkSoloBossRedCondition: Check;
    checkWildBossFullAwardCount: Check;
    checkMaxLayerWildBossRed: Check;
  };
  occupationPVPData: { hasRedPoint: Check; hasRedPoint4Check: Check; hasCrossRedPoint: Check };
  arenaData: { loginGetCrossArenaData: Ask; getArenaTreasureBoxData: Ask; getRed?: Check };
  dungenAttrData: { requestAttrInfo: Ask };
  guild: {
    /**
     * The object is there even when its fields are not; look at a field, since `{}` is truthy.
     */
    isguild: { guildId?: number; level?: number; name?: string };
    guilddata?: object;
    initselfdata(): void;
    /** `False` stays true while nothing is red. */
    isRedTille: Ask<{ False?: boolean }>;
    /**
     * Inverted like the one above: `{ False: false }` means red. Wait for the result and read the
     * flag, because both the promise and the object are truthy in themselves.
     */
    isBossRedTille: Ask<{ False?: boolean }>;
    /**
     * Above 0 the guild's entrance shows this number in place of its dot: 2 gives the text 2, and
     * at 0 the dot comes back.
     */
    getHelpNum(): number;
    /**
     * Has to be awaited before it is used as a condition, since an unresolved promise counts as
     * true.
     */
    getGvgRed: Ask<boolean>;
    setGvgRequestRed: Ask;
  };
  guildWar: {
    getCanJoinGuildWarRed: Check;
    getCanJoinGuildGodRed: Check;
    getGuildWarBuildRed: Check;
    getGuildWarBossTipsRed: Check;
  };
  guildAssist: {
    assistHelpInfo?: unknown;
    requestActivityInfo: Ask;
    requestAssistHelpInfoMsg: Ask;
    requestTodaySelectGoods: Ask;
    getGuildAssistFightInfo(): void;
  };
  wingLevelData: { requestChapterList: Ask; needCheckLastTime: Check; requestFindPoint: Ask };
  copyData: { copyAbyssData: unknown };
  statueData: object;
  pratice: { getRed: Check };
  study: { isRedTitle: Check; isTalentUpgradeFinishRed: Check };
  tfGameData: {
    /**
     * Returns nothing to wait for, like `requestFightList`, so the data may not be there when the
     * call returns.
     */
    requestBasicCopyInfo(): void;
    requestFightList(): void;
    initNewElfRecord(): void;
    getRed: Check;
  };
  minigameBirdData: ParkGame;
  minigameCardData: ParkGame;
  fishingData: {
    redPoint: { rpAll: boolean };
    isAutoFishing: boolean;
    pushAutoCollectActivityReward(reward: {
      rewards: readonly ItemChange[];
      ActId: number;
      evType: number;
    }): void;
  };
}

/** The task of the main line that the player is at. */
export interface MainTask {
  /**
   * The key under which the task's progress stands in the task status: `{ 1: 2 }` is a progress of
   * 2 for task 1.
   */
  taskid: number;
  name: string;
  /** Ends with the target. */
  eventConfig: readonly number[];
  /**
   * Pairs of item and amount: a pair with the amount 50 is shown as x50.
   */
  rewards?: readonly (readonly [itemId: number, amount: number])[];
  /** The function that helps with it; 0 for none. */
  gobuttonListid?: number;
  /** What on the home screen helps with it, where no function does. */
  guide?: number;
}

/**
 * The row holds a duration and no date, so the end has to be worked out: started at second 1000
 * with an `effectTime` of 600, a gift ends at 1600.
 */
interface GiftRow {
  id: number;
  /** Seconds from its start. */
  effectTime: number;
  /**
   * The cells are untyped, so each value must be checked or converted before use.
   */
  show: readonly (readonly unknown[])[];
}

interface PreviewRow {
  Id: number;
  name: string;
  icon: string;
  eventConfig?: Condition[];
  otherEventConfig?: Condition[];
}

interface Tables {
  sysPet: { isRedTitle(): { False?: boolean } };
  sysCodex: { findById(taskId: number): MainTask | undefined };
  sysHero: {
    /**
     * Undefined for a level without a row. The player panel then counts the need as 0 and leaves
     * the bar empty.
     */
    findByExpLevelRef(level: number): { consume: number } | undefined;
    getRoleCareerById(roleType: number): number;
  };
  sysShop: {
    idToGiftRef: ReadonlyMap<number, GiftRow>;
    shopConRef: { firstRechargeCondition1: Condition[][] };
    findByIdShopRef(id: number): { quotaNumber: number } | undefined;
    isRedTille: Check;
  };
  sysSkill: { isRedTitle(): { used?: boolean; up?: boolean } };
  sysOpenActivity: {
    totalDayNum: number;
    dayToActivityTask: ReadonlyMap<number, { taskId: number }[]>;
    dayToFreeActivityGiftRef: ReadonlyMap<number, { id: number }[]>;
    openActivityTaskRef: ReadonlyMap<number, { type: number }>;
    /**
     * `day` is a pair of first and last day, not a list of days.
     */
    openActivityRewardRef: { id: number; day: readonly [from: number, to: number]; condit: number }[];
  };
  sysActivity: {
    activityConfigs: ReadonlyMap<number, { name: string; clientData: readonly number[] }>;
    activityFunctionPreviewConfigs: ReadonlyMap<number, PreviewRow>;
    activeActivityCfg: { group: number; score: number }[];
    activeActivityEventCfg: { evType: number; rewardDesc: string }[];
    /**
     * Returns an object, which is truthy even when nothing is red; read its `red`.
     */
    checkActvitiyConsumeRedPoint(data: object, activityId: number): { red: boolean };
    getActCommonVoByClientId(clientId: number, modelId: number): { id: number } | undefined;
  };
  /**
   * The list may have gaps, so a loop has to skip undefined entries.
   */
  sysActRankPromote: { groupRef: readonly ({ id: number } | undefined)[] };
  sysChat: {
    getChannelName(type: number): string;
    /** Of the picture of a face. */
    getFaceUrl(faceId: number): string;
    limitText(text: string, length: number, hasEllipsis: boolean): string;
  };
  sysRed: { findById(id: number): { redpacketTaskDescribe: string } | undefined };
  /**
   * `content` may hold placeholders counted from 1: `#{1}` takes the first entry of the message's
   * list, `#{2}` the second.
   */
  sysMail: { getMailCfgById(id: number): { content: string } | undefined };
  sysHome: {
    homeReadPointData: { manor?: unknown; statue?: unknown };
    /**
     * `red` and `isSteal` are separate answers, so a theft can be told apart from other news.
     */
    checkManorCondition(): { red: boolean; isSteal: boolean };
    getMineRedPoint: Check;
    checkStatueCondition: Check;
    getPrivilegeRedPoint: Check;
  };
}

/**
 * Called for failures too: compare `code` with `MsgCode.OK` before reading `data`, as the
 * collecting of paid orders does.
 */
type Reply<T> = (result: Result<T>) => void;

interface Wrappers {
  /**
   * `id` must be a number; the paid orders are converted and cut to whole numbers before they get
   * here.
   */
  shopApi: { rechargeGet(id: number, done: Reply<ShopReward>): void; itemRechargeUseRecord(): void };
  stageApi: { requestOfflineReward(done: Reply<OfflineReward>): void };
  copyApi: { getWorldBossCopyInfo(done: Reply<object>): void };
  homeApi: { getMineInfo(done: Reply<ReplyOf<'connector.homeResHandler.onResInfo'>>): void };
  /**
   * Answers through a promise where the others here take a callback, and null stands for no
   * scores.
   */
  activityApi: { requestActivityData(activityId: number): Promise<DailyScores | null> };
}

/** Absent are those whose feature is not plugged in, and all of them before the login. */
export const holders = (): PlayerData & Partial<Holders> => playerData;

/**
 * Ask again at each use: a table kept from an earlier call stays the old one if it is replaced, as
 * the tests do with the shop table.
 */
export const tables = (): SysData & Partial<Tables> => sysData;

/**
 * The wrapper is optional, the methods in it are not: once `shopApi` has been checked,
 * `rechargeGet` can be called directly.
 */
export const wrappers = (): GameApi & Partial<Wrappers> => gameApi;

/** Of the role; empty as long as there is none. */
export const roleData = (): PlayerInfo => holders().role?._roleData ?? {};
