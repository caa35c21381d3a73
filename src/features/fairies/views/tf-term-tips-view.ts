/*
 * Lists the terms taken in the run as cards, without a mask, a recommendation or a callback for
 * taps.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { TFFightTermMgr } from '../state/tf-fight-term-mgr';
import { TFTermItem } from './tf-term-item';

/** All terms of the run with what they do. */
export class TFTermTipsView extends ViewObject {
  terms = ref(Node);
  pfTerm = ref(Prefab);

  override start(): void {
    const taken = TFFightTermMgr.instance.terms.flatMap(({ id, num }) => {
      const row = sysData.sysTFGame.haloElfTermRef.find(each => each.id === id);
      // The row is copied before its text changes, because the table is shared. A term taken twice
      // gets 已选2次 added; an id not in the table is left out.
      return row ? [{ ...row, desc: num > 1 ? `${row.desc}（已选${num}次）` : row.desc }] : [];
    });
    showRows(this.terms, this.pfTerm, taken, TFTermItem, (item, row) => item.setData4Fight(row, 0, false));
  }
}
