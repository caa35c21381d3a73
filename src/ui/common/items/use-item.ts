import type { Node } from '#engine/node';
import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { dropItems, showCommonReward } from '#state/utils';
import { store } from '../belongings';

/**
 * Uses items up, stores what they bring and shows it from the place of `source`. `failed` gets the server's code, 0
 * when it did not answer.
 */
export function useItem(
  itemId: number,
  amount: number,
  source: Node,
  { isSoul = false, done, failed }: { isSoul?: boolean; done: () => void; failed?: (code: number) => void },
): void {
  gameApi.request(
    GameRoute.connector_playerHandler_useItem,
    { itemId, amount },
    result => {
      if (result.code !== MsgCode.OK) {
        failed?.(result.data?.errorCode ?? 0);
        return;
      }
      const { consumes, rewards = [] } = result.data;
      store(consumes, rewards);
      if (isSoul) showCommonReward(rewards);
      else dropItems(rewards, source, true);
      done();
      overallEventTarget.emit('CommonChooseItemChange');
    },
    true,
  );
}
