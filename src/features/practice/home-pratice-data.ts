import { scheduler } from '#engine/scheduler';
import type { ItemChange } from '#messages/records/item-change';
import type {
  PracticeDecoration,
  PracticeRoom,
  PracticeSelf,
  PraticePointVo,
} from '#messages/records/practice';
import { type Callback, gameApi, MsgCode, type ResultOf, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { type Lent, lend } from '#state/parts';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { SubscribeType, subscribeRemindId } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { pratice_deco_type } from './rows';
import { LONGEST, TIRED } from './rules';
import { RoomKind, ShownRoom } from './shown-room';

declare module '#state/player-data' {
  interface PlayerData {
    pratice: HomePraticeData;
  }
}

type News = PracticeSelf & { detail?: PracticeRoom };

type Robbed = ResultOf<'area.homePractiseHandler.onPlunderOther'>;

const UNDER_ATTACK = 703;

export interface HomePraticeData extends Lent<ShownRoom> {}

/** The player's own room, and what his halos do, wherever they are. */
// biome-ignore lint/suspicious/noUnsafeDeclarationMerging: `lend` brings what the part has
export class HomePraticeData {
  sPraticeData: PracticeSelf = {};
  home: PracticeRoom | undefined;
  /** Seconds that each halo has practised today. */
  mountRecord: Readonly<Record<number, number>> = {};

  constructor() {
    lend(this, new ShownRoom(() => this.home));
  }

  /** Whatever a reply tells of the player and of a room. */
  setPraticeData({ detail, myMount = [], debuff, debufftime, nextplunder, collect }: News): void {
    this.sPraticeData = { myMount, debuff, debufftime, nextplunder, collect };
    if (detail) this.setRoomInfo(detail);
    // Also when the room is one that nobody looks at: his halos show everywhere.
    overallEventTarget.emit('PraticeChangeRoom');
    this.initMountSubscribe();
    tellRed(RedPointType.home);
  }

  setRoomInfo(room: PracticeRoom): void {
    if (room.uid === playerData.getPlayerId()) {
      this.home = room;
      overallEventTarget.emit('PraticeChangeRoom');
    } else this.takeVisited(room);
  }

  async fetch(): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestPractiseInfo());
    if (reply) this.setPraticeData(reply);
    return !!reply;
  }

  /** His own state, and the room in which he is a guest. */
  async renew(): Promise<void> {
    await Promise.all([this.fetch(), this.renewVisited()]);
  }

  // Halos

  /** Where a halo of the player practises. */
  isIncomeing(halo: number): PraticePointVo | undefined {
    return this.sPraticeData.myMount?.find(({ mid }) => mid === halo);
  }

  /** True when it practises, also after a lost answer. */
  async begin(mid: number, pos: number, fee = 0): Promise<boolean> {
    const { uid = 0, rid = 0 } = this.room ?? {};
    const { praticeApi } = gameApi;
    const ways = {
      [RoomKind.own]: () => praticeApi.requestBeginPratise(mid, pos),
      [RoomKind.common]: () => praticeApi.requestBeginPratiseLocal(rid, mid, pos),
      [RoomKind.other]: () => praticeApi.requestBeginPratiseInOther(uid, mid, pos, fee, Number(fee > 0)),
    };
    const reply: (News & { costList?: ItemChange[] }) | undefined = replyOf(await ways[this.nowInRoomType]());
    if (!reply) {
      // Somebody else may stand there by now.
      await this.renew();
      return this.isIncomeing(mid) !== undefined;
    }
    if (reply.costList) void playerData.bag.resultData(reply.costList);
    this.setPraticeData(reply);
    return true;
  }

  /** Ends a practice; gives what it has brought. */
  async endPraticeToGetGift({ mid = 0, rid }: PraticePointVo) {
    const { praticeApi } = gameApi;
    const result = await (rid ? praticeApi.requestCommonEndPratise(mid) : praticeApi.requestEndPratise(mid));
    if (result.code !== MsgCode.OK) {
      if (result.data?.errorCode === UNDER_ATTACK) viewManage.showTips('正在被掠夺中，无法领取奖励');
      return undefined;
    }
    const { award = [], lv = 0, exp = 0 } = result.data;
    void playerData.bag.resultData(award.filter(({ newAmount }) => newAmount !== undefined));
    this.strengthen(mid, lv, exp);
    this.setPraticeData(result.data);
    void this.getMountTime();
    return award;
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
    if (reply && this.home) this.setRoomInfo({ ...this.home, mount: reply.mount });
    return !!reply;
  }

  // Robberies: `health` is what the robbed halo has left

  robLocal(floor: number, point: number, done?: Callback<'area.homePractiseHandler.onPlunderCommStart'>) {
    return gameApi.praticeApi.requestRobLocalStart(floor, point, done);
  }

  robOther(uid: number, point: number, done?: Callback<'area.homePractiseHandler.onPlunderOtherStart'>) {
    return gameApi.praticeApi.requestRobOtherStart(uid, point, done);
  }

  robLocalUpToServer(floor: number, point: number, health: number, done?: (result: Robbed) => void) {
    return this.#robbed(gameApi.praticeApi.requestRobLocal(floor, point, health, done));
  }

  robOtherUpToServer(uid: number, point: number, health: number, done?: (result: Robbed) => void) {
    return this.#robbed(gameApi.praticeApi.requestRobOther(uid, point, health, done));
  }

  async #robbed(asked: Promise<Robbed>): Promise<Robbed> {
    const result = await asked;
    const reply = replyOf(result);
    if (reply) this.setPraticeData(reply);
    else void this.renew();
    return result;
  }

  // Time

  async getMountTime(): Promise<void> {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.PRACTICE)) return;
    const reply = replyOf(await gameApi.praticeApi.onReqPratiseMountTime());
    if (reply) this.mountRecord = reply.mountRecord ?? {};
  }

  getHaloPraticeTime(halo: number): string {
    const seconds = this.mountRecord[halo] ?? 0;
    const words = seconds >= TIRED ? '12小时，收益衰减' : `${Math.floor(seconds / 60)}分钟`;
    return `<color=#493024>今日累计已领悟</color><color=#493024>${words}</color>`;
  }

  /** Weakness goes with time. */
  async getDebuffInfo(): Promise<void> {
    const reply = replyOf(await gameApi.praticeApi.onReqPratiseDebuffInfo());
    if (reply) this.setPraticeData(reply);
  }

  // Reminders

  /** When the last halo has practised as long as it can; 0 when none does. */
  get #end(): number {
    return Math.max(0, ...(this.sPraticeData.myMount ?? []).map(({ time = 0 }) => time + LONGEST));
  }

  get isDone(): boolean {
    return this.sPraticeData.myMount?.some(({ time = 0 }) => time + LONGEST <= getSecond()) ?? false;
  }

  initMountSubscribe(): void {
    this.clearSubscribe();
    this.#remind();
    const left = this.#end - getSecond();
    if (left > 0) scheduler.add(this, this.#remind, left);
  }

  clearSubscribe(): void {
    scheduler.cancel(this, this.#remind);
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

  // Decorations

  getDecoInfo(decoration: number): PracticeDecoration | undefined {
    return this.home?.deco?.find(({ id }) => id === decoration);
  }

  getAllDecoStarById(id: number): number {
    return this.getDecoInfo(id)?.star ?? 0;
  }

  /** Whether it stands in the room. */
  isShown(id: number): boolean {
    return (this.home?.ndeco?.includes(id) ?? false) || (this.getDecoInfo(id)?.pos ?? 0) > 0;
  }

  canRaise(id: number): boolean {
    const row = sysData.sysHome.getPratiseDecoraStarConf(id, this.getAllDecoStarById(id) + 1);
    return !!row && playerData.bag.getAmount(row.consume[0]) >= row.consume[1];
  }

  /** Kinds of decorations of which one could be unlocked or raised. */
  getDecoRed(): boolean[] {
    return Object.values(pratice_deco_type).map(type =>
      sysData.sysHome.getPratiseDecoraConfByType(type).some(({ id }) => this.canRaise(id)),
    );
  }

  #change(decoration: PracticeDecoration, buff: number[] | undefined): void {
    const { home } = this;
    if (!home) return;
    const others = (home.deco ?? []).filter(({ id }) => id !== decoration.id);
    this.setRoomInfo({
      ...home,
      buff,
      deco: [...others, { ...this.getDecoInfo(decoration.id!), ...decoration }],
    });
  }

  async upgradeDeco(id: number): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestPratiseDecoUpgrade(id));
    if (!reply) return false;
    const { costList, star = 1, buff } = reply;
    void playerData.bag.resultData(costList);
    const worthAt = (level: number) => sysData.sysHome.getPratiseDecorateAttrConf(level)?.strength ?? 0;
    playerData.attr.addOrreduce(worthAt(star) - worthAt(star - 1));
    this.#change({ id, star }, buff);
    tellRed(RedPointType.home);
    return true;
  }

  /** On its fixed place. */
  async showDefaultDeco(id: number): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestPratiseDefaultDeco(id));
    if (!reply || !this.home) return false;
    const ndeco = this.home.ndeco?.map(each => (each === reply.lastid ? id : each));
    this.setRoomInfo({ ...this.home, ndeco, buff: reply.buff });
    return true;
  }

  /** So far from the middle of an area; away with it for 0. */
  async placeDecoration(id: number, pos: number, x = 0, y = 0): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestPratiseDecoChange(pos, id, x, y));
    if (!reply) return false;
    const { buff, ...decoration } = reply;
    this.#change({ pos: 0, x: 0, y: 0, ...decoration }, buff);
    return true;
  }
}
