import { Component } from '#engine/component';
import { guarded } from '#engine/errors';
import { AdType, type AdView } from '#startup/platform/ad-view';
import { overallEventTarget } from '#state/overall-event-target';
import type { ViewManage } from './view-manage';

declare module '#state/ports' {
  interface OpenedView extends ViewObject {}
}

/** What a view tells the code that opened it. No view sends `pop`. */
export const ViewEvent = { open: 1, close: 2, pop: 3 } as const;
export type ViewEvent = (typeof ViewEvent)[keyof typeof ViewEvent];

/**
 * All that opens and closes over the home screen. The manager makes a view and hands it to its opener, which
 * fills it and calls `show`.
 */
export class ViewObject extends Component {
  viewManage!: ViewManage;
  /** The view that this one was shown in place of; it comes back when this one is hidden. */
  prev: ViewObject | null = null;
  ads: AdView[] | null = null;
  eventCallback: ((event: ViewEvent) => void) | null = null;
  showLayer = 0;
  /** Open, but unseen until what it has asked for is there. */
  isComing = false;
  #whenSeen: (() => void)[] = [];
  /** Tips have room at its lower edge. */
  hasFreeFoot = false;

  /**
   * Draws what depends on the player's state, or closes a question that may have been answered. Runs by itself when the
   * answer to a request may have been lost and the state has come anew; what follows events needs none.
   */
  refresh?(): void;

  /** There is one listener; a new one takes the place of the last. */
  setEventCallback(callback: ((event: ViewEvent) => void) | null): void {
    this.eventCallback = callback;
  }

  /** Layer 0 is the usual one, 1 lies over it. */
  show(prev: ViewObject | null = null, layer = 0): void {
    this.prev = prev;
    this.showLayer = layer;
    // It stays in sight as long as this one can't be seen.
    if (!this.isComing) prev?.hide();
    if (this.viewManage.pushView(this, layer)) {
      this.sendEvent(ViewEvent.open);
      overallEventTarget.emit('ViewObjectShow', this.node.name);
    } else if (this.isInstance()) this.node.removeFromParent();
    else this.node.destroy();
  }

  /** From now on the player sees it. */
  appear(): void {
    const { prev } = this;
    if (this.node.parent && prev?.node.parent) {
      prev.hide();
      // Hiding the previous view has brought back the one that it had replaced, over this view.
      if (prev.prev) this.viewManage.pushView(this, this.showLayer);
    }
    this.isComing = false;
    this.node.opacity = 255;
    this.viewManage.refreshOpacity();
    for (const then of this.#whenSeen.splice(0)) then();
  }

  /** For what shall stay in sight until this view takes its place. */
  whenSeen(then: () => void): void {
    if (this.isComing) this.#whenSeen.push(then);
    else then();
  }

  /** Back to where it was shown last. */
  __reShow(): void {
    if (this.viewManage.pushView(this, this.showLayer)) this.sendEvent(ViewEvent.open);
  }

  /** The view stays alive and can be shown again. */
  hide(): void {
    if (this.node.ending) return;
    const { guideMask } = this.viewManage;
    if (guideMask?.isGuide && !guideMask.isWaiting) guideMask.close();
    this.node.removeFromParent();
    this.prev?.__reShow();
    this.sendEvent(ViewEvent.close);
    this.viewManage.flushAd();
  }

  close(): void {
    if (this.node.ending) return;
    this.hide();
    if (!this.isInstance()) this.node.destroy();
    if (this.viewManage.layer0.children.length <= 1) {
      overallEventTarget.emit('UpdateGuide');
      overallEventTarget.emit('BackHome');
    }
    overallEventTarget.emit('ViewObjectClose', this.node.name);
  }

  /** Ends the view and all that it was shown over. */
  __distroyAll(): void {
    if (this.prev?.valid) this.prev.__distroyAll();
    this.node.destroy();
    this.sendEvent(ViewEvent.close);
  }

  hideAd(): void {
    for (const ad of this.ads ?? []) ad.hide();
  }

  showAd(): void {
    for (const ad of this.ads ?? []) ad.show();
  }

  bannerFunc(): void {
    for (const ad of this.ads ?? []) if (ad.type === AdType.banner) ad.update();
  }

  sendEvent(event: ViewEvent): void {
    if (this.eventCallback) guarded(`event of ${this.node.name}`, this.eventCallback, event);
  }

  /** A view that others look up answers the name of its class. */
  getViewName(): string {
    return 'viewObject';
  }

  /** Covers what lies under it. */
  isOcclusion(): boolean {
    return false;
  }

  /** Fills the screen, so that nothing under it needs to be drawn. */
  isFullScreen(): boolean {
    return false;
  }

  /** It can be filled again while it is open: then its next opener gets the same one, in front of all others. */
  canBeRefilled(): boolean {
    return false;
  }

  /** Closing takes the view only out of the picture; the next opener gets the same one. */
  isInstance(): boolean {
    return false;
  }
}

export class OcclusionView extends ViewObject {
  override isOcclusion(): boolean {
    return true;
  }
}

/** Marks the views of a feature that is a game of its own. */
export class ModuleView extends ViewObject {}

export class GangView extends ModuleView {}
