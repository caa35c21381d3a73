import { type CapturedFrame, captureScreen } from '#engine/capture';
import { Node } from '#engine/node';
import { screen } from '#engine/screen';
import { Sprite } from '#engine/ui/sprite';
import { Widget } from '#engine/ui/widget';
import { refreshOpacityOf } from './stack-opacity';
import { OcclusionView, type ViewObject } from './view-object';

/**
 * Covers a part of the screen. Behind it lies a picture of the screen as it was, so that the views underneath need not
 * be drawn.
 */
export class HalfFullScreenView extends OcclusionView {
  /** From the beginning of a show to the next hide. */
  _rt: CapturedFrame | null = null;
  #place: (() => void) | null = null;

  /** The picture is taken at once, the view follows in the next frame. Resolves when it is there. */
  override show(prev: ViewObject | null = null, layer = 0): Promise<void> {
    this.#stopComing();
    this.#dropPicture();
    // Until the player sees the view, the rest of the screen moves on.
    if (!this.isComing) this.#takePicture();
    return new Promise(resolve => {
      this.#place = () => {
        this.#stopComing();
        super.show(prev, layer);
        this.#showPicture();
        resolve();
      };
      this.scheduleOnce(this.#place);
      // A tap on what opened the view would open it again.
      this.viewManage.viewComing();
    });
  }

  override appear(): void {
    if (this.node.parent) this.#takePicture();
    super.appear();
    this.#showPicture();
  }

  override hide(): void {
    if (this.node.ending) return;
    this.#stopComing();
    super.hide();
    this.refreshOpacity();
    this.#dropPicture();
  }

  override dispose(): void {
    this.#stopComing();
    this.#dropPicture();
  }

  /** A view that returns from under another has no picture, and what lies underneath shows. */
  override isFullScreen(): boolean {
    return this._rt !== null;
  }

  refreshOpacity(): void {
    refreshOpacityOf(this.viewManage.layer0.children);
  }

  #stopComing(): void {
    if (!this.#place) return;
    this.unschedule(this.#place);
    this.#place = null;
    this.viewManage.viewCame();
  }

  /** Without what is gone in a moment, which would stay in the picture. */
  #takePicture(): void {
    const { tipsNode, shortLoadView } = this.viewManage;
    const passing = [tipsNode, shortLoadView.node];
    for (const node of passing) node.opacity = 0;
    this._rt = captureScreen();
    this._rt.addRef();
    for (const node of passing) node.opacity = 255;
  }

  #showPicture(): void {
    const { node } = this;
    if (!this._rt || !node.parent) return;
    let back = node.child('screen_capture');
    if (!back) {
      back = new Node('screen_capture');
      back.layer = node.layer;
      back.addComponent(Sprite);
      // Keeps it out of the line in which the view may place its children.
      back.addComponent(Widget, { centerX: 0, centerY: 0 });
      node.insertChild(back, 0);
    }
    back.setSize(screen.visibleWidth, screen.visibleHeight);
    back.getComponent(Sprite)!.frame = this._rt;
    screen.on('resized', this.#resized);
    this.refreshOpacity();
  }

  /** The picture no longer fits. */
  #resized = (): void => {
    this.#dropPicture();
    this.refreshOpacity();
  };

  #dropPicture(): void {
    screen.off('resized', this.#resized);
    const back = this.node.child('screen_capture')?.getComponent(Sprite);
    if (back) back.frame = null;
    this._rt?.decRef();
    this._rt = null;
  }
}
