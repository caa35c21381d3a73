import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import type { WingShopRow } from '../rows';
import { EventShopItem } from './event-shop-item';
import { EventView } from './event-view';

/** A stall on the way. It stays open to who has found it. */
export class EventShopView extends EventView {
  title = ref(Label);
  label_des = ref(Label);
  node_content = ref(RowList);
  protected override readonly endsWithEvent = false;

  /** What the player buys leaves him less for all that costs the same. */
  override onLoad(): void {
    super.onLoad();
    overallEventTarget.on('BagItemChange', this.#showGoods, this);
  }

  async checkData(): Promise<void> {
    this.title.text = this._evo?.name ?? '';
    this.label_des.text = this._evo?.text ?? '';
    await playerData.wingLevelData.requestShopList(...this.place);
    if (this.valid) this.#showGoods();
  }

  protected override changed = (): void => void this.checkData();

  #showGoods = (): void =>
    this.createItem(sysData.sysWingLevel.getShopConf(this._evo?.effect?.[0]?.[0] ?? 0));

  createItem(goods: readonly WingShopRow[]): void {
    this.node_content.showRows(goods, EventShopItem, (cell, row) => cell.setData(...this.place, row));
  }

  async onClickSure(): Promise<void> {
    // The map has mostly settled the event before the player came in; it is paid once.
    if (!this.isDone) {
      if (!playerData.wingLevelData.hasEnoughEventPoint()) return;
      await this.settle();
    }
    this.close();
  }
}
