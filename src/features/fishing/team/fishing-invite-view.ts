/*
 * Shows an invitation from a friend or an application to the player's team, counts down and sends
 * the answer. chatData alone decides between the two: setDataFromChat fills it, setData doesn't
 * touch it. Either has to be called before start, which sets the head just once from info.
 */
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import type { ChatRecord } from '#messages/records/chat';
import type { PlayerShow } from '#messages/records/player-show';
import { showErrorTips } from '#startup/error-utils';
import { gameApi, outcomeOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { getSecond } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { ViewObject } from '#ui/views/view-object';
import { audit } from './audit';

const { CrossFishPlay } = CommonTeamType;

/** A friend calls the player to the pond, or somebody asks to come to the player's team. It closes by itself. */
export class FishingInviteView extends ViewObject {
  comHead = ref(CommonHead);
  txtDesc = ref(RichText);
  /** Seconds for which it shows. */
  duration = 10;
  chatData: ChatRecord | null = null;
  info: PlayerShow | null = null;
  teamId = 0;
  endTime = 0;

  setData(info: PlayerShow, teamId: number): void {
    this.info = info;
    this.teamId = teamId;
  }

  setDataFromChat(message: ChatRecord, teamId: number): void {
    this.chatData = message;
    this.setData(message.showInfo ?? {}, teamId);
  }

  override start(): void {
    this.endTime = getSecond() + this.duration;
    const { id, head, role_type } = this.info ?? {};
    this.comHead.init(id, head, 0, role_type);
    this.schedule(this.#tick, 1);
    // The scheduled ticks begin a second later, so this one fills in the text at once: with a
    // duration of 10 it reads 10S, then counts down.
    this.#tick();
  }

  #tick = (): void => {
    const left = this.endTime - getSecond();
    const name = escapeRichText(plainText(this.info?.name ?? ''));
    this.txtDesc.text = `${name}申请一起钓鱼<color=#659737>（${Math.max(0, left)}S）</color>`;
    if (left > 0) return;
    this.unschedule(this.#tick);
    this.close();
  };

  /** An invitation leads to the friend's team, an application into the player's. */
  async btnConfirmClick(): Promise<void> {
    await (this.chatData ? this.onInvite() : this.onAgree());
  }

  async btnRejectClick(): Promise<void> {
    if (this.chatData) this.close();
    else await this.onReject();
  }

  async onAgree(): Promise<void> {
    await audit(this.info?.id ?? 0, true);
    // The countdown may have closed the view while the answer was under way.
    if (this.valid) this.close();
  }

  async onReject(): Promise<void> {
    await audit(this.info?.id ?? 0, false);
    if (this.valid) this.close();
  }

  async onInvite(): Promise<void> {
    const { fishingData, teamData } = playerData;
    if (fishingData.isInTeam) {
      this.viewManage.showTips('已在队伍中');
      return;
    }
    const { serverId } = fishingData;
    const result = await gameApi.teamApi.reqApplyTeam(serverId, CrossFishPlay, this.teamId, 1);
    // A refusal is explained by its error code. After any outcome but 'done' the view stays open
    // until its time is up.
    if (outcomeOf(result) === 'refused') showErrorTips(result.data?.errorCode, '无法加入队伍');
    if (outcomeOf(result) !== 'done') return;
    // Fetched before the view closes, as it is still needed afterwards.
    const { viewManage } = this;
    // What it asked is answered.
    if (this.valid) this.close();
    // With the main view already there, fetching the new team is enough. Otherwise the view is
    // opened, and skipGuide4Chat is set first so that it can be read from the beginning.
    if (viewManage.getViewByName('FishingMainView')) await teamData.reqSelfTeam(CrossFishPlay, serverId);
    else {
      fishingData.skipGuide4Chat = true;
      viewManage.open(DRD.viewObject.fishingMainView);
    }
  }
}
