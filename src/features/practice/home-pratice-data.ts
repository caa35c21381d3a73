import { OwnPractice, type PracticeRoom, type PraticeMountVo } from '#messages/records/practice';
import { CCLog } from '#startup/cc-log';
import { gameApi, MsgCode, type ResultOf, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { runAt } from '#state/global-timer-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { type Lent, lend } from '#state/parts';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemIdStatic } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { SubscribeType, subscribeRemindId } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { getSecond, showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { OwnDecorations } from './decorations/own-decorations';
import { Robberies } from './income/robberies';
import { RoomLists } from './lists/room-lists';
import { isOver, LONGEST, TIRED } from './rules';
import { RoomKind, ShownRoom } from './shown-room';

declare module '#state/player-data' {
  interface PlayerData {
    pratice: HomePraticeData;
  }
}

type Ended = ResultOf<
  'area.homePractiseHandler.onEndPractise' | 'area.homePractiseHandler.onEndCommonPractise'
>;

const UNDER_ATTACK = 703;

export interface HomePraticeData
  extends Lent<ShownRoom>,
    Lent<RoomLists>,
    Lent<OwnDecorations>,
    Lent<Robberies> {}

/** The player's own room, and what his halos do, wherever they are. */
export class HomePraticeData {
  /** Nothing before the first answer. */
  sPraticeData: ReturnType<typeof OwnPractice.complete> | undefined;
  /** The yields of a room, in the order of their percentages. */
  readonly buffIdRR = [
    ItemIdStatic.ItemIdPratice,
    ItemIdStatic.ItemIdMountExp,
    ItemIdStatic.ItemIdPraticeQiyu,
  ] as const;

  constructor() {
    lend(this, new ShownRoom(), new RoomLists(), new OwnDecorations(), new Robberies());
  }

  setPraticeData(reply: OwnPractice): void {
    this.sPraticeData = OwnPractice.complete(reply);
    this.#changed();
  }

  /** Also when the room is one that nobody looks at: his halos show everywhere. */
  #changed(): void {
    overallEventTarget.emit('PraticeChangeRoom');
    this.initMountSubscribe();
    tellRed(RedPointType.home);
  }

  /** To his own room; with the flag it is only asked for, and he stays where he is. */
  async goHomeById(isInBackground = false): Promise<boolean> {
    if (!isInBackground) this.showOwn();
    const reply = replyOf(await gameApi.praticeApi.requestPractiseInfo());
    if (reply) this.setPraticeData(reply);
    return !!this.sPraticeData;
  }

  /** His own state, and the room in which he is a guest. */
  async renew(): Promise<void> {
    await Promise.all([this.goHomeById(true), this.renewVisited()]);
  }

  // What an answer tells of his room and his halos; the rest stays

  setRoomInfo(detail: PracticeRoom): void {
    if (this.sPraticeData) Object.assign(this.sPraticeData, detail);
    this.#changed();
  }

  setMountInfo(mounts: PraticeMountVo[]): void {
    if (this.sPraticeData) this.sPraticeData.myMount = mounts;
    this.#changed();
  }

  // Halos

  /** How a halo of the player practises. */
  isIncomeing(halo: number): PraticeMountVo | undefined {
    return this.sPraticeData?.myMount.find(({ mid }) => mid === halo);
  }

  /** True when it practises, also after a lost answer. */
  async begin(mid: number, pos: number, fee = 0): Promise<boolean> {
    const { praticeApi } = gameApi;
    const { nowInRoomType: kind, otherPraticeData: other, commonPraticeData: floor } = this;
    const ways = {
      [RoomKind.own]: () => praticeApi.requestBeginPratise(mid, pos),
      [RoomKind.common]: () => praticeApi.requestBeginPratiseLocal(floor!.roomId, mid, pos),
      [RoomKind.other]: () =>
        praticeApi.requestBeginPratiseInOther(other!.uid, mid, pos, fee, Number(fee > 0)),
    };
    const reply = kind ? replyOf(await ways[kind]()) : undefined;
    if (!reply) {
      // Somebody else may stand there by now.
      await this.renew();
      return this.isIncomeing(mid) !== undefined;
    }
    if (fee > 0) playerData.bag.reducePopNum(ItemIdStatic.ItemIdPratice, fee);
    const { detail, myMount } = reply;
    if (myMount) this.setMountInfo(myMount);
    // The player may have gone elsewhere meanwhile.
    if (detail && kind === RoomKind.own) this.setRoomInfo(detail);
    if (detail && other && this.otherPraticeData?.uid === other.uid) this.setOtherRoomInfo(detail);
    if (detail && floor && this.commonPraticeData?.roomId === floor.roomId) this.setCommonRoomInfo(detail);
    return true;
  }

  /** Asks whether to end a practice in a room, and takes what it has brought. */
  endPraticeToGetGift(halo: number): void {
    this.#askToEnd(async () => {
      const result = await gameApi.praticeApi.requestEndPratise(halo);
      const { playrecord } = replyOf(result) ?? {};
      if (playrecord && this.sPraticeData) this.sPraticeData.playrecord = playrecord;
      this.#ended(halo, result);
    });
  }

  /** The same on a common floor. */
  endCommonPraticeToGetGift(halo: number): void {
    this.#askToEnd(async () => {
      const result = await gameApi.praticeApi.requestCommonEndPratise(halo);
      const { commrecord } = replyOf(result) ?? {};
      if (commrecord && this.sPraticeData) this.sPraticeData.commrecord = commrecord;
      this.#ended(halo, result);
    });
  }

  #askToEnd(end: () => Promise<void>): void {
    viewManage.open(DRD.window.confirmwindow, view =>
      view.init('是否确认领取所有收益并终止本次修炼', () => void end(), '提示'),
    );
  }

  #ended(halo: number, result: Ended): void {
    if (result.code !== MsgCode.OK) {
      if (result.data?.errorCode === UNDER_ATTACK) viewManage.showTips('正在被掠夺中，无法领取奖励');
      return;
    }
    const { award = [], lv = 0, exp = 0 } = result.data;
    // The experience is the halo's, and only shown.
    void playerData.bag.resultData(award.filter(({ newAmount }) => newAmount !== undefined));
    this.strengthen(halo, lv, exp);
    this.removeHaloById(halo);
    showCommonReward(award);
    void this.getMountTime();
  }

  /** It practises no more. */
  removeHaloById(halo: number): void {
    for (const kind of Object.values(RoomKind)) this.removeHaloMapItemById(halo, kind);
    this.setMountInfo((this.sPraticeData?.myMount ?? []).filter(({ mid }) => mid !== halo));
  }

  /** A halo's experience has gone to its enhancement. */
  strengthen(mid: number, level: number, exp: number): void {
    const { haloData } = playerData;
    const { lv } = haloData.getEnhanceLvAndExpById(mid);
    haloData.updateHaloStrengthInfo(mid, level, exp);
    if (lv !== level) haloData.addAllFight(lv, level);
  }

  async setShowMount(mount: number): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestShowMount(mount));
    if (reply) this.setRoomInfo({ mount });
    return !!reply;
  }

  // Time

  async getMountTime(): Promise<void> {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.PRACTICE)) return;
    const reply = replyOf(await gameApi.praticeApi.onReqPratiseMountTime());
    if (!reply || !this.sPraticeData) return;
    this.sPraticeData.mountRecord = reply.mountRecord ?? {};
    CCLog('请求法阵修炼总时间：', this.sPraticeData.mountRecord);
  }

  getHaloPraticeTime(halo: number): string {
    const seconds = this.sPraticeData?.mountRecord[halo] ?? 0;
    const words = seconds >= TIRED ? '12小时，收益衰减' : `${Math.floor(seconds / 60)}分钟`;
    return `<color=#493024>今日累计已领悟</color><color=#493024>${words}</color>`;
  }

  // Reminders

  /** When the last halo has practised as long as it can; 0 when none does. */
  get #end(): number {
    const begun = (this.sPraticeData?.myMount ?? []).map(({ time = 0 }) => time).filter(Boolean);
    return Math.max(0, ...begun.map(time => time + LONGEST));
  }

  get isDone(): boolean {
    return this.sPraticeData?.myMount.some(({ time = 0 }) => isOver(time, getSecond())) ?? false;
  }

  initMountSubscribe(): void {
    this.#remind();
    this.#remindAt(this.#end > getSecond() ? this.#end : 0);
  }

  clearSubscribe(): void {
    this.#remindAt(0);
  }

  #remindAt(second: number): void {
    runAt(second, 'practice', this.#remind);
  }

  #remind = (): void => {
    if (playerData.pratice !== this) return;
    const isOver = this.#end > 0 && this.#end <= getSecond();
    const id = isOver ? subscribeRemindId.idPractice : 0;
    overallEventTarget.emit('Subscribe', { type: SubscribeType.homePractise, id });
    tellRed(RedPointType.home);
  };

  getRed(): boolean {
    return (
      sysData.sysFuncOpen.IsOpenFunction(Functions.PRACTICE) &&
      (this.isDone || this.getDecoRed().some(Boolean))
    );
  }
}
