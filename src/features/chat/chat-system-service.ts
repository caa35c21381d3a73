/*
 * Sends the tips that fit the player's stage, some at the start and then one at each interval, and
 * keeps them in `msgList`. `start` puts the service into `chatData`, through which `ChatApi` asks
 * it for the records of the system channel. Those join the server's messages with the kept tips.
 */
import { Component } from '#engine/component';
import type { ChatRecord } from '#messages/records/chat';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { getSecond, pick } from '#state/utils';
import { receiveChat } from './receive-chat';
import { TipTime } from './rows';

type Records = { code: typeof MsgCode.OK; data: { records: ChatRecord[] } };

/** The game's own voice in the system channel: tips for where the player is. It lives with the home screen. */
export class ChatSystemService extends Component {
  readonly msgList: ChatRecord[] = [];
  /** Seconds. */
  systemTextInterval = 1800;
  systemTextDt = 0;

  override start(): void {
    // During a restart it neither registers itself nor gives the first tips.
    if (playerData.isRestarting) return;
    playerData.chatData.chatSystemService = this;
    for (const text of this.getSystemTextList(TipTime.start)) this.sendSystemChatMsg(text);
  }

  override update(dt: number): void {
    this.systemTextDt += dt;
    if (this.systemTextDt < this.systemTextInterval) return;
    // Starts from 0 and drops the excess: a step to 1803 does not bring the next tip 3 seconds
    // sooner.
    this.systemTextDt = 0;
    const text = pick(this.getSystemTextList());
    if (text) this.sendSystemChatMsg(text);
  }

  /** What the server has told, then the tips; without an answer the tips alone. */
  getSystemChatList(callback: (result: Records) => void): void {
    gameApi.chatApi.fetchRecords(ChannelType.SYSTEM, 0, ({ code, data }) => {
      const told = (code === MsgCode.OK && data.records) || [];
      callback({ code: MsgCode.OK, data: { records: [...told, ...this.msgList] } });
    });
  }

  /**
   * A range includes its start but not its end, so adjoining ranges never both match a stage.
   */
  getSystemTextList(space: TipTime = TipTime.now): string[] {
    const stage = playerData.role._roleData.stageId ?? 0;
    return sysData.sysChat.chatSystemRefs
      .filter(({ range: [from, to], ...row }) => row.space === space && from <= stage && stage < to)
      .map(({ name }) => name);
  }

  sendSystemChatMsg(content: string): void {
    const showInfo = { name: '小助手', head: '4', id: 9999 };
    const record: ChatRecord = { showInfo, dtMill: getSecond(), type: ChannelType.SYSTEM, content };
    this.msgList.push(record);
    receiveChat(record);
  }
}
