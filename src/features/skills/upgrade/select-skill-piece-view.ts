import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { type PieceChoice, type PieceCost, totalOf } from './piece-choice';
import { SkillPropItem } from './skill-prop-item';

/** Here the player chooses which pieces he gives for a star. */
export class SelectSkillPieceView extends ViewObject {
  list = ref(RowList);
  total = ref(Label);
  /** In place of the list when the player has none. */
  empty = ref(Node);
  /** Hears of the choice once the player agrees to it. */
  callBackFunc: ((choice: PieceChoice) => void) | null = null;
  #need = 0;
  #rows: SkillPropItem[] = [];
  #taken: Record<number, number> = {};

  /** `taken` is what the same star costs besides. */
  setData([quality, need]: PieceCost, choice: PieceChoice = [], taken: Record<number, number> = {}): void {
    const chosen = new Map(choice);
    this.#need = need;
    this.#taken = taken;
    this.#rows = [];
    this.list.showRows(sysData.sysSkill.getSkillPiecesByQuality(quality), SkillPropItem, (row, id, i) => {
      row.setData(i, id, need, chosen.get(id) ?? 0);
      row.selectCallBack = index => this.#choose(this.#rows[index]!);
      this.#rows.push(row);
    });
    this.empty.active = this.#rows.length === 0;
    this.#showTotal();
  }

  get #choice(): PieceChoice {
    return this.#rows.flatMap(({ itemId, selectNum }) => (selectNum > 0 ? [[itemId, selectNum]] : []));
  }

  /** As many as are still needed; a second tap takes them back. */
  #choose(row: SkillPropItem): void {
    const missing = this.#need - totalOf(this.#choice);
    const free = row.ownNum - (this.#taken[row.itemId] ?? 0);
    row.setSelectNum(row.selectNum > 0 ? 0 : Math.max(0, Math.min(missing, free)));
    this.#showTotal();
  }

  #showTotal(): void {
    this.total.text = `已选择 ${totalOf(this.#choice)}/${this.#need}`;
  }

  onClickConfirm(): void {
    this.callBackFunc?.(this.#choice);
    this.close();
  }
}
