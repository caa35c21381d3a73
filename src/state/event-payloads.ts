import type { PushOf } from '#messages/pushes';
import type { EquipButton } from './public-def/functions';
import type { SkinType } from './public-def/looks';
import type { RedPointType } from './public-def/red-points';
import type { SubscribeType } from './public-def/subscriptions';

export interface RedPointNotice {
  type: RedPointType;
  /** The new count; without one the views of that type check their dot again. */
  num?: number;
  /** Of `activity` alone: which one, and whether its dot shows. */
  actId?: number;
  red?: boolean | number;
  redPoint?: number;
}

/**
 * The events of `overallEventTarget`, and what each carries. Here stand those that several features name; one that only
 * a single feature names is declared there, and so is one that hands on a push or reply, by whoever defines that:
 *
 *     declare module '#state/event-payloads' {
 *       interface EventPayloads { WildBossQuit: [playerId: number] }
 *     }
 */
export interface EventPayloads {
  UpdateRedPoint: [notice: RedPointNotice];
  SoulSpriteUpLv: [seat: { slot: number; level: number }];
  RED_HOMEVIEW_OTHER: [notice: { id: number; red?: boolean }];
  UpdateFuncEntranceRed: [button: EquipButton];

  ViewObjectShow: [nodeName: string];
  ViewObjectClose: [nodeName: string];
  /** Something that the player wants to be reminded of on the home screen; an `id` of 0 takes back that of its type. */
  Subscribe: [reminder: { type: SubscribeType; id: number }];
  /** False while a view shows what reminders would tell of. */
  SubscribeViewStateChange: [change: { state: boolean }];
  WeakGuide: [notice: { guide: number; gobuttonListid: number }];
  NewFunctionOpen: [previewId: number];
  ShowMarquee: [text: string];
  HomeMapBh: [isShown: boolean];
  StopAutoBoxInVideoing: [notice: { open: boolean }];

  BagItemChange: [change: { id: number; num: number }];
  CycleTimeChange: [counter: number];
  CpChange: [fightScore: number];
  /** Without one, the tasks are to be looked at again. */
  TaskUpdate: [update?: PushOf<'onTaskUpdate'>];
  StageTaskUpdate: [conditionRecord: Record<number, number>];
  /** What the server keeps of the player in an activity. */
  ActivityRecordChange: [activityId: number];
  PushActivityDetail: [notice: { activityId: number; msg: string }];

  onSkinActive: [look: { type: SkinType; id: number; endDtSec: number }];
  SkinExpired: [look: { type: SkinType; id: number }];
  /** True after wings were changed. */
  SkinSetChange: [isWing?: boolean];
  EquipChange: [worn: { id: number; slotnum: number }];
  /** True when a level-up has just ended. */
  BoxUpgrades: [hasLevelled?: boolean];
  /** Without a piece, the number of gifts has changed. */
  WingEquipBagUpdate: [button: EquipButton, change?: { uniqueId: number; itemId: number }];
  /** Without a piece, all may have changed. */
  HolyEquipBagUpdate: [button?: EquipButton, piece?: { uniqueId: number; itemId: number }];
  onAutoFight: [isOn: boolean];

  SkillUp: [skillIds: number[]];
  SkillUsedAll: [slots: { list1: number[]; list2: number[] }];
  SkillChangeIcon: [button: EquipButton];
  SkillOrPetUpdate: [drawType: number];

  ReceivedShilianReward: [copyId: number];
  GuildAssistStateChange: [change?: { state: number }];

  AbyssCopyEndFight: [];
  ActivityGiftPackRefresh: [];
  ActivityShouChongRefresh: [];
  ActivityZhiGouRefresh: [];
  AddBlack: [];
  AttrChange: [];
  BackHome: [];
  BagItemChangeUpdateRed: [];
  BoxSkinSetChange: [];
  CareerChangeSuccessCallBack: [];
  ChangeBuffEffect: [];
  ChangeFuncIcon: [];
  ChangeHeadIcon: [];
  ChangePlayerName: [];
  Check_JinJian_Moshi: [];
  CommonChooseItemChange: [];
  CommonShopClose: [];
  CommonTeamRefreshApply: [];
  CopyEndEvent: [];
  /** A day has begun. Counters, shops and tasks may still be those of yesterday; `updateDayAlarmClock` comes after them. */
  DayAlarmClock: [];
  DianFengHaoLiUpdate: [];
  DissolveGuild: [];
  DungeonAttrRedChange: [];
  flushStageId: [];
  GetNewSkill: [];
  GuideForTittle: [];
  GuideStrengMsg: [];
  GuildAssistPricePush: [];
  GuildChallengeResultNotify: [];
  GuildLvChange: [];
  GuildWarJoinState: [];
  GuildWarSettlement: [];
  HomeEnterUpdate: [];
  KickOutGuild: [];
  LevelUp: [];
  MainTaskFinish: [];
  ManorReapNotify: [];
  MinigameBirdGameEnd: [];
  MinigameCloseResultView: [];
  MinigameRedUpate: [];
  OnlineTimeUpdate: [];
  onStageOfflinePass: [];
  PetChangeiCurScheme: [];
  PetChangeName: [];
  PetReduce: [];
  PetUpAll: [];
  QuizContestBegin: [];
  QuizContestEnd: [];
  QuizContestGetBasic: [];
  RechargeSuccess: [];
  ReConnect: [];
  RED_TITLE_CHANGE: [];
  SequenceGiftRedPoint: [];
  SetMainViewCloseEvent: [];
  ShopIdsUpdate: [];
  ShopInfoUpdate: [];
  SkillChangeGroup: [];
  SkillReduce: [];
  SkillUsed: [];
  SoulSpriteSwap: [];
  StagePass: [];
  SysError: [];
  TeamCopyLevel: [];
  TFUpdateRed: [];
  UdateOnLineRewardRed: [];
  upCodex: [];
  UpdateActivityRecharge: [];
  /** A day has begun, and counters, shops and tasks are those of today. */
  updateDayAlarmClock: [];
  UpdateGuide: [];
  UpdateGuildBox: [];
  UpdateGuildInfo: [];
  updateIllusionSkillLv: [];
  UpdateSkill: [];
  UsingCouponSuccess: [];
  WildBossSubscribeClick: [];
  WingLevelRedChange: [];
}

export type OverallEventType = keyof EventPayloads;
