import { GameRoute } from '#messages/game-route';
import type { RedPacketRecord } from '#messages/records/red-packet';
import type { ReplyOf } from '#messages/routes';
import { type Callback, gameApi, MsgCode, outcomeOf, type Result, requestTo } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { isTeamChannel, teamKindOf } from './channels';

declare module '#startup/game-api' {
  interface GameApi {
    chatApi: ChatApi;
  }
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    /** Nobody has got the player's message. */
    ChatRefused: [message: { type: number; content: string; voice: string }];
    ReflushChat: [];
  }
}

type Records = ReplyOf<'area.areaHandler.getChatRecord'>;
type RecordsCallback = (result: Result<Records>) => void;

/** As many of the latest messages of a channel as the client asks for. */
const LINES = 100;

export class ChatApi {
  /** `toPlayerId` is 0 but in private chat. */
  chat(
    type: number,
    content: string,
    toPlayerId: number,
    voice: string,
    callback?: Callback<'area.areaHandler.chat'>,
  ) {
    return gameApi.request(GameRoute.area_areaHandler_chat, { type, content, toPlayerId, voice }, result => {
      if (outcomeOf(result) === 'refused') overallEventTarget.emit('ChatRefused', { type, content, voice });
      callback?.(result);
    });
  }

  /** `targetId` is the partner of a private conversation, else 0. */
  getChatRecord(type: number, targetId: number, callback: RecordsCallback): void {
    if (type === ChannelType.SYSTEM) playerData.chatData.chatSystemService?.getSystemChatList(callback);
    else if (isTeamChannel(type)) playerData.teamData.getTeamBroadcasts(teamKindOf(type), callback);
    else if (type === ChannelType.SINGLE && targetId === 0) callback({ code: MsgCode.OK, data: {} });
    else this.fetchRecords(type, targetId, callback);
  }

  fetchRecords(type: number, targetId: number, callback: RecordsCallback) {
    const body = { type, startPos: 1, endPos: LINES, targetId };
    return gameApi.request(GameRoute.area_areaHandler_getChatRecord, body, callback);
  }

  /** No message is agreed for it yet: until there is one it throws. Cards go as chat messages. */
  shareSend(
    type: number,
    typeEx: number,
    id: number,
    val: number,
    str: string,
    callback?: (result: Result<object>) => void,
  ) {
    const body = { type, typeEx, id, val, str };
    return gameApi.request(GameRoute.area_areaHandler_shareSend, body, callback, true);
  }

  getPrivateChat = requestTo(GameRoute.area_areaHandler_getPrivateChat);

  // Fights that others have shared

  detailFightRead = fightRead(GameRoute.area_arenaHandler_detailFightRead);
  manorFightRead = fightRead(GameRoute.area_homeManorHandler_onDetailFightRead);
  areanFightRead = fightRead(GameRoute.area_arenaHandler_arenaGetRecordRead);
  crossAreanFightRead = fightRead(GameRoute.cross_crossArenaHandler_getRecordRead);
  homePractiseFightRead = fightRead(GameRoute.area_homePractiseHandler_onDetailFightRead);

  /** Nothing when the server does not answer. */
  async onReqRedPacketData(): Promise<RedPacketRecord[] | undefined> {
    const reply = await gameApi.ask(GameRoute.area_areaHandler_redpacketList, {});
    return reply && (reply.list ?? []);
  }
}

type ReadRoute =
  | 'area.arenaHandler.detailFightRead'
  | 'area.homeManorHandler.onDetailFightRead'
  | 'area.arenaHandler.arenaGetRecordRead'
  | 'cross.crossArenaHandler.getRecordRead'
  | 'area.homePractiseHandler.onDetailFightRead';

/** All of them hold the fight in `record`. */
type FightReply = ReplyOf<'area.arenaHandler.detailFightRead'>;

function fightRead(route: ReadRoute) {
  return (
    dtMill: number,
    targetId: number,
    callback?: (result: Result<FightReply>) => void,
  ): Promise<Result<FightReply>> => gameApi.request(route, { targetId, dtMill }, callback);
}
