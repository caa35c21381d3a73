/*
 * Shows an item with its amount in the bag and lets the player choose it against monsters. A tap
 * stores the id in wingLevelData and emits WingLevelMonsterUseItem, which the loaded rows hear,
 * the tapped one included. They set their buttons by that id, so a new choice releases the old
 * one.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { PropItem } from '#ui/widgets/prop-item';

/** An item that helps against monsters. */
export class WingItemInfo extends Component {
  label_tit = ref(Label);
  label_des = ref(Label);
  item = ref(PropItem);
  btn_use = ref(Node);
  btn_select = ref(Node);
  label_state = ref(Label);
  #itemId = 0;
  #amount = 0;

  override onLoad(): void {
    overallEventTarget.on('WingLevelMonsterUseItem', this.#chosen, this);
  }

  /** How many the player has. */
  setData(itemId: number): number {
    this.#itemId = itemId;
    this.#amount = playerData.bag.getAmount(itemId);
    const row = sysData.sysItem.getItemCfg(itemId);
    this.item.setData({ itemId, amount: this.#amount });
    this.label_tit.text = row?.name ?? '';
    this.label_des.text = row?.manual ?? '';
    this.label_state.text = this.#amount > 0 ? '已选' : '没有';
    this.#mark(this.#amount > 0);
    return this.#amount;
  }

  onClickBtn(): void {
    // With none in the bag, neither the stored choice nor the other rows change.
    if (this.#amount === 0) return;
    playerData.wingLevelData.selectMonsterItemId = this.#itemId;
    overallEventTarget.emit('WingLevelMonsterUseItem', { id: this.#itemId });
  }

  /**
   * The row with the emitted id goes to btn_select and others return to btn_use, except those with
   * amount 0, which stay on btn_select.
   */
  #chosen = ({ id }: { id: number }): void => this.#mark(this.#amount > 0 && id !== this.#itemId);

  #mark(canBeChosen: boolean): void {
    this.btn_use.active = canBeChosen;
    this.btn_select.active = !canBeChosen;
  }
}
