/*
 * Lists the attributes that holy equipment gives, in a rare and a special group. Both init methods
 * only differ in where the record of values comes from; they hand it to one private method, which
 * empties the groups and queues the table rows worth showing. From then on `update` takes one row
 * per frame off that queue and adds it to its group. Until an init method has run the queue is
 * empty, so `update` returns at once and never reads the record.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { AttrGroupType, type AttributeRow } from '#features/equipment/rows';
import { AttrGroup } from '#features/equipment/stats/equip-stats';
import { playerData } from '#state/player-data';
import { attrNameOf } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import type { AttrRecord } from '#state/utils';
import { OcclusionView } from '#ui/views/view-object';
import { attrLine } from '#ui/widgets/stats-item';
import type { HolyEquipRecord } from '../values';

const titles = ['稀有属性', '特殊属性'];

/** All that the worn holy equipment gives. */
export class HolyEquipAttrView extends OcclusionView {
  scroll = ref(ScrollView);
  groups = refs(AttrGroup);
  plainRow = ref(Prefab);
  entryRow = ref(Prefab);
  empty = ref(Node);
  #waiting: AttributeRow[] = [];
  #attr!: AttrRecord;

  initView(): void {
    this.#show(playerData.holyEquipData.getAttr());
  }

  initOther(worn: readonly HolyEquipRecord[], levels: Readonly<Record<number, number>>): void {
    this.#show(playerData.holyEquipData.getOtherAttr(worn, levels));
  }

  #show(attr: AttrRecord): void {
    this.#attr = attr;
    // A group stays hidden until its first row arrives, so one without attributes is not shown as
    // a bare title.
    for (const [i, { node, rows, title }] of this.groups.entries()) {
      node.active = false;
      rows.destroyAllChildren();
      title.text = titles[i] ?? '';
    }
    this.scroll.scrollToTop();
    // `filter` makes a new array, so sorting it and shifting rows off it later leaves the shared
    // table alone.
    this.#waiting = sysData.sysEquip.attr
      .filter(row => row.show !== 1 && row.type !== AttrGroupType.final && this.#valueOf(row) > 0)
      .sort((a, b) => a.Order - b.Order);
    this.empty.active = this.#waiting.length === 0;
  }

  /** A row in each frame, so that opening does not stall. */
  override update(): void {
    const row = this.#waiting.shift();
    if (!row) return;
    // Index 0 is the rare group, as in `titles`; every other type lands in the second.
    const group = this.groups[row.type === AttrGroupType.rare ? 0 : 1]!;
    group.node.active = true;
    group.rows.addChild(attrLine(row, this.#valueOf(row), this.plainRow, this.entryRow, true));
  }

  #valueOf({ id }: AttributeRow): number {
    // An attribute that the record lacks counts as 0 and so drops out of the list.
    return this.#attr[attrNameOf(id)!] ?? 0;
  }
}
