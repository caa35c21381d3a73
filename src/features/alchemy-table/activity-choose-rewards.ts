/*
 * Lists the grand prizes of the four pools and sends the player's choice of three. Taps change a
 * list kept in this view, and the whole view is then drawn again from that list. Nothing goes to
 * the server until the player confirms. The choice is sent as pairs of pool and position, both
 * counted from 0, the form in which the record holds it.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { gameApi } from '#startup/game-api';
import { activityRecord } from '#state/activities';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { generateChineseNumber } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { ChoiceCell } from '#ui/widgets/choice-cell';
import { grandPrizesOf } from './alchemy-lookup';
import { AlchemyOption, GRAND_PRIZES, POOLS } from './rows';

/** The grand prizes of a pool. */
export class ChoosePool extends Component {
  title = ref(Label);
  prizes = ref(RowList);
}

/** Lets the player choose the grand prizes that he can win. */
export class ActivityChooseRewards extends HalfFullScreenView {
  pools = ref(RowList);
  countTxt = ref(Label);
  #actId = 0;
  /**
   * Starts out empty in a new view, whatever the record says. The order of the taps is the order
   * in which the pairs are sent.
   */
  #chosen: [pool: number, position: number][] = [];

  init(_panelId: number, actId: number, _group: number): void {
    this.#actId = actId;
    this.#refresh();
  }

  #refresh(): void {
    const record = activityRecord(ACTIVITY_MODE_TYPE.ALCHEMY_TABLE, this.#actId);
    if (!record) return;
    this.countTxt.text = `已选择${this.#chosen.length}/${GRAND_PRIZES}`;
    // The index in this array is the pool number that goes into a choice, so pools without prizes
    // keep their place as empty lists.
    const pools = Array.from({ length: POOLS }, (_, pool) => grandPrizesOf(this.#actId, record, pool));
    this.pools.showRows(pools, ChoosePool, (row, prizes, pool) => {
      row.title.text = `第${generateChineseNumber(pool + 1)}环`;
      row.prizes.showRows(prizes, ChoiceCell, (cell, reward, position) =>
        cell.init(reward, this.#find(pool, position) >= 0, () => this.#choose(pool, position)),
      );
    });
  }

  #find(pool: number, position: number): number {
    // Compares the numbers, since `indexOf` would look for the same array object and miss an equal
    // pair.
    return this.#chosen.findIndex(each => each[0] === pool && each[1] === position);
  }

  /** Chosen again, a prize is given back. */
  #choose(pool: number, position: number): void {
    const known = this.#find(pool, position);
    if (known >= 0) this.#chosen.splice(known, 1);
    else if (this.#chosen.length < GRAND_PRIZES) this.#chosen.push([pool, position]);
    else viewManage.showTips(`最多选择${GRAND_PRIZES}个奖励`);
    this.#refresh();
  }

  /** The new record draws the table anew. */
  async onConfirmBtnClickCB(): Promise<void> {
    // `#choose` keeps the list from growing beyond three, so too few is the one case left to turn
    // away.
    if (this.#chosen.length < GRAND_PRIZES) {
      viewManage.showTips(`请选择${GRAND_PRIZES}个奖励`);
      return;
    }
    const request = { opt: AlchemyOption.choose, actId: this.#actId, maxRewards: this.#chosen };
    const reply = await gameApi.activityApi.requestActivityOption(this.#actId, JSON.stringify(request));
    // The view may have gone while the answer was awaited. Without a reply it stays open with the
    // choice intact.
    if (reply && this.valid) this.close();
  }
}
