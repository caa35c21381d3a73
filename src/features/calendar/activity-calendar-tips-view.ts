/*
 * Shows the time, description and rewards of one calendar activity and leads to it. `init` must be
 * given the row before the buttons do anything useful, as they work from the row it keeps. Help is
 * offered only for rows that refer to a help text.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ScheduleRow } from '#features/activities/rows';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { openHelpWindow, setSprite } from '#state/utils';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { enter } from './go-to';

/** Explains an activity of the calendar. */
export class ActivityCalendarTipsView extends HalfFullScreenView {
  time = ref(Label);
  detail = ref(Label);
  rewardContent = ref(Node);
  actIcon = ref(Sprite);
  actName = ref(Label);
  helpTips = ref(Node);
  #row: ScheduleRow | null = null;

  init(row: ScheduleRow): void {
    this.#row = row;
    this.time.text = row.time;
    this.detail.text = row.des;
    this.actName.text = row.name;
    this.helpTips.active = !!row.refId;
    void setSprite(this.actIcon, DRD.icon.activityIcon + row.picture);
    PropItem.showItems(this.rewardContent, row.rewards, false);
  }

  /** Also before the activity begins. */
  onclickGoto(): void {
    const row = this.#row;
    // Rows without a function to open lead nowhere, and a function still locked keeps the player
    // here.
    if (!row?.gobuttonListID || !sysData.sysFuncOpen.IsOpenFunction(row.gobuttonListID, true)) return;
    // Closing comes first; the other way round, a view opened by `enter` would be closed along
    // with the rest.
    viewManage.closeAllView();
    enter(row);
  }

  onclickHelp(): void {
    openHelpWindow(this.#row?.refId);
  }
}
