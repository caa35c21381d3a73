import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { AttrNames, attrNameOf } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { FullScreenView } from '../../views/full-screen-view';
import type { AttrRow } from '../../widgets/stats-item';
import { attrLine } from '../../widgets/stats-item';

export interface AttributeRow extends AttrRow {
  /** Group; from 5 up it stands in no summary. */
  type: number;
  /** 1 for those that no summary shows. */
  show?: number;
  Order: number;
}

type AttrValues = Partial<Record<keyof typeof AttrNames, number>>;

/** Every player has these, so they show at 0 too. */
const BASIC: ReadonlySet<number> = new Set([AttrNames.hp, AttrNames.atk, AttrNames.def, AttrNames.spd]);

const isWorthShowing = ({ id, show, type }: AttributeRow, value: number): boolean =>
  show !== 1 && type < 5 && (BASIC.has(id) || value > 0);

/** A summary of attributes in groups. It is built a row each frame, so that a long one opens at once. */
export class CommonAttrView extends FullScreenView {
  statslabel1 = ref(Prefab);
  /** For attributes that have a text of their own. */
  statslabel2 = ref(Prefab);
  /** By the type of the attributes, from 1 up. */
  statsNode = refs(Node);
  statsName = refs(Label);
  scroll = ref(ScrollView);
  readonly stateNameList = ['基础属性', '稀有属性', '最终属性', '特殊属性'];
  allAttr: AttrValues = {};
  attr: AttributeRow[] = [];
  index = 0;
  checkCondition: (row: AttributeRow, value: number) => boolean = isWorthShowing;

  init(values: AttrValues): void {
    this.allAttr = values;
    for (const group of this.statsNode) {
      group.parent!.active = false;
      group.destroyAllChildren();
    }
    this.scroll.scrollToTop();
    const rows = (sysData.sysEquip?.attr ?? []).toSorted((a, b) => a.Order - b.Order);
    this.attr = rows.filter(row => this.checkCondition(row, this.#valueOf(row)));
    this.index = 0;
  }

  override update(): void {
    const row = this.attr[this.index];
    if (!row) return;
    this.index++;
    const group = this.statsNode[row.type - 1];
    if (!group) return;
    const line = attrLine(row, this.#valueOf(row), this.statslabel1, this.statslabel2, true);
    line.width = group.width;
    group.addChild(line);
    group.parent!.active = true;
    this.statsName[row.type - 1]!.text = this.stateNameList[row.type - 1]!;
  }

  #valueOf({ id }: AttributeRow): number {
    const name = attrNameOf(id);
    return (name && this.allAttr[name]) ?? 0;
  }
}
