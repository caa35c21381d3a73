/*
 * Lists the floors that hold for the player's areaDay, each with its slots, and above them the
 * headline rewards of those floors that have one. init draws both lists and shortly afterwards
 * scrolls them to the player's present floor. Later choices arrive as an event and redraw only the
 * floors, since the headlines do not depend on what is chosen. The record is read anew at each
 * refresh.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { activityRecord } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { closeAtEnd } from '#ui/activities/activity-page';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { showSlots } from './great-slots';
import { floorsOf } from './hunt-tables';
import type { HuntFloorRow } from './rows';

export class HuntFloorItem extends Component {
  title = ref(Label);
  desc = ref(Label);
  current = ref(Node);
  slots = ref(RowList);
}

/** What makes players want to come to a floor. */
export class ActivityExchangeMallItem2 extends Component {
  item = ref(PropItem);
  floorTxt = ref(Label);

  init({ floor, showGreatReward }: HeadlineRow): void {
    this.item.setData(showGreatReward);
    this.floorTxt.text = `第${floor}层`;
  }
}

type HeadlineRow = HuntFloorRow & Required<Pick<HuntFloorRow, 'showGreatReward'>>;
/**
 * Narrows the type as well, so that the headline item can use showGreatReward without a check.
 */
const hasHeadline = (row: HuntFloorRow): row is HeadlineRow => !!row.showGreatReward;

/** Headlines that are in sight at once. */
const IN_SIGHT = 5;
/**
 * In seconds; serves both as the wait before scrolling and as the length of the scroll.
 */
const SCROLL_TIME = 0.1;

/** All floors with their great rewards, which can be chosen in advance. */
export class ActivitySecrettreasurePreview extends HalfFullScreenView {
  headlines = ref(RowList);
  headlineScroll = ref(ScrollView);
  floors = ref(RowList);
  floorScroll = ref(ScrollView);
  #actId = 0;

  init(actId: number): void {
    // Has to be set before the refresh, because #record looks the activity up by it.
    this.#actId = actId;
    overallEventTarget.on('ActivityTreasureHuntSelectRewardRefresh', this.#refresh, this);
    closeAtEnd(this, actId);
    this.#refresh();
    const record = this.#record;
    if (!record) return;
    const floors = floorsOf(actId, record);
    const rows = floors.filter(hasHeadline);
    this.headlines.showRows(rows, ActivityExchangeMallItem2, (item, row) => item.init(row));
    // Counts the floors below the present one. Headlines may skip floors, so the two lists can
    // give different counts for the same record.
    const passedOf = (list: readonly HuntFloorRow[]) =>
      list.filter(({ floor }) => floor < record.floor).length;
    this.scheduleOnce(() => {
      // With 12 floors and the player on floor 8, 7 / 11 is about 0.64 and the target about 0.36;
      // the first floor gives 1 and the last 0. Math.max keeps a single floor from dividing by
      // zero.
      const share = passedOf(floors) / Math.max(1, floors.length - 1);
      this.floorScroll.scrollToPercentVertical(1 - share, SCROLL_TIME);
      const passed = passedOf(rows);
      // With up to five headlines passed the list stays at its start. Six passed out of eight
      // scroll it to 0.75.
      if (passed > IN_SIGHT) this.headlineScroll.scrollToPercentHorizontal(passed / rows.length, SCROLL_TIME);
    }, SCROLL_TIME);
  }

  get #record() {
    return activityRecord(ACTIVITY_MODE_TYPE.TREASURE_HUNT, this.#actId);
  }

  #refresh = (): void => {
    const record = this.#record;
    if (!record) return;
    this.floors.showRows(floorsOf(this.#actId, record), HuntFloorItem, (item, row) => {
      item.title.text = `第${row.floor}层`;
      item.desc.text = row.desc;
      item.current.active = row.floor === record.floor;
      showSlots(item.slots, this.#actId, record, row);
    });
  };
}
