/*
 * Draws one step of a reward track, with its texts and a cell for each reward, in a single call.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemPair } from '#state/public-def/items';
import { showRows } from '../../kit/row-list';
import { PropItem } from '../../widgets/prop-item';

/** A step of a track with its rewards. */
export class CommonRewardPreItem extends Component {
  item = ref(Prefab);
  itemParent = ref(Node);
  titleTxt = ref(Label);
  descTxt = ref(Label);

  initPreview(rewards: readonly ItemPair[], title: string, isClaimed: boolean, desc = ''): void {
    showRows(this.itemParent, this.item, rewards, PropItem, (cell, reward) => {
      cell.setData(reward);
      // One flag marks all cells of the step. It is passed on when false too, so each cell is told
      // its current state.
      cell.setGetIcon(isClaimed);
    });
    this.titleTxt.text = title;
    this.descTxt.text = desc;
  }
}
