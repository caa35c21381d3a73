/*
 * Records one answer to a reminder request in local storage, through the ports and on the game
 * server.
 */
import { storage } from '#engine/storage';
import { GameRoute } from '#messages/game-route';
import { CCLog } from '../cc-log';
import { gameApi } from '../game-api';
import type { SubscribeAnswer } from './pe-api';
import { ports } from './ports';

/** The settings and the game server learn whether the player wants this kind of reminder. */
export function keepSubscription(
  type: number,
  isAccepted: boolean,
  content: SubscribeAnswer['content'],
): void {
  const isCancel = isAccepted ? 0 : 1;
  const key = `subscribe_${type}`;
  // For type 3, an accepted reminder is kept as `subscribe_3` = 1 and a refused one as 2, while
  // the server gets 0 or 1.
  storage.set(key, String(isCancel + 1));
  ports.keepSubscription(key, isCancel + 1);
  const { game_id, open_id } = content;
  gameApi.request(
    GameRoute.area_areaHandler_subscribe,
    { types: [type], isCancel, game_id, open_id },
    ({ code }) => CCLog('subscribe', type, code),
  );
}
