import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { AttrNames } from '#state/public-def/attributes';
import { revealNum, setSprite } from '#state/utils';
import { viewManage } from '../views/view-manage';

export interface AttrRow {
  /** One of `AttrNames`. */
  id: number;
  name: string;
  /** Stands beside special attributes. */
  EntryText?: string;
  icon: string;
  /** For which looks it is a core attribute, where the flag is 1. */
  tagIcon?: [aspectSeries: number, flag: number][];
}

/** How a value compares with the player's own. `New`: the player has none. */
export const _ObjType = { Add: 1, Null: 2, Less: 3, New: 4 } as const;
export type _ObjType = (typeof _ObjType)[keyof typeof _ObjType];

/** A line of a comparison. Its owner writes the texts. */
export class StatsItem extends Component {
  id = ref(Label);
  num = ref(Label);
  sta = optional(Label);
  yes = optional(Node);
  no = optional(Node);
  /** Stands with the other marks in a node that hides without them. */
  new = optional(Node);

  init(kind: _ObjType, name: string, value: string, more?: string): void {
    const { yes, no } = this;
    const isBetter = (kind === _ObjType.Add && !!no) || (kind === _ObjType.New && !!this.new);
    if (yes) yes.active = isBetter;
    if (no) no.active = kind === _ObjType.Less && !!yes;
    if (this.new) this.new.active = kind === _ObjType.New && !!yes;
    this.id.text = name;
    this.num.text = value;
    if (more !== undefined && this.sta) this.sta.text = more;
    const frame = this.new?.parent;
    if (frame) frame.active = [yes, no, this.new].some(mark => mark?.active);
  }
}

/** A line of an attribute list. */
export class StatsItemCore extends Component {
  id = ref(Label);
  num = ref(Label);
  sta = optional(Label);
  icon = ref(Sprite);
  /** Marks what matters most for the player's career. */
  hexin = ref(Node);
  foreverAttrTipsBtn = optional(Node);
  /** Attributes whose icons were drawn anew. */
  readonly _needShowNewIconAttr = [1, 2, 3, 4, 46, 47, 48, 49, 50, 51, 52, 53];
  _data: AttrRow | null = null;

  init(row: AttrRow | null | undefined, value: string, hidesTip = false): void {
    if (!row) return;
    this._data = row;
    this.id.text = row.name;
    this.num.text = value;
    if (this.sta && row.EntryText) this.sta.text = row.EntryText;
    const folder = this._needShowNewIconAttr.includes(row.id) ? DRD.icon.newattricon : DRD.icon.attricon;
    void setSprite(this.icon, folder + row.icon);
    this.hexin.active = this.hasHexin();
    if (this.foreverAttrTipsBtn) {
      this.foreverAttrTipsBtn.active = !hidesTip && playerData.getForeverAttrType().includes(row.id);
    }
  }

  hasHexin(): boolean {
    const series = playerData.role?.aspectSeries;
    return !!this._data?.tagIcon?.some(([own, flag]) => own === series && flag >= 1);
  }

  onclickForeverAttrTips(): void {
    const id = this._data?.id;
    if (id === undefined) return;
    viewManage.shortLoad(DRD.viewObject.foreverAttrTipsView, view => {
      view.show();
      view.init(id);
    });
  }
}

const { fin_atk, fin_def, fin_hp, fin_spd } = AttrNames;
const FINAL: ReadonlySet<number> = new Set([fin_atk, fin_def, fin_hp, fin_spd]);

/** A line of a summary. `entry` is for attributes that have a text of their own. */
export function attrLine(row: AttrRow, value: number, plain: Prefab, entry: Prefab, hidesTip = false): Node {
  const line = instantiate(row.EntryText && !FINAL.has(row.id) ? entry : plain);
  line.getComponent(StatsItemCore)?.init(row, revealNum(row.id, value, true), hidesTip);
  return line;
}
