/*
 * Shows a text of the event and settles the event right away, without a click, if the event points
 * suffice. Settling does not close the view here, so the player can finish reading.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { EventView } from './event-view';

/** Somebody tells the player something. That is all it takes. */
export class EventDialogueView extends EventView {
  label_title = ref(Label);
  label_des = ref(Label);
  icon = ref(Medallion);
  /** The player reads on. */
  protected override readonly endsWithEvent = false;

  async checkData(): Promise<void> {
    const { _evo: row } = this;
    if (!row) return;
    // The text and its `idx` come from one call, so that `settle` reports the very text the player
    // sees.
    const [text, idx] = sysData.sysWingLevel.getTextConf(row.textGroup ?? 0);
    this.label_title.text = row.name;
    this.label_des.text = text?.title ?? '';
    void setSprite(this.icon.icon, DRD.icon.wingLevelEventIcon + row.icon);
    if (playerData.wingLevelData.hasEnoughEventPoint(false)) await this.settle({ idx });
  }
}
