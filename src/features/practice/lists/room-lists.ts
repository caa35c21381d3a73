import type { PracticeEntry } from '#messages/records/practice';
import { gameApi, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';

/** Of the lists of rooms: those of friends, others that have been found or kept, and the common floors. */
export const RoomPage = { friends: 0, found: 1, floors: 2 } as const;
export type RoomPage = (typeof RoomPage)[keyof typeof RoomPage];

interface Found {
  list?: PracticeEntry[];
  colist?: PracticeEntry[];
  time?: number;
}

/** Rooms that the player could visit. */
export class RoomLists {
  friendListData: PracticeEntry[] = [];
  findListData: PracticeEntry[] = [];
  keepListData: PracticeEntry[] = [];
  /** When he last looked for others. */
  findUpFlushTime = 0;
  commonListPraticeData: PracticeEntry[] = [];

  /** False without an answer. */
  async getRoomListByPage(page: RoomPage): Promise<boolean> {
    const { praticeApi } = gameApi;
    if (page === RoomPage.found) {
      const reply = replyOf(await praticeApi.requestFindAndKeepList());
      if (reply) this.#setFound(reply);
      return !!reply;
    }
    if (page === RoomPage.friends) {
      const reply = replyOf(await praticeApi.requestFriendList());
      if (reply) this.friendListData = reply.list ?? [];
      return !!reply;
    }
    const reply = replyOf(await praticeApi.requestPratiseLocal());
    if (reply) this.commonListPraticeData = reply.roomInfo ?? [];
    return !!reply;
  }

  #setFound({ list = [], colist = [], time = 0 }: Found): void {
    this.findListData = list;
    this.keepListData = colist;
    this.findUpFlushTime = time;
  }

  async flushPractiseList(): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestFlushPratice());
    if (reply) this.#setFound(reply);
    return !!reply;
  }

  isInKeepList(uid: number): boolean {
    return playerData.pratice.sPraticeData?.collect.includes(uid) ?? false;
  }

  /** Keeps a room in his list for 1, and takes it out for 2. */
  async keepPractise(uid: number, option: 1 | 2): Promise<boolean> {
    const reply = replyOf(await gameApi.praticeApi.requestKeepPratice(uid, option));
    const { sPraticeData: self } = playerData.pratice;
    if (!reply || !self) return false;
    const others = self.collect.filter(id => id !== uid);
    self.collect = option === 1 ? [...others, uid] : others;
    return true;
  }
}
