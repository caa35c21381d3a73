import { Component } from '#engine/component';
import { refs } from '#engine/refs';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { Branch } from '#ui/kit/branch';
import { ParkStudyItem } from './park-study-item';

/** Talents that lead to each other. */
export class StudyTree extends Component {
  /** In their order. */
  item = refs(ParkStudyItem);
  /** From each talent to those that follow it, in the order of both. */
  bars = refs(Branch);

  show(tree: number, choose: (id: number) => void): void {
    const rows = sysData.sysHome.homeTalentRef.filter(row => row.tree === tree);
    for (const [i, row] of rows.entries()) this.item[i]!.init(row, choose);
    const isLearnt = (id: number) => playerData.study.getLvById(id) > 0;
    const ways = rows.flatMap(({ id, childNode }) =>
      childNode.filter(child => child > 0).map(child => isLearnt(id) && isLearnt(child)),
    );
    for (const [i, bar] of this.bars.entries()) bar.lit = ways[i] ?? false;
  }
}
