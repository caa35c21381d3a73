/*
 * Draws one level of the strip and turns taps into calls. setData has to run before setSelect,
 * which compares the chosen index with the one stored there. A tap on the level hands that index
 * to cbClick, while a tap on the reward opens the tips view with the stored row.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { DRD } from '#state/drd';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import type { CopyLevelRow } from '../rows';

/** One level on the strip of a copy, with the special reward that begins to drop there. */
export class CopyTeamLevelItem extends Component {
  txtLevel = ref(Label);
  nodeSelect = ref(Node);
  nodeLock = ref(Node);
  comItem = ref(PropItem);
  nodeNew = ref(Node);
  /** From 0. */
  index = 0;
  data: CopyLevelRow | null = null;
  cbClick: ((index: number) => unknown) | null = null;

  setData(index: number, row: CopyLevelRow, maxLevel: number): void {
    this.index = index;
    this.data = row;
    this.txtLevel.text = `第${row.level}层`;
    // The node also serves as the lock's state: btnItemClick reads it to choose between cbClick
    // and the tip.
    this.nodeLock.active = row.level > maxLevel;
    const [special] = row.SPReward ?? [];
    this.comItem.node.active = !!special;
    // Only the first special reward is shown; without one the cell is already hidden.
    if (!special) return;
    this.comItem.setData(special, false);
    this.comItem.setClickHandler(() => this.itemClickHandler());
  }

  setSelect(selected: number): void {
    this.nodeSelect.active = selected === this.index;
  }

  setIsNew(isNew: boolean): void {
    this.nodeNew.active = isNew;
  }

  btnItemClick(): unknown {
    if (!this.nodeLock.active) return this.cbClick?.(this.index);
    viewManage.showTips('未解锁');
    return undefined;
  }

  itemClickHandler(): void {
    const { data } = this;
    if (!data) return;
    viewManage.open(DRD.viewObject.copyTeamRewardTipsView, view => view.setData(data));
  }
}
