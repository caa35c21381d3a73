import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { holders } from '../neighbours';

/** Seconds between two looks while the boxes are there, and the least ever. */
const PACE = 10;

/** The hunt for boxes: before it, on, or over. `time` is the wait for its start in seconds. */
export interface BoxStatus {
  status: number;
  time?: number;
}

/** Told by a static operation of the guild's box, which the guild feature hands in. */
let boxStatusOf: (info: object) => BoxStatus = () => ({ status: 2 });

export function useBoxStatus(read: typeof boxStatusOf): void {
  boxStatusOf = read;
}

/** Seconds until the next look; nothing without a guild or an answer. */
export function askForGuildBox(tell: (info: object, isOn: boolean) => void): Promise<number | null> {
  if (!holders().guild?.isguild.guildId) return Promise.resolve(null);
  return new Promise(resolve =>
    gameApi.request(GameRoute.area_guildBaseHandler_guildBoxInfo, {}, ({ code, data }) => {
      if (code !== MsgCode.OK) {
        resolve(null);
        return;
      }
      const { status, time = 0 } = boxStatusOf(data);
      tell(data, status === 1);
      resolve(Math.max(PACE, status === 0 ? time : 0));
    }),
  );
}
