/*
 * Draws one sub-attribute line of the fuse screen and reports clicks on its tick. The line flips
 * its own state and tells its owner, which has the last word and answers through `onSetSelect`;
 * until then the tick on screen doesn't change.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import type { SubAttr } from '../values';

/** A sub-attribute of the piece to be fused, which the player can keep as it is. */
export class FuseAttrItem extends Component {
  empty_node = ref(Node);
  attr_node = ref(Node);
  max_node = ref(Node);
  select_node = ref(Node);
  gou_node = ref(Node);
  attr_name = ref(Label);
  attr_value = ref(Label);
  /**
   * The library id of the entry shown, 0 while the line is empty. It tells the owner which
   * sub-attribute was clicked.
   */
  lib_id = 0;
  isSelect = true;
  /** Answers by `onSetSelect`. */
  selectCallBack: ((library: number, isKept: boolean) => void) | null = null;

  /**
   * Without an entry it shows the empty state and leaves the other labels as they were, hidden
   * with their node. The mark for a full value appears once the value reaches the entry's maximum.
   */
  updateUI(entry?: SubAttr, showsTick = false): void {
    this.empty_node.active = !entry;
    this.attr_node.active = !!entry;
    this.lib_id = entry?.[3] ?? 0;
    if (!entry) return;
    const [attr, value, most] = entry;
    this.select_node.active = showsTick;
    this.attr_name.text = sysData.sysEquip.attrName(attr);
    this.attr_value.text = `+${revealNum(attr, value)}`;
    this.max_node.active = value >= most;
  }

  /** Without a tick there is nothing to choose. */
  onClickSelect(): void {
    if (!this.select_node.active) return;
    this.isSelect = !this.isSelect;
    // Sent after the flip, so the owner gets the state the player wants. If it refuses,
    // `onSetSelect` has to set `isSelect` back.
    if (this.lib_id > 0) this.selectCallBack?.(this.lib_id, this.isSelect);
  }

  onSetSelect(isKept: boolean): void {
    this.isSelect = isKept;
    this.gou_node.active = isKept;
  }
}
