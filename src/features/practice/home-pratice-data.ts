import { scheduler } from '#engine/scheduler';
import type { ItemChange } from '#messages/records/item-change';
import type {
  PracticeDecoration,
  PracticePoint,
  PracticeRoom,
  PracticeSelf,
} from '#messages/records/practice';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { SubscribeType, subscribeRemindId } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils/server-time';
import { viewManage } from '#ui/views/view-manage';
import { pratice_deco_type } from './rows';
import { LONGEST, TIRED } from './rules';

declare module '#state/player-data' {
  interface PlayerData {
    pratice: HomePraticeData;
  }
}

/** Whose room it is: the player's, somebody else's, or a common floor. */
export const RoomKind = { own: 1, other: 2, common: 3 } as const;
export type RoomKind = (typeof RoomKind)[keyof typeof RoomKind];

type News = PracticeSelf & { detail?: PracticeRoom };

const UNDER_ATTACK = 703;
const isSame = (a: PracticeRoom | undefined, b: PracticeRoom): boolean =>
  !!a && (a.uid ?? 0) === (b.uid ?? 0) && (a.rid ?? 0) === (b.rid ?? 0);

/** What the player's halos do in practice rooms, and the room that he looks at. */
export class HomePraticeData {
  self: PracticeSelf = {};
  /** His own room, wherever he is. */
  home: PracticeRoom | undefined;
  /** The one that the screen shows. */
  room: PracticeRoom | undefined;
  /** Seconds that each halo has practised today; those under way come on top. */
  mountRecord: Readonly<Record<number, number>> = {};

  get kind(): RoomKind {
    if (this.room?.rid) return RoomKind.common;
    return !this.room || this.room.uid === playerData.getPlayerId() ? RoomKind.own : RoomKind.other;
  }

  /** Whatever a reply tells of the player and of a room. */
  take({ detail, myMount = [], debuff, debufftime, nextplunder, collect }: News): void {
    this.self = { myMount, debuff, debufftime, nextplunder, collect };
    if (detail) this.takeRoom(detail);
    this.initMountSubscribe();
    tellRed(RedPointType.home);
  }

  takeRoom(room: PracticeRoom): void {
    if (room.uid === playerData.getPlayerId()) this.home = room;
    if (isSame(this.room, room)) this.room = room;
    overallEventTarget.emit('PraticeChangeRoom');
  }

  // Going about

  #enter(room: PracticeRoom | undefined): boolean {
    if (!room) return false;
    this.room = room;
    this.takeRoom(room);
    return true;
  }

  /** Asks anew, and leaves the player where he is. */
  async fetch(): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestPractiseInfo({}));
    if (reply) this.take(reply);
    return !!reply;
  }

  async goHomeById(): Promise<boolean> {
    return (await this.fetch()) && this.#enter(this.home);
  }

  async goOtherHomeById(uid: number): Promise<boolean> {
    if (uid === playerData.getPlayerId()) return this.goHomeById();
    return this.#enter(replyOf(await gameApi.praticeApi.requestPratiseLooking({ uid }))?.detail);
  }

  async goLocalHome(roomId: number): Promise<boolean> {
    return this.#enter(replyOf(await gameApi.praticeApi.requestIntoLocalRoom({ roomId }))?.detail);
  }

  /** To where a halo practises. */
  goTo({ rid, master }: PracticePoint): Promise<boolean> {
    return rid ? this.goLocalHome(rid) : this.goOtherHomeById(master ?? playerData.getPlayerId());
  }

  /** The room that is shown, as it is now. */
  async renew(): Promise<void> {
    const { room } = this;
    if (!room || this.kind === RoomKind.own) await this.fetch();
    else if (room.rid) await this.goLocalHome(room.rid);
    else await this.goOtherHomeById(room.uid!);
  }

  // Halos

  /** Where a halo of the player practises. */
  isIncomeing(halo: number): PracticePoint | undefined {
    return this.self.myMount?.find(({ mid }) => mid === halo);
  }

  getMapZhenVoByTypeAndPoint(pos: number): PracticePoint | undefined {
    return this.room?.points?.find(each => each.pos === pos);
  }

  /** Seconds until the player may practise again in the room that is shown. */
  get pause(): number {
    return Math.max(0, (this.room?.cooldown ?? 0) - getSecond());
  }

  /** In rooms of others one halo has to do. */
  canPratice(): boolean {
    const { points = [] } = this.room ?? {};
    if (this.kind === RoomKind.own || points.every(({ pid }) => pid !== playerData.getPlayerId()))
      return true;
    viewManage.showTips('已有阵法在这里修炼');
    return false;
  }

  async begin(mid: number, pos: number, fee = 0): Promise<boolean> {
    const { uid = 0, rid = 0 } = this.room ?? {};
    const { praticeApi } = gameApi;
    const ways = {
      [RoomKind.own]: () => praticeApi.requestBeginPratise({ mid, pos }),
      [RoomKind.common]: () => praticeApi.requestBeginPratiseLocal({ room: rid, mid, pos }),
      [RoomKind.other]: () =>
        praticeApi.requestBeginPratiseInOther({ uid, mid, pos, mcost: fee, mflag: Number(fee > 0) }),
    };
    const reply: (News & { costList?: ItemChange[] }) | undefined = replyOf(await ways[this.kind]());
    if (!reply) {
      // Somebody else may stand there by now.
      void this.renew();
      return false;
    }
    if (reply.costList) void playerData.bag.resultData(reply.costList);
    this.take(reply);
    return true;
  }

  /** Ends a practice; gives what it has brought. */
  async collect({ mid = 0, rid }: PracticePoint) {
    const { praticeApi } = gameApi;
    const result = await (rid
      ? praticeApi.requestCommonEndPratise({ mid })
      : praticeApi.requestEndPratise({ mid }));
    if (result.code !== MsgCode.OK) {
      if (result.data?.errorCode === UNDER_ATTACK) viewManage.showTips('正在被掠夺中，无法领取奖励');
      return undefined;
    }
    const { award = [], lv = 0, exp = 0 } = result.data;
    void playerData.bag.resultData(award.filter(({ newAmount }) => newAmount !== undefined));
    this.strengthen(mid, lv, exp);
    this.take(result.data);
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
    const reply = replyOf(await gameApi.praticeApi.requestShowMount({ mount }));
    if (reply && this.home) this.takeRoom({ ...this.home, mount: reply.mount });
    return !!reply;
  }

  // Time

  async getMountTime(): Promise<void> {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.PRACTICE)) return;
    const reply = replyOf(await gameApi.praticeApi.onReqPratiseMountTime({}));
    if (reply) this.mountRecord = reply.mountRecord ?? {};
  }

  getHaloPraticeTime(halo: number): string {
    const seconds = this.mountRecord[halo] ?? 0;
    const words = seconds >= TIRED ? '12小时，收益衰减' : `${Math.floor(seconds / 60)}分钟`;
    return `<color=#493024>今日累计已领悟</color><color=#493024>${words}</color>`;
  }

  /** Weakness goes with time. */
  async getDebuffInfo(): Promise<void> {
    const reply = replyOf(await gameApi.praticeApi.onReqPratiseDebuffInfo({}));
    if (reply) this.take(reply);
  }

  // Reminders

  /** When the last halo has practised as long as it can; 0 when none does. */
  get #end(): number {
    return Math.max(0, ...(this.self.myMount ?? []).map(({ time = 0 }) => time + LONGEST));
  }

  get isDone(): boolean {
    return this.self.myMount?.some(({ time = 0 }) => time + LONGEST <= getSecond()) ?? false;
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
    this.takeRoom({
      ...home,
      buff,
      deco: [...others, { ...this.getDecoInfo(decoration.id!), ...decoration }],
    });
  }

  async raiseDecoration(id: number): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestPratiseDecoUpgrade({ id }));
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
  async fixDecoration(id: number): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestPratiseDefaultDeco({ id }));
    if (!reply || !this.home) return false;
    const ndeco = this.home.ndeco?.map(each => (each === reply.lastid ? id : each));
    this.takeRoom({ ...this.home, ndeco, buff: reply.buff });
    return true;
  }

  /** So far from the middle of an area; away with it for 0. */
  async placeDecoration(id: number, pos: number, x = 0, y = 0): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestPratiseDecoChange({ id, pos, x, y }));
    if (!reply) return false;
    const { buff, ...decoration } = reply;
    this.#change({ pos: 0, x: 0, y: 0, ...decoration }, buff);
    return true;
  }
}
