/*
 * Shows the master level that the sum of all slot levels reaches, the slots with their worn
 * relics, and a list of every step with what is still missing. The sum is taken once per call and
 * handed to each row, so the title and the rows agree. The kind changes only the wording of the
 * rows, not what is counted here.
 */
import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { ReliqueItem } from '../cells/relique-item';
import type { RelicMasterRow } from '../rows';
import { sameForAll } from '../talent-text';
import { SLOTS } from '../values';

/** What the master counts: levels, or scores. */
const kinds = { 1: { word: '等级', unit: '级' }, 2: { word: '评分', unit: '分' } } as const;
type Kind = keyof typeof kinds;

/** A step of the master, and how much is missing. */
export class ReliqueStrengthMaterItem extends Component {
  txtLv = ref(Label);
  attrDesc = ref(RichText);

  setData(row: RelicMasterRow | undefined, total: number, kind: Kind = 1): void {
    // Without a step the row keeps its former text.
    if (!row) return;
    const { word, unit } = kinds[kind];
    const { names, value } = sameForAll(row.characteristic);
    // With 220 asked and a total of 207, 13 are missing; once the step is reached the gap is an
    // empty text.
    const missing = row.requirement - total;
    const gap = missing > 0 ? ` (差${changeNumToK(missing, 0)}${unit})` : '';
    const asked = `<color=#bb6c2c>${changeNumToK(row.requirement, 0)}</color>${unit}`;
    this.txtLv.text = `${row.level}级`;
    this.attrDesc.text =
      `<b>符文总${word}达到${asked}<br/>${names}` +
      `<color=#669837>+${value}</color><color=#d83433>${gap}</color></b>`;
  }
}

/** What all levels of the slots together bring. */
export class ReliqueStrengthMaster extends ViewObject {
  itemList = refs(ReliqueItem);
  title = ref(Label);
  txtLv = ref(Label);
  attrItem = ref(Prefab);
  srollV = ref(ScrollView);
  #rows: XScrollView | null = null;

  override onDestroy(): void {
    // The list exists only after initView has run, and the view may go before that.
    this.#rows?.destroy();
  }

  initView(kind: Kind = 1): void {
    const { reliqueData } = playerData;
    const { reliqueStrengthMaster: steps } = sysData.sysRelique;
    const total = reliqueData.getAllStrengthLv();
    const level = sysData.sysRelique.getMasterLvByStrLv(total);
    // Level 0 means that not even the first step is reached.
    this.title.text = level > 0 ? `强化大师${level}级` : '强化大师';
    this.txtLv.text = `符文总等级：${total}级`;
    // Cells, slots and worn relics stand in the same order, so one index serves all three.
    for (const [i, cell] of this.itemList.entries()) cell.setMaterData(SLOTS[i]!, reliqueData.worn[i]!);
    // Made once and kept, so a second initView fills the same list anew.
    this.#rows ??= new XScrollView(this.srollV);
    this.#rows.showRows(steps, this.attrItem, ReliqueStrengthMaterItem, (row, step) =>
      row.setData(step, total, kind),
    );
    // So that the row of the level itself is in sight, also the last one.
    this.srollV.scrollToPercentVertical(1 - Math.max(0, level - 1) / (steps.length - 1), 0.1);
  }
}
