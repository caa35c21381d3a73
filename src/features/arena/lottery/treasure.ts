import { GameRoute } from '#messages/game-route';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

type Treasure = ReplyOf<'connector.playerHandler.arenaLotteryInfo'>;

/** Keeps what the player has drawn this week, and what he has chosen. False when the server does not answer. */
export async function fetchTreasure(): Promise<boolean> {
  const reply = await gameApi.ask(GameRoute.connector_playerHandler_arenaLotteryInfo, {});
  if (reply) keepTreasure(reply);
  return !!reply;
}

function keepTreasure({ timeId = 1, select = 0, gets = '' }: Treasure): void {
  playerData.treasureTimeId = timeId;
  playerData.treasureGets = gets ? gets.split(',') : [];
  // A single great prize is nobody's choice.
  const isSingle = sysData.sysArena.getArenaBoxByTimeId(timeId)?.greatReward.length === 1;
  playerData.treasureGreatId = isSingle ? 1 : select;
}
