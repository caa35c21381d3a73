/*
 * Shows every level of one of the two masters, with what each asks for and gives. The kind given
 * to `initView` selects the total, the reached level, the table and the wording, and is handed on
 * to the seats and to each row. The rows have to be filled before the list is scrolled, since the
 * scroll target depends on how many there are.
 */
import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, revealNum } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { HolyEquipPutOnItem } from '../cells/holy-equip-put-on-item';
import type { MasterRow } from '../rows';
import { Master } from '../sys-holy-equip';

const short = (value: number) => changeNumToK(value, 0);

/** A level of a master with what it asks for and gives. */
export class HolyStrengthMaterItem extends Component {
  txtLv = ref(Label);
  attrDesc = ref(RichText);

  /**
   * `total` is the player's present sum and the same for every row; the row compares it with its
   * own requirement.
   */
  setData({ level, requirement, characteristic }: MasterRow, kind: number, total: number): void {
    const [word, unit] = kind === Master.strength ? ['等级', '级'] : ['评分', '分'];
    this.txtLv.text = `${level}级`;
    const names = characteristic.map(([id]) => sysData.sysEquip.attrName(id)).join('&');
    // One value stands for all the joined names; it is taken from the last pair, or is 0 when
    // there is none.
    const [id, value] = characteristic.at(-1) ?? [0, 0];
    // With a requirement of 100 and a total of 80 the row adds that 20 are missing; once the total
    // reaches 100 the addition disappears.
    const gap = requirement - total;
    const missing = gap > 0 ? ` <color=#d83433>(差${short(gap)}${unit})</color>` : '';
    this.attrDesc.text =
      `<b>神装总${word}达到<color=#bb6c2c>${short(requirement)}</color>${unit}<br/>` +
      `${names}<color=#669837>+${revealNum(id, value)}</color>${missing}</b>`;
  }
}

/** All levels of the master of strengthening, or of that of quality. */
export class HolyStrengthMaster extends ViewObject {
  title = ref(Label);
  txtLv = ref(Label);
  holyItemList = refs(HolyEquipPutOnItem);
  srollV = ref(ScrollView);
  attrItem = ref(Prefab);
  #list: XScrollView | null = null;

  initView(kind: number): void {
    const { holyEquipData } = playerData;
    const isStrength = kind === Master.strength;
    const total = isStrength ? holyEquipData.getAllStrengthLv() : holyEquipData.getHolyEquipTotalScore();
    const level = isStrength ? holyEquipData.getCurStrMasterLv() : holyEquipData.getCurScoreMasterLv();
    // Level 0 means that no master level is reached yet, so the title carries no number.
    this.title.text = (isStrength ? '强化大师' : '品质大师') + (level > 0 ? `${level}级` : '');
    this.txtLv.text = isStrength ? `神装总等级：${total}级` : `神装总评分：${short(total)}分`;
    for (const [i, seat] of this.holyItemList.entries()) seat.setMaterData(i + 1, kind);
    const rows = this.initScrollViewAttrs(kind, total);
    // So that the row of the level itself is in sight, also the last one.
    this.srollV.scrollToPercentVertical(1 - Math.max(0, level - 1) / (rows.length - 1), 0.1);
  }

  initScrollViewAttrs(kind: number, total: number): readonly MasterRow[] {
    const { holyScoceMaster, holyStrengthMaster } = sysData.sysHolyEquip;
    const rows = kind === Master.strength ? holyStrengthMaster : holyScoceMaster;
    // Made on first use and kept, so that calling `initView` again refills the same list.
    this.#list ??= new XScrollView(this.srollV);
    this.#list.showRows(rows, this.attrItem, HolyStrengthMaterItem, (line, row) =>
      line.setData(row, kind, total),
    );
    return rows;
  }
}
