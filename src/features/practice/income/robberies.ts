import type { ItemChange } from '#messages/records/item-change';
import { PracticeRobber } from '#messages/records/practice';
import { CCLog } from '#startup/cc-log';
import { type Callback, gameApi, type ResultOf, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { getSecond, showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { PracticeEvent } from '../events';
import { RoomKind } from '../shown-room';

/** Of the calls for help that stand in the chat, those to a halo; and seconds for which one stands. */
const AT_MOUNT = 1;
const CALL = 300;

/** Nobody practises there any more. */
export const EMPTY = 620;

type Report = ResultOf<'area.homePractiseHandler.onPlunderOther' | 'area.homePractiseHandler.onPlunderComm'>;

/** Attacks on the halos of others. */
export class Robberies {
  /** Since when he fights for something of which he hasn't heard yet. */
  #since = 0;

  async robLocal(
    floor: number,
    point: number,
    done?: Callback<'area.homePractiseHandler.onPlunderCommStart'>,
  ) {
    this.#since = getSecond();
    return gameApi.praticeApi.requestRobLocalStart(floor, point, done);
  }

  async robOther(
    uid: number,
    point: number,
    done?: Callback<'area.homePractiseHandler.onPlunderOtherStart'>,
  ) {
    this.#since = getSecond();
    return gameApi.praticeApi.requestRobOtherStart(uid, point, done);
  }

  // `health` is what the robbed halo has left

  async robLocalUpToServer(floor: number, point: number, health: number): Promise<void> {
    const result = await gameApi.praticeApi.requestRobLocal(floor, point, health);
    const isThere = playerData.pratice.commonPraticeData?.roomId === floor;
    await this.#ended(result, health <= 0, isThere ? RoomKind.common : undefined, point);
  }

  async robOtherUpToServer(uid: number, point: number, health: number): Promise<void> {
    const result = await gameApi.praticeApi.requestRobOther(uid, point, health);
    const { pratice } = playerData;
    const visited = pratice.otherPraticeData?.uid === uid ? RoomKind.other : undefined;
    const kind = uid === playerData.getPlayerId() ? RoomKind.own : visited;
    await this.#ended(result, replyOf(result)?.status === 1, kind, point);
  }

  async #ended(result: Report, isOut: boolean, kind: RoomKind | undefined, point: number): Promise<void> {
    const { pratice } = playerData;
    const reply = replyOf(result);
    if (reply) this.#setRobber(reply);
    if (reply && isOut && kind) {
      pratice.removeHaloMapItemByPos(point, kind);
      overallEventTarget.emit('PraticeChangeRoom');
    }
    // Also of a halo that has held out, only the room tells what it has left.
    else await pratice.renew();
    if (this.#since > 0) await this.#askWhatCame(result.data?.errorCode);
  }

  /** Of these, an answer to a robbery brings only what has changed. */
  #setRobber(reply: Parameters<typeof PracticeRobber.complete>[0]): void {
    const { sPraticeData: self } = playerData.pratice;
    const changed = Object.entries(PracticeRobber.complete(reply)).filter(([, value]) => value);
    if (self) Object.assign(self, Object.fromEntries(changed));
  }

  /** Weakness goes with time. */
  async getDebuffInfo(): Promise<void> {
    const reply = replyOf(await gameApi.praticeApi.onReqPratiseDebuffInfo());
    const { sPraticeData: self } = playerData.pratice;
    if (!reply || !self) return;
    Object.assign(self, PracticeRobber.complete(reply));
    const { debuff, nextplunder: next } = self;
    CCLog(
      `debuff信息：有几层debuff:${debuff},下次可以掠夺的时间：${next},还剩下多少秒：${next - getSecond()}`,
    );
    overallEventTarget.emit('PraticeChangeRoom');
  }

  // Loot

  takeLoot({ status, award = [] }: { status?: number; award?: ItemChange[] }): void {
    void playerData.bag.resultData(award);
    this.#tell(award, status === 1);
  }

  /** What a robbery has brought; a halo that is out may have had nothing. */
  #tell(loot: readonly ItemChange[], isOut: boolean): void {
    this.#since = 0;
    if (loot.length > 0) showCommonReward(loot);
    else viewManage.showTips(isOut ? '对方的阵法离开了练功房' : '抢夺失败');
  }

  /** No news has come, or it got lost with the connection. The log has it, and the next login what is in the bag. */
  async #askWhatCame(fault: number | undefined): Promise<void> {
    const reply = replyOf(await gameApi.praticeApi.onFightLog());
    if (this.#since === 0) return;
    const { won, lost } = PracticeEvent;
    const news = reply?.log?.find(
      ({ event, time = 0 }) => (event === won || event === lost) && time >= this.#since,
    );
    const { event, num = 0 } = news ?? {};
    if (num > 0) gameApi.catchUp();
    if (news) this.#tell(num > 0 ? [{ itemId: ItemIdStatic.ItemIdPratice, amount: num }] : [], event === won);
    else if (fault === EMPTY) viewManage.showTips('法阵中没人修炼');
  }

  /** Others may attack the halo of this player. */
  callHelp(uid: number, halo: number): void {
    const call = { helpType: AT_MOUNT, expireTime: getSecond() + CALL, mountUid: uid, mountId: halo };
    sysData.sysChat.openShareModeChatView(ChatMsgType.ASK_HELP, call, undefined);
  }
}
