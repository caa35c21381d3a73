import { resources } from '#engine/bundles';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import type { BattleFailView } from '../results/battle-fail-view';

/** A player who cannot go on may want the offer of the first charge: 1 on the main line, 2 in a copy. */
export function askForOffer(type: 1 | 2): void {
  if (!sysData.sysFuncOpen.IsOpenFunction(Functions.FIRST_CHARGE)) return;
  gameApi.request(GameRoute.connector_giftPackHandler_requestShouChong, { type });
}

/** Tells a player who has lost how to grow stronger. */
export function showAdvice(isTimeUp: boolean): void {
  const path = DRD.viewObject.battleFail;
  if (!resources.has('prefab', path)) return;
  const open = (view: BattleFailView) => {
    view.timeUp.active = isTimeUp;
    view.show();
  };
  viewManage.shortLoad(path, open, false);
}
