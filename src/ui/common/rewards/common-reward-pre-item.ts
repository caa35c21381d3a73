import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { PropItem } from '../../widgets/prop-item';

/** A step of a track with its rewards. */
export class CommonRewardPreItem extends Component {
  item = ref(Prefab);
  itemParent = ref(Node);
  titleTxt = ref(Label);
  descTxt = ref(Label);

  initPreview(
    rewards: readonly (readonly [itemId: number, amount: number])[],
    title: string,
    isClaimed: boolean,
    desc = '',
  ): void {
    const { children } = this.itemParent;
    for (const cell of children) cell.active = false;
    for (const [i, [itemId, amount]] of rewards.entries()) {
      const cell = children[i] ?? instantiate(this.item);
      if (!cell.parent) this.itemParent.addChild(cell);
      cell.active = true;
      const item = cell.getComponent(PropItem)!;
      item.setData({ itemId, amount });
      item.setGetIcon(isClaimed);
    }
    this.titleTxt.text = title;
    this.descTxt.text = desc;
  }
}
