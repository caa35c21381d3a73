import {
  OtherPractice,
  PracticeRoom,
  type PraticeMountVo,
  type PraticePointVo,
} from '#messages/records/practice';
import { gameApi, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { ROOM_PAUSE } from './rules';

/** Whose room it is: the player's, somebody else's, or a common floor. */
export const RoomKind = { own: 1, other: 2, common: 3 } as const;
export type RoomKind = (typeof RoomKind)[keyof typeof RoomKind];

/** What a pause before the next practice belongs to: the room of a player, or a common floor. */
export const praticeCdType = { myself: 1, local: 2 } as const;
export type praticeCdType = (typeof praticeCdType)[keyof typeof praticeCdType];

/** Whom a master asks for money. */
const Payer = { all: 0, guild: 1, friends: 2, friendsOfGuild: 3 } as const;

type Room = ReturnType<typeof PracticeRoom.complete>;
type OtherRoom = ReturnType<typeof OtherPractice.complete>;
type CommonFloor = Room & { roomId: number };

/** The room that the player looks at. */
export class ShownRoom {
  /** One of them while he is a guest there. */
  otherPraticeData: OtherRoom | undefined;
  commonPraticeData: CommonFloor | undefined;
  /** 0 while no room is open. */
  nowInRoomType: RoomKind | 0 = 0;
  /** Counts where he has set out for: an answer that he no longer waits for takes him nowhere. */
  #goals = 0;

  /** What is known of the room of a kind. */
  roomOf(kind: RoomKind | 0): Room | undefined {
    if (kind === RoomKind.own) return playerData.pratice.sPraticeData;
    return kind === RoomKind.other ? this.otherPraticeData : this.commonPraticeData;
  }

  get room(): Room | undefined {
    return this.roomOf(this.nowInRoomType);
  }

  // Going about

  #show(kind: RoomKind | 0, other?: OtherRoom, common?: CommonFloor): void {
    this.nowInRoomType = kind;
    this.otherPraticeData = other;
    this.commonPraticeData = common;
    overallEventTarget.emit('PraticeChangeRoom');
  }

  async #askOther(uid: number): Promise<OtherRoom | undefined> {
    const reply = replyOf(await gameApi.praticeApi.requestPratiseLooking(uid));
    return reply && { ...OtherPractice.complete(reply), uid };
  }

  async #askFloor(roomId: number): Promise<CommonFloor | undefined> {
    const reply = replyOf(await gameApi.praticeApi.requestIntoLocalRoom(roomId));
    return reply && { ...PracticeRoom.complete(reply), roomId };
  }

  /** What is known of the player's own room shows at once. */
  showOwn(): void {
    this.#goals++;
    this.#show(RoomKind.own);
  }

  leave(): void {
    this.#goals++;
    this.#show(0);
  }

  /** False if the room can't be reached, or the player has gone elsewhere meanwhile. */
  async goOtherHomeById(uid: number): Promise<boolean> {
    if (uid === playerData.getPlayerId()) return playerData.pratice.goHomeById();
    const goal = ++this.#goals;
    const room = await this.#askOther(uid);
    const { friendData } = playerData;
    // Whether he has to pay there may depend on who his friends are.
    if (room && room.limit >= Payer.friends && !friendData.data) await friendData.fetch();
    if (!room || goal !== this.#goals) return false;
    this.#show(RoomKind.other, room);
    return true;
  }

  async goLocalHome(floor: number): Promise<boolean> {
    const goal = ++this.#goals;
    const room = await this.#askFloor(floor);
    if (!room || goal !== this.#goals) return false;
    this.#show(RoomKind.common, undefined, room);
    return true;
  }

  /** To where a halo practises: on a floor, or with a master. */
  goTo(floor = 0, master = 0): Promise<boolean> {
    return floor ? this.goLocalHome(floor) : this.goOtherHomeById(master || playerData.getPlayerId());
  }

  isIn(floor = 0, master = 0): boolean {
    if (floor) return this.commonPraticeData?.roomId === floor;
    if (master && master !== playerData.getPlayerId()) return this.otherPraticeData?.uid === master;
    return this.nowInRoomType === RoomKind.own;
  }

  /** The room of others in which the player is, if he is still there when the answer comes. */
  async renewVisited(): Promise<void> {
    const { otherPraticeData: { uid = 0 } = {}, commonPraticeData: { roomId = 0 } = {} } = this;
    const other = uid ? await this.#askOther(uid) : undefined;
    const floor = roomId ? await this.#askFloor(roomId) : undefined;
    if (other && this.otherPraticeData?.uid === uid) this.#show(RoomKind.other, other);
    if (floor && this.commonPraticeData?.roomId === roomId) this.#show(RoomKind.common, undefined, floor);
  }

  // What an answer tells of the room; the rest stays

  setOtherRoomInfo(detail: PracticeRoom): void {
    if (this.otherPraticeData) this.#show(RoomKind.other, { ...this.otherPraticeData, ...detail });
  }

  setCommonRoomInfo(detail: PracticeRoom): void {
    if (this.commonPraticeData)
      this.#show(RoomKind.common, undefined, { ...this.commonPraticeData, ...detail });
  }

  removeHaloMapItemById(halo: number, kind: RoomKind): void {
    const own = playerData.getPlayerId();
    this.#removePoint(kind, ({ mid, pid }) => mid === halo && pid === own);
  }

  removeHaloMapItemByPos(point: number, kind: RoomKind): void {
    this.#removePoint(kind, ({ pos }) => pos === point);
  }

  #removePoint(kind: RoomKind, hasGone: (point: PraticePointVo) => boolean): void {
    const room = this.roomOf(kind);
    if (room) room.myRoom = room.myRoom.filter(point => !hasGone(point));
  }

  // What he can do there

  getMapZhenVoByTypeAndPoint(kind: RoomKind | 0, point: number): PraticePointVo | undefined {
    return this.roomOf(kind)?.myRoom.find(({ pos }) => pos === point);
  }

  /** Seconds until he may practise there again. */
  isInCding(id: number, kind: praticeCdType): number {
    const { playrecord, commrecord } = playerData.pratice.sPraticeData ?? {};
    const left = (kind === praticeCdType.local ? commrecord : playrecord)?.[id] ?? 0;
    return left + ROOM_PAUSE - getSecond();
  }

  /** The same for the room that he looks at. */
  get pause(): number {
    const { otherPraticeData: other, commonPraticeData: floor } = this;
    if (other) return this.isInCding(other.uid, praticeCdType.myself);
    return floor ? this.isInCding(floor.roomId, praticeCdType.local) : 0;
  }

  /** One of his halos that practises with this master or on this floor. */
  isInRoom(id: number): PraticeMountVo | undefined {
    return playerData.pratice.sPraticeData?.myMount.find(({ room, pid }) => (room || pid) === id);
  }

  /** The master asks money of this player. */
  needPayManagerCost(): boolean {
    const { open, limit, guildId, uid = 0 } = this.otherPraticeData ?? {};
    if (open !== 1) return false;
    const own = playerData.guild.isguild.guildId;
    const isMate = own > 0 && own === guildId;
    const isFriend = playerData.friendData.isMyFriend(uid);
    if (limit === Payer.all) return true;
    if (limit === Payer.guild) return isMate;
    if (limit === Payer.friends) return isFriend;
    return limit === Payer.friendsOfGuild && isMate && isFriend;
  }

  /** In rooms of others one halo has to do. */
  canPratice(kind: RoomKind | 0): boolean {
    const { myRoom = [] } = (kind !== RoomKind.own && this.roomOf(kind)) || {};
    if (myRoom.every(({ pid }) => pid !== playerData.getPlayerId())) return true;
    viewManage.showTips('已有阵法在这里修炼');
    return false;
  }
}
