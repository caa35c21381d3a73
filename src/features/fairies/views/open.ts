import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';
import { BUNDLE } from '../board/grid-place-helper';
import type { ElfRow } from '../rows';
import type { TFSpriteData } from '../state/tf-sprite-data';
import type { TFAddInfoView } from './tf-add-info-view';
import type { TFAttributeView } from './tf-attribute-view';

export function openAttributes(info: TFSpriteData): void {
  viewManage.loadWithin(BUNDLE, DRD.viewObject.tfAttributeView, (view: TFAttributeView) => {
    view.setData(info);
    view.show();
  });
}

/** What the player's halos add to a kind. */
export function openAddInfo(row: ElfRow): void {
  viewManage.loadWithin(BUNDLE, 'view/tfAddInfoView', (view: TFAddInfoView) => {
    view.setData(row);
    void view.show();
  });
}
