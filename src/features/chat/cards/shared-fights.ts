import type { FightRecord } from '#messages/records/fight-record';
import { gameApi, MsgCode } from '#startup/game-api';
import type { CardData } from '#state/chat-cards';
import { type ChannelType, ChatBattleType, ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';

/** Seconds for which a shared fight can be seen. */
const SHARED_FOR = 6_220_800;

/** Fights that have been shared. Each is read once, however often its card comes into sight. */
export class SharedFights {
  readonly #fights = new Map<string, Promise<FightRecord | undefined>>();

  /** Nothing when nobody remembers it. */
  read({
    battleType = 0,
    dtMill = 0,
    targetId = 0,
  }: CardData<typeof ChatMsgType.BATTLE>): Promise<FightRecord | undefined> {
    const key = `${battleType} ${targetId} ${dtMill}`;
    const known = this.#fights.get(key) ?? readFightRecord(battleType, dtMill, targetId);
    this.#fights.set(key, known);
    return known;
  }
}

export async function readFightRecord(
  kind: number,
  dtMill: number,
  targetId: number,
): Promise<FightRecord | undefined> {
  const { chatApi } = gameApi;
  const read = {
    [ChatBattleType.LEARN]: chatApi.detailFightRead,
    [ChatBattleType.MANOR]: chatApi.manorFightRead,
    [ChatBattleType.ARENA]: chatApi.areanFightRead,
    [ChatBattleType.CROSS_ARENA]: chatApi.crossAreanFightRead,
    [ChatBattleType.PRATICE]: chatApi.homePractiseFightRead,
  }[kind];
  const result = await read?.(dtMill, targetId);
  return result?.code === MsgCode.OK ? result.data.record : undefined;
}

/** Puts a fight into the chat, where others can watch it. */
export function shareFight(
  { targetId, dtMill }: { targetId?: number; dtMill?: number },
  battleType: ChatBattleType,
  channel: ChannelType,
): void {
  const data = { dtMill, targetId, expireTime: getSecond() + SHARED_FOR, battleType };
  sysData.sysChat.openShareModeChatView(ChatMsgType.BATTLE, data, channel);
}
