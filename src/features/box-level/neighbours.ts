import { type GameApi, gameApi } from '#startup/game-api';
import { type PlayerData, playerData } from '#state/player-data';

interface Holders {
  guild: { isguild: { guildId?: number } };
}

interface Wrappers {
  guildApi: {
    onReqHelp(
      type: number,
      callback: (result: { code: number; data?: { errorCode?: number } }) => void,
    ): void;
  };
}

/** What the level of the box has to do with guilds, if there are any. */
export const holders = (): PlayerData & Partial<Holders> => playerData;

export const wrappers = (): GameApi & Partial<Wrappers> => gameApi;
