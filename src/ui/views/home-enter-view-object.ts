import type { Node } from '#engine/node';
import { ViewEvent, ViewObject } from './view-object';

/** Opened from an entrance of the home screen, by itself or as a page within the view of that entrance. */
export class HomeEnterViewObject extends ViewObject {
  _activityId: number | null = null;
  /** Where the page lies. */
  _parent: Node | null = null;
  _isSubViewMode = false;
  /** The view around the page. */
  _homeEnterView: ViewObject | null = null;

  setSubViewMode(parent: Node): void {
    this._parent = parent;
    this._isSubViewMode = true;
  }

  setHomeEnterViewMode(view: ViewObject): void {
    this._homeEnterView = view;
  }

  override close(): void {
    if (!this._isSubViewMode) super.close();
  }

  override show(prev: ViewObject | null = null, layer = 0): void {
    if (this._isSubViewMode) this._parent?.addChild(this.node);
    else super.show(prev, layer);
  }

  /** For the views derived from this one. As the page of an activity: the activity around it or 0, and its own. */
  init(..._given: unknown[]): void {}

  override onDisable(): void {
    if (this._isSubViewMode) this.sendEvent(ViewEvent.close);
  }
}
