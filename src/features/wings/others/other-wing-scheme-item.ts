import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { WingSchemeRecord } from '#messages/records/wing';
import type { ModelLook } from '#state/player/looks';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { loadUIRole } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { SuitDescItem } from '../cells/suit-items';
import { WingPutOnItem } from '../cells/wing-put-on-item';
import { showOthersPiece } from '../tips/open-tips';
import { recordOf, type WingRecord } from '../values';
import { schemeNames } from '../wing-lookup';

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

  setData(scheme: WingSchemeRecord, hero: ModelLook): void {
    this.data = scheme;
    this.scheme_id = scheme.id ?? 1;
    this.#worn = (scheme.detail ?? []).map(recordOf);
    this.scheme_name.text = this.txt_suit[this.scheme_id - 1] ?? '';
    this.initSchemeWing();
    this.updateModel(this.#worn, hero);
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
      seat.setOtherData(this.scheme_id, i + 1, this.getDetailData(i + 1));
      seat.clickCallBack = this.onClickEquipedWing;
    }
  }

  /** The hero in the best look that the pieces unlock. */
  updateModel(worn: readonly WingRecord[], hero: ModelLook): void {
    const looks = playerData.wingData.getActiveSkinIdsBySuitIds(worn);
    const wing = sysData.sysWing.getWingSkinById(Math.max(0, ...looks))?.modle ?? '';
    void loadUIRole({ ...hero, wing }, this.model_node);
  }

  onClickEquipedWing = (id: number, _equipId: number, position: number): void => {
    const piece = this.getDetailData(position);
    if (id > 0 && piece) showOthersPiece(piece, this.getEquipedList());
  };
}
