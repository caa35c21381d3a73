import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ItemIdStatic } from '#state/public-def/items';
import { changeNumToK } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import type { OpenedBoxes } from '../screen/box-opening';

const AWAY = 1;

/** What boxes brought that held no better piece. */
export class LuckyBagTips extends ViewObject {
  what = ref(Label);
  boxes = ref(Label);
  coinLine = ref(Node);
  coins = ref(Label);
  expLine = ref(Node);
  exp = ref(Label);

  /** Kind 1 tells of boxes opened while the player was away, 2 of a lucky bag. */
  initOpenBoxDesc({ amount = 0, rewards = [] }: OpenedBoxes, kind = AWAY): void {
    this.what.text = kind === AWAY ? '离线期间，已自动开启' : '开启幸运福袋，消耗';
    this.boxes.text = `*${changeNumToK(amount, 0)}个`;
    const show = (line: Node, label: Label, wanted: number) => {
      const won = rewards.filter(({ itemId }) => itemId === wanted);
      line.active = won.length > 0;
      label.text = `*${changeNumToK(
        won.reduce((sum, { amount = 0 }) => sum + amount, 0),
        0,
      )}`;
    };
    show(this.coinLine, this.coins, ItemIdStatic.ItemIdCoin);
    show(this.expLine, this.exp, ItemIdStatic.ItemIdExp);
  }
}
