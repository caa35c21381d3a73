import { componentClass } from '#engine/registry';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';

/** Seconds between two looks while the boxes are there, and the least ever. */
const PACE = 10;

/** The hunt for boxes: before it, on, or over. `time` is the wait for its start in seconds. */
interface BoxStatus {
  status: number;
  time?: number;
}

/** The guild's box tells it, by an operation of its class. */
function statusOf(info: object): BoxStatus {
  const box = componentClass('GuildBox') as { getBoxStatus?(info: object): BoxStatus } | undefined;
  return box?.getBoxStatus?.(info) ?? { status: 2 };
}

/** Seconds until the next look; nothing without a guild or an answer. */
export async function askForGuildBox(
  tell: (info: object | null, isOn: boolean) => void,
): Promise<number | null> {
  if (!playerData.guild?.isguild.guildId) {
    tell(null, false);
    return null;
  }
  const info = await gameApi.ask(GameRoute.area_guildBaseHandler_guildBoxInfo, {});
  if (!info) return null;
  const { status, time = 0 } = statusOf(info);
  tell(info, status === 1);
  return Math.max(PACE, status === 0 ? time : 0);
}
