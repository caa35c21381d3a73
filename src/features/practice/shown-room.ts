import type { PracticeRoom, PraticePointVo } from '#messages/records/practice';
import { gameApi, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

/** Whose room it is: the player's, somebody else's, or a common floor. */
export const RoomKind = { own: 1, other: 2, common: 3 } as const;
export type RoomKind = (typeof RoomKind)[keyof typeof RoomKind];

/** The room that the player looks at. */
export class ShownRoom {
  /** In which he is a guest; nothing while he looks at his own. */
  visited: PracticeRoom | undefined;
  readonly #own: () => PracticeRoom | undefined;
  #goal: PracticeRoom | undefined;

  constructor(own: () => PracticeRoom | undefined) {
    this.#own = own;
  }

  get room(): PracticeRoom | undefined {
    return this.visited ?? this.#own();
  }

  get nowInRoomType(): RoomKind {
    if (!this.visited) return RoomKind.own;
    return this.visited.rid ? RoomKind.common : RoomKind.other;
  }

  /** What an answer tells of a room, if he is still there. */
  takeVisited(room: PracticeRoom): void {
    const { uid = 0, rid = 0 } = this.visited ?? {};
    if (this.visited && uid === (room.uid ?? 0) && rid === (room.rid ?? 0)) this.#show(room);
  }

  // Going about

  #show(room: PracticeRoom | undefined): void {
    this.visited = room;
    overallEventTarget.emit('PraticeChangeRoom');
  }

  async #ask({ uid = 0, rid }: PracticeRoom): Promise<PracticeRoom | undefined> {
    const { praticeApi } = gameApi;
    const result = await (rid ? praticeApi.requestIntoLocalRoom(rid) : praticeApi.requestPratiseLooking(uid));
    return replyOf(result)?.detail;
  }

  /** False if it can't be reached, or the player has gone elsewhere meanwhile. */
  async #enter(place: PracticeRoom): Promise<boolean> {
    this.#goal = place;
    const room = await this.#ask(place);
    if (!room || this.#goal !== place) return false;
    this.#show(room);
    return true;
  }

  /** What is known of it shows at once. */
  async goHomeById(): Promise<boolean> {
    this.leave();
    await playerData.pratice.fetch();
    return !!this.room;
  }

  leave(): void {
    this.#goal = undefined;
    this.#show(undefined);
  }

  async goOtherHomeById(uid: number): Promise<boolean> {
    if (uid === playerData.getPlayerId()) return this.goHomeById();
    return this.#enter({ uid });
  }

  async goLocalHome(roomId: number): Promise<boolean> {
    return this.#enter({ rid: roomId });
  }

  /** To where a halo practises. */
  goTo({ rid, master }: PraticePointVo): Promise<boolean> {
    return rid ? this.goLocalHome(rid) : this.goOtherHomeById(master ?? playerData.getPlayerId());
  }

  async renewVisited(): Promise<void> {
    const room = this.visited && (await this.#ask(this.visited));
    if (room) this.takeVisited(room);
  }

  // What he can do there

  getMapZhenVoByTypeAndPoint(pos: number): PraticePointVo | undefined {
    return this.room?.points?.find(each => each.pos === pos);
  }

  /** Seconds until he may practise there again. */
  get pause(): number {
    return Math.max(0, (this.room?.cooldown ?? 0) - getSecond());
  }

  /** The master asks money of this player. */
  needPayManagerCost(): boolean {
    return (this.visited?.rate ?? 0) > 0;
  }

  /** In rooms of others one halo has to do. */
  canPratice(): boolean {
    const { points = [] } = this.visited ?? {};
    if (points.every(({ pid }) => pid !== playerData.getPlayerId())) return true;
    viewManage.showTips('已有阵法在这里修炼');
    return false;
  }
}
