import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import type { WingShopRow } from '../rows';
import { EventShopItem } from './event-shop-item';
import { EventView } from './event-view';

/** A stall on the way. It stays open to who has found it. */
export class EventShopView extends EventView {
  label_des = ref(Label);
  node_content = ref(RowList);
  protected override readonly endsWithEvent = false;

  async checkData(): Promise<void> {
    const { _evo: row } = this;
    this.label_des.text = row?.text ?? '';
    await playerData.wingLevelData.requestShopList(...this.place);
    if (this.valid) this.createItem(sysData.sysWingLevel.getShopConf(row?.effect?.[0]?.[0] ?? 0));
  }

  createItem(goods: readonly WingShopRow[]): void {
    this.node_content.showRows(goods, EventShopItem, (cell, row) => cell.setData(...this.place, row));
  }

  async onClickSure(): Promise<void> {
    // The map has settled the event before the player came in; it is paid once.
    if (!this.isDone && (!playerData.wingLevelData.hasEnoughEventPoint() || !(await this.settle()))) return;
    this.close();
  }
}
