import { resources } from '#engine/bundles';
import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';
import type { BattleFailView } from '../results/battle-fail-view';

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
