/*
 * Sums up a batch of opened boxes: how many there were and the coins and experience they gave. One
 * call of initOpenBoxDesc fills every label from the same record.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ItemIdStatic } from '#state/public-def/items';
import { changeNumToK } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { amountWon, type OpenedBoxes, OpenedBy, openedByText } from '../screen/opened-boxes';

/** What boxes brought that held no better piece. */
export class LuckyBagTips extends ViewObject {
  what = ref(Label);
  boxes = ref(Label);
  coinLine = ref(Node);
  coins = ref(Label);
  expLine = ref(Node);
  exp = ref(Label);

  /** `kind` is one of `OpenedBy`. */
  initOpenBoxDesc(opened: OpenedBoxes, kind: number = OpenedBy.absence): void {
    this.what.text = openedByText(kind);
    this.boxes.text = `*${changeNumToK(opened.amount ?? 0, 0)}个`;
    // A line appears only for an amount above 0: 1500 coins and no experience leave just the coin
    // line.
    const show = (line: Node, label: Label, wanted: number) => {
      const won = amountWon(opened, wanted);
      line.active = won > 0;
      label.text = `*${changeNumToK(won, 0)}`;
    };
    show(this.coinLine, this.coins, ItemIdStatic.ItemIdCoin);
    show(this.expLine, this.exp, ItemIdStatic.ItemIdExp);
  }
}
