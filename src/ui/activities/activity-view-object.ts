import type { Component } from '#engine/component';
import { renewActivity } from '#state/activities';
import { HalfFullScreenView } from '../views/half-full-screen-view';

/** The view of an activity that has a button of its own. */
export class ActivityViewObject extends HalfFullScreenView {
  _activityId = 0;
  /** It says by itself that the activity is over, and closes. */
  readonly endsItself: boolean = false;

  /** Before `show`. `button` opened the view, or a part of the game that leads there. */
  init(activityId: number, _button?: Component, _opensItself?: boolean): void {
    this._activityId = activityId;
  }

  /** By now all parts of the view hear of the new record. */
  override start(): void {
    renewActivity(this._activityId);
  }

  /** Brings one of the activities that the view gathers to the front. */
  changeToSubActivity(_activityId: number): void {}
}
