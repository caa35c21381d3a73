import type { ReplyOf } from '#messages/routes';
import { CCWarn } from '#startup/cc-log';
import { type Callback, gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { Relation } from './relation';

declare module '#state/player-data' {
  interface PlayerData {
    friendData: FriendData;
  }
}

/** So many friends are asked for; nobody has more. */
const MOST = 100;

type FriendPage = ReplyOf<'area.friendHandler.getFriends'>;

/** The player's friends, as they were when somebody last asked for them. */
export class FriendData {
  static readonly DEL_FRIEND = 'DEL_FRIEND';
  data: FriendPage | null = null;

  /** Positions count from 1. What is known stays when the server does not answer. */
  async getFriends(startPos: number, endPos: number, callback?: Callback<'area.friendHandler.getFriends'>) {
    const result = await gameApi.friendApi.getFriends(startPos, endPos);
    if (result.code === MsgCode.OK) this.data = result.data;
    else CCWarn('获取好友列表失败:', result.msg ?? result.data);
    callback?.(result);
    return result;
  }

  /** All of them, for later questions. */
  async fetch(): Promise<void> {
    await this.getFriends(1, MOST);
  }

  /** False as long as the friends are not known; asking brings them. */
  isMyFriend(playerId: number): boolean {
    if (!this.data) {
      void this.fetch();
      return false;
    }
    const entry = this.data.list?.find(({ showInfo }) => showInfo?.id === playerId);
    return entry?.relate === Relation.friend;
  }

  isRedTille(): boolean {
    return this.redHasApply() || this.redHasCoin();
  }

  redHasApply(): boolean {
    return playerData.redData.getRedDataByType(RedPointType.friendAdd) > 0;
  }

  redHasCoin(): boolean {
    return playerData.redData.getRedDataByType(RedPointType.friendSend) > 0;
  }

  /** The server has deleted the friend already. */
  delMyFriend(playerId: number): void {
    const { data } = this;
    const index = data?.list?.findLastIndex(({ showInfo }) => showInfo?.id === playerId) ?? -1;
    if (!data?.list || index < 0) return;
    data.list.splice(index, 1);
    data.total = (data.total ?? 0) - 1;
    overallEventTarget.emit(FriendData.DEL_FRIEND);
  }

  /** Friends who have had no coins today. */
  getsendCoinList(): number[] {
    const { data } = this;
    if (!data) return [];
    data.sendCoins ??= [];
    const sent = data.sendCoins;
    return (data.list ?? [])
      .map(({ showInfo }) => showInfo?.id ?? 0)
      .filter(playerId => !sent.includes(playerId));
  }
}
