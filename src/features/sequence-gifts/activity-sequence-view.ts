import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { ActivitySequenceItem } from './activity-sequence-item';

/** The gifts of a group, along their way. */
export class ActivitySequenceView extends FullScreenView {
  title = ref(Label);
  groupName = ref(Label);
  timeTxt = ref(Label);
  gifts = ref(RowList);
  /** The entrance through which the player came; without one the first that is there. */
  kind = 0;
  /** It stays to the end, also when its last gift has been taken. */
  #group: { groupId: number; endTime: number } | undefined;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    for (const event of ['SequenceGiftBuyScuccess', 'SequenceGiftOpen', 'SequenceGiftRedPoint'] as const)
      on(event, this.#refresh);
  }

  override onEnable(): void {
    this.initView();
  }

  initView(): void {
    const { sequenceGiftData } = playerData;
    const kind = this.kind || (sequenceGiftData.getAllGroupGiftTypeList()[0] ?? 0);
    this.#group = sequenceGiftData.getMaxGiftGroup(kind);
    this.#refresh();
    const end = this.#group?.endTime ?? 0;
    countDown(
      this.timeTxt,
      () => end - getSecond(),
      undefined,
      () => this.close(),
    );
  }

  #refresh = (): void => {
    if (!this.#group) return;
    const { groupId } = this.#group;
    // As on the entrance.
    this.title.text = this.groupName.text = sysData.sysShop.getOrderGiftGroup(groupId)?.name ?? '';
    const rows = sysData.sysShop.getOrderGiftListByGroup(groupId);
    this.gifts.showRows(rows, ActivitySequenceItem, (item, row, index) => item.initView(index, row, groupId));
  };
}
