/*
 * Shows one scheme of another player: its name, seats, wings on a model and active sets. The
 * records are converted once in setData, and the seats, the model and the click on a piece all
 * read that converted list, so it has to be filled before they are drawn.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { WingSchemeRecord } from '#messages/records/wing';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { SuitDescItem } from '../cells/suit-items';
import { WingPutOnItem } from '../cells/wing-put-on-item';
import { showPiece } from '../tips/open-tips';
import { recordOf, type WingRecord } from '../values';
import { schemeNames } from '../wing-lookup';
import { showWings } from '../wing-models';

/** One of the schemes that another player wears. */
export class OtherWingSchemeItem extends Component {
  scheme_name = ref(Label);
  wingItems = refs(WingPutOnItem);
  model_node = ref(Node);
  /** Its active sets. */
  suits = ref(RowList);
  scheme_id = 1;
  readonly txt_suit = schemeNames;
  data: WingSchemeRecord | null = null;
  #worn: WingRecord[] = [];

  setData(scheme: WingSchemeRecord): void {
    this.data = scheme;
    this.scheme_id = scheme.id ?? 1;
    this.#worn = (scheme.detail ?? []).map(recordOf);
    // Scheme ids count from 1: id 2 takes the name at index 1, and an id without a name leaves the
    // label blank.
    this.scheme_name.text = this.txt_suit[this.scheme_id - 1] ?? '';
    this.initSchemeWing();
    this.updateModel(this.#worn);
    this.suits.showRows(scheme.suitIdList ?? [], SuitDescItem, (line, set) => line.setData(set));
  }

  getDetailData(position: number): WingRecord | null {
    return this.#worn.find(({ pos }) => pos === position) ?? null;
  }

  getEquipedList(): number[] {
    return this.#worn.map(({ equip_id }) => equip_id);
  }

  initSchemeWing(): void {
    for (const [i, seat] of this.wingItems.entries()) {
      // Seat i stands for position i + 1, and an empty position passes null.
      seat.setOtherData(this.scheme_id, i + 1, this.getDetailData(i + 1));
      seat.clickCallBack = this.onClickEquipedWing;
    }
  }

  /** The best look that the pieces unlock. */
  updateModel(worn: readonly WingRecord[]): void {
    const looks = playerData.wingData.getActiveSkinIdsBySuitIds(worn);
    // The highest look id counts as the best: 3 and 7 give 7. The 0 keeps Math.max from returning
    // -Infinity when there are no looks.
    showWings(this.model_node, sysData.sysWing.getWingSkinById(Math.max(0, ...looks)));
  }

  /**
   * An arrow field, because the seats get it as a bare function and it still needs this.
   */
  onClickEquipedWing = (id: number, _equipId: number, position: number): void => {
    const piece = this.getDetailData(position);
    if (id > 0 && piece) showPiece(piece, this.getEquipedList());
  };
}
