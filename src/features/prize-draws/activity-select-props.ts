import { ref } from '#engine/refs';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { ChoiceCell } from '#ui/widgets/choice-cell';
import type { PrizeRow } from './rows';

const NONE = -1;

/** Lets the player pick one reward out of those of a prize. What becomes of it is for the opener to say. */
export class ActivitySelectProps extends HalfFullScreenView {
  rewards = ref(RowList);
  /** For who confirms without a choice. */
  nothing = '未选择奖励';
  #row: Pick<PrizeRow, 'id' | 'reward'> | null = null;
  #selected = NONE;
  #chosen: (position: number) => void = () => {};

  /** `choices` holds the positions chosen so far, by the ids of prizes. */
  init(
    row: Pick<PrizeRow, 'id' | 'reward'>,
    choices: Readonly<Record<number, number>>,
    chosen: (position: number) => void,
  ): void {
    this.#row = row;
    this.#selected = choices[row.id] ?? NONE;
    this.#chosen = chosen;
    this.initRewards();
  }

  initRewards(): void {
    this.rewards.showRows(this.#row!.reward, ChoiceCell, (cell, reward, i) =>
      cell.init(reward, i === this.#selected, () => this.onSelectItem(i)),
    );
  }

  /** Chosen again, a reward is given back. */
  onSelectItem(position: number): void {
    this.#selected = position === this.#selected ? NONE : position;
    this.initRewards();
  }

  onConfirmBtnClickCB(): void {
    if (this.#selected === NONE) {
      viewManage.showTips(this.nothing);
      return;
    }
    this.#chosen(this.#selected);
    this.close();
  }
}
