import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { attrNameOf } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { type AttrRecord, revealNum } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { ViewObject } from '#ui/views/view-object';
import { attrLine } from '#ui/widgets/stats-item';
import { AttrGroupType, type AttributeRow } from '../rows';

/** Attributes of one kind under their title. */
export class AttrGroup extends Component {
  title = ref(Label);
  rows = ref(Node);
}

/** Groups in their order on the screen. */
const groups = [
  { type: AttrGroupType.final, title: '最终属性' },
  { type: AttrGroupType.rare, title: '稀有属性' },
  { type: AttrGroupType.special, title: '特殊属性' },
  { type: AttrGroupType.basic, title: '基础属性' },
];

/** Where a row belongs; what has no group of its own comes last. */
function groupOf({ type }: AttributeRow): number {
  const index = groups.findIndex(group => group.type === type);
  return index < 0 ? groups.length - 1 : index;
}

/** Rows that can be seen before one scrolls. */
const SEEN = 12;

/** All that the hero is worth, by kinds. */
export class EquipStats extends HalfFullScreenView {
  scroll = ref(ScrollView);
  groups = refs(AttrGroup);
  plainRow = ref(Prefab);
  entryRow = ref(Prefab);
  #waiting: AttributeRow[] = [];
  #attr!: AttrRecord;

  override onEnable(): void {
    for (const [index, { title, node, rows }] of this.groups.entries()) {
      node.active = false;
      rows.destroyAllChildren();
      title.text = groups[index]!.title;
    }
    this.scroll.scrollToTop();
    this.#attr = playerData.getAttr();
    this.#waiting = sysData.sysEquip.attr
      .filter(({ show }) => show !== 1)
      .sort((a, b) => groupOf(a) - groupOf(b) || a.Order - b.Order);
    for (const row of this.#waiting.splice(0, SEEN)) this.#add(row);
  }

  /** The rest comes by a row in each frame, so that opening does not stall. */
  override update(): void {
    const row = this.#waiting.shift();
    if (row) this.#add(row);
  }

  #add(row: AttributeRow): void {
    const value = this.#attr[attrNameOf(row.id)!] ?? 0;
    const line = attrLine(row, value, this.plainRow, this.entryRow);
    const group = this.groups[groupOf(row)]!;
    group.node.active = true;
    group.rows.addChild(line);
  }
}

export class ForeverAttrItem extends Component {
  txt_name = ref(Label);
  txt_next = ref(Label);
}

/** What raises an attribute for good. */
export class ForeverAttrTipsView extends ViewObject {
  title = ref(Label);
  list = ref(RowList);

  init(attrId: number): void {
    this.title.text = sysData.sysEquip.attrName(attrId);
    this.list.showRows(playerData.getForeverAttrIdRef(attrId), ForeverAttrItem, (row, { desc, config }) => {
      row.txt_name.text = desc;
      row.txt_next.text = `+${revealNum(attrId, config)}`;
    });
  }
}
