import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { colors } from '#ui/theme';

/** A suit: its pieces, and what two, four and six of them do. What is worn stands out. */
export class WingSuitPanel extends Component {
  suitName = ref(Label);
  equipNames = refs(Label);
  /** A line for each number of pieces; one that the suit lacks is hidden. */
  suitNodes = refs(Node);
  suitNums = refs(Label);
  suitEffes = refs(Label);

  /** `worn` are the pieces that count; without them those of the scheme that the player looks at. */
  setData(suitId: number, quality: number, worn?: readonly number[]): void {
    const { sysWing } = sysData;
    const pieces = sysWing.getShowListBySuitId(suitId, worn);
    const count = pieces.filter(({ isEquiped }) => isEquiped === 1).length;
    for (const [i, label] of this.equipNames.entries()) {
      const piece = pieces[i];
      label.node.active = piece !== undefined;
      label.text = piece?.info.name ?? '';
      label.color = piece?.isEquiped ? colors.gain : colors.textSecond;
    }
    const name = sysWing.getSuitInfoById(suitId, 2, quality)?.name ?? '';
    this.suitName.text = `${name}(${count}/${pieces.length})`;
    for (const [i, node] of this.suitNodes.entries()) {
      const number = 2 * (i + 1);
      const des = sysWing.getSuitInfoById(suitId, number, quality)?.des;
      node.active = !!des;
      const [num, effect] = [this.suitNums[i]!, this.suitEffes[i]!];
      num.text = `${number}件：`;
      effect.text = des ?? '';
      for (const label of [num, effect]) label.color = count >= number ? colors.gain : colors.textSecond;
    }
  }
}
