/*
 * Opens four views of the feature, each loaded by the view manager from the same bundle and filled
 * in the callback, once the view is there. Where a view takes data, setData comes before show. The
 * view classes are imported as types only, so this module doesn't load their code, and views such
 * as the book can import it without a cycle through them.
 */
import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';
import { BUNDLE } from '../board/grid-place-helper';
import type { ElfRow } from '../rows';
import type { TFSpriteData } from '../state/tf-sprite-data';
import type { GridPlaceFightView } from './grid-place-fight-view';
import type { TFAddInfoView } from './tf-add-info-view';
import type { TFAttributeView } from './tf-attribute-view';
import type { TFTermTipsView } from './tf-term-tips-view';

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

/** Whom a wave brings. */
export function openWave(chapter: number, wave: number): void {
  viewManage.loadWithin(BUNDLE, 'view/gridPlaceFightView', (view: GridPlaceFightView) => {
    view.setData(chapter, wave);
    view.show();
  });
}

/** The terms that have been taken in the run. */
export function openTerms(): void {
  viewManage.loadWithin(BUNDLE, 'view/tfTermTipsView', (view: TFTermTipsView) => view.show());
}
