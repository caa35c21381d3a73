import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { activityRecord } from '#state/activities';
import { overallEventTarget } from '#state/overall-event-target';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { showSlots } from './great-slots';
import { floorsOf } from './hunt-tables';

export class HuntFloorItem extends Component {
  title = ref(Label);
  desc = ref(Label);
  current = ref(Node);
  slots = ref(RowList);
}

/** All floors with their great rewards, which can be chosen in advance. */
export class ActivitySecrettreasurePreview extends HalfFullScreenView {
  floors = ref(RowList);
  #actId = 0;

  init(actId: number): void {
    this.#actId = actId;
    overallEventTarget.on('ActivityTreasureHuntSelectRewardRefresh', this.#refresh, this);
    this.#refresh();
  }

  override onDestroy(): void {
    overallEventTarget.offOwner(this);
  }

  #refresh = (): void => {
    const record = activityRecord(ACTIVITY_MODE_TYPE.TREASURE_HUNT, this.#actId);
    if (!record) return;
    this.floors.showRows(floorsOf(this.#actId, record), HuntFloorItem, (item, row) => {
      item.title.text = `第${row.floor}层`;
      item.desc.text = row.desc;
      item.current.active = row.floor === record.floor;
      showSlots(item.slots, this.#actId, record, row);
    });
  };
}
