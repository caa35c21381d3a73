import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';

/** Explains a relic that is not in one of the player's plans. */
export function showRelic(type: number, id: number, level = 0, star = 1): void {
  viewManage.shortLoad(DRD.viewObject.reliqueUpgradeOtherTipsView, view => {
    view.show();
    view.initView(type, id, level, star);
  });
}
