import type { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import type { ViewEvent } from '#ui/views/view-object';
import { CardSelect } from './card-select';

/** The contest has a button of its own, and the same tables as the game of the park. */
export class CardContestView extends ActivityViewObject {
  page = ref(CardSelect);

  override init(activityId: number, button?: Component): void {
    super.init(activityId, button);
    this.page.init(0, activityId);
    this.page.refresh();
  }

  override sendEvent(event: ViewEvent): void {
    super.sendEvent(event);
    this.page.sendEvent(event);
  }
}
