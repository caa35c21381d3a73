import { ffManage } from './slots';
import { OcclusionView, type ViewObject } from './view-object';

/** Covers the whole screen with pictures of its own; neither the views nor the fight under it are drawn. */
export class FullScreenView extends OcclusionView {
  override show(prev: ViewObject | null = null, layer = 0): void {
    super.show(prev, layer);
    this.#cover();
  }

  override appear(): void {
    super.appear();
    this.#cover();
  }

  override __reShow(): void {
    super.__reShow();
    this.#cover();
  }

  #cover(): void {
    const { layer0, layer1 } = this.viewManage;
    const { parent } = this.node;
    // A page is never hidden by itself, so it must not hide the fight: the view around it does, if it covers all.
    if (!parent || (parent !== layer0 && parent !== layer1)) return;
    this.refreshOpacity();
    if (!this.isComing) ffManage?._hideFF();
  }

  override hide(): void {
    if (this.node.ending) return;
    super.hide();
    this.refreshOpacity();
    ffManage?._showFF();
  }

  override isFullScreen(): boolean {
    return true;
  }

  refreshOpacity(): void {
    this.viewManage.refreshOpacity();
  }
}
