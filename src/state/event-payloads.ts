import type { PushOf } from '#messages/pushes';
import type { ItemChange } from '#messages/records/item-change';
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
 * What the events of `OverallEventType` carry. An event that stands neither here nor beside a feature carries nothing.
 * A feature adds its own, and whoever defines a push or reply adds the event that hands on its body:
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
  UpdateSkillTabRedPoint: [notice: { type: RedPointType }];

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
  ActivityGiftPackViewRefresh: [removedIndex: number];

  onSkinActive: [look: { type: SkinType; id: number; endDtSec: number }];
  SkinExpired: [look: { type: SkinType; id: number }];
  /** True after wings were changed. */
  SkinSetChange: [isWing?: boolean];
  EquipChange: [worn: { id: number; slotnum: number }];
  /** True when a level-up has just ended. */
  BoxUpgrades: [hasLevelled?: boolean];
  ChangeEquipGemWear: [part: number];
  OpenLuckyBox: [position: number];
  onAutoFight: [isOn: boolean];

  SkillUp: [skillIds: number[]];
  SkillUpStar: [skillIds: number[]];
  SkillUsedAll: [slots: { list1: number[]; list2: number[] }];
  SkillChangeIcon: [button: EquipButton];
  SkillOrPetUpdate: [drawType: number];
  ShopSelectRewardRefresh: [shopId: number];
  /** Draws of a type for an ad that has been watched. */
  ShopLookAdsRef: [drawn: { id: number; rewards: readonly ItemChange[]; isRewardView: boolean }];

  ReceivedShilianReward: [copyId: number];
  CopyTeamCurrentLevel: [level: number];
  GuildAssistStateChange: [change?: { state: number }];
}
