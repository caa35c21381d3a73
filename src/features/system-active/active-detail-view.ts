/*
 * Lists what earns a score in an event, one row of text for each description, and leads back to
 * the view that opened it. Opening it is enough to mark the event's details as seen.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import type { ActivityActiveView } from './active-view';

export class ActiveDetailRow extends Component {
  text = ref(Label);
}

/** What brings a score in an event. */
export class ActivityActiveDetailView extends HalfFullScreenView {
  content = ref(RowList);
  #view: ActivityActiveView | null = null;

  init(groupId: number, view: ActivityActiveView): void {
    this.#view = view;
    playerData.activityActiveData.setActiveDetailRed(view.actId);
    const events = sysData.sysActivity.activeActivityEventMap.get(groupId) ?? [];
    // Events without a scoreDesc get no row, even if they have a probRewardDesc; with both, the
    // second goes on a new line.
    const texts = events.flatMap(({ scoreDesc, probRewardDesc }) =>
      scoreDesc ? [probRewardDesc ? `${scoreDesc}\n${probRewardDesc}` : scoreDesc] : [],
    );
    this.content.showRows(texts, ActiveDetailRow, (row, text) => {
      row.text.text = text;
    });
  }

  onclickGoto(): void {
    // Closes first, so that this view is not left over the place the opener goes to.
    this.close();
    this.#view?.onclickGoto();
  }
}
