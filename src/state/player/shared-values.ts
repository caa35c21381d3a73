import type { PushOf } from '#messages/pushes';
import type { ChatRecord } from '#messages/records/chat';
import type { ReplyOf } from '#messages/routes';
import { LoginValues } from './login-values';

/** What single features keep in the player's state for others to read. */
export class SharedValues extends LoginValues {
  /** The latest message of all channels. */
  chatInfoFirst: ChatRecord | null = null;
  /** Whether each cargo of today's deal was taken. */
  dailyDealInfo: number[] | null = null;
  /** Paid orders that wait to be collected. */
  payIds: number[] | null = null;
  /** Those that are being collected, with whether their goods come. */
  readonly ordersUnderWay = new Map<number, Promise<boolean>>();
  isFightInPty = false;
  actAlchemyData: Record<number, unknown> = {};
  /** Lucky boxes of the day. By their numbers, the bags opened and what was offered: least boxes, bags, boxes for each. */
  luckyTimes = 0;
  lucky_box_map: Record<number, number[]> = {};
  lucky_box_list: Record<number, [least: number, bags: number, boxesPerBag: number]> = {};
  /** The last bag that was opened while boxes open by themselves, as long as its drops wait. */
  lucky_box_record: ReplyOf<'connector.equipHandler.openBoxMulti'> | null = null;
  first_relique_score = true;
  first_high_quality: Record<number, boolean> = {};
  copyItemRefresh: Record<number, number> | null = null;
  ionStageOfflinePass: PushOf<'onStageOfflinePass'> | null = null;
  pushActivityDetail: PushOf<'pushActivityDetail'> | null = null;
  treasureTimeId = 1;
  treasureGreatId = 0;
  treasureGets: string[] = [];
  fightTimeXIndex = 0;
  isFastFightOffered = false;
  rechargeUseRecord: Record<number, number> = {};
  isNeedResetState = false;
  needAutoOpenSevenDay = false;
}
