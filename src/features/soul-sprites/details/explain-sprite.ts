import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';

/** Tells of a sprite that is not in one of the player's seats. */
export function explainSprite(soulId: number, level = 1): void {
  viewManage.shortLoad(DRD.viewObject.soulSpriteDetailView, view => {
    view.show();
    view.initView(soulId, level, true);
  });
}
