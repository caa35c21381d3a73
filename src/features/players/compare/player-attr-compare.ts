import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { playerData } from '#state/player-data';
import { attrNameOf } from '#state/public-def/attributes';
import { sysData } from '#state/sys-data';
import { type AttrRecord, revealNum } from '#state/utils';
import { AttrGroupType, type AttributeRow } from '../../equipment/rows';
import { type AttrMap, recordOf } from './final-values';

const ownValue = (own: AttrRecord, id: number): number => own[attrNameOf(id)!] ?? 0;

/** An attribute of two sides; the arrow tells whether the own value is the higher one. */
export class CompareAttrItem extends Component {
  txt_name = ref(Label);
  txt_my = ref(Label);
  txt_other = ref(Label);
  arrow = ref(Sprite);
  /** Higher, lower. */
  arrows = refs(SpriteFrame);

  /** False when neither side has it. */
  setData({ id, name }: AttributeRow, other: AttrMap, own: AttrRecord): boolean {
    const theirs = other[id] ?? 0;
    const ours = ownValue(own, id);
    this.txt_name.text = name;
    this.txt_my.text = revealNum(id, ours);
    this.txt_other.text = revealNum(id, theirs);
    this.arrow.node.active = ours !== theirs;
    this.arrow.frame = this.arrows[ours > theirs ? 0 : 1] ?? null;
    return ours !== 0 || theirs !== 0;
  }
}

/** Groups in their order on the screen. */
const groups: number[] = [
  AttrGroupType.final,
  AttrGroupType.rare,
  AttrGroupType.special,
  AttrGroupType.basic,
];

/** All attributes that one of two sides has, by kinds. It is filled once. */
export class PlayerAttrCompare extends Component {
  arrayItems = refs(Node);
  /** Of each group, what holds its rows. */
  layers = refs(Node);
  row = ref(Prefab);

  /** Without own values, those that the player has now. */
  initView(other: AttrMap, own: AttrMap): void {
    const mine = Object.keys(own).length > 0 ? recordOf(own) : playerData.getAttr();
    for (const attribute of sysData.sysEquip.attr) {
      const layer = this.layers[groups.indexOf(attribute.type)];
      if (attribute.show !== 0 || !layer) continue;
      if (!other[attribute.id] && !ownValue(mine, attribute.id)) continue;
      const node = instantiate(this.row);
      node.getComponent(CompareAttrItem)!.setData(attribute, other, mine);
      layer.addChild(node);
    }
    for (const [i, node] of this.arrayItems.entries()) node.active = this.layers[i]!.children.length > 0;
  }
}
