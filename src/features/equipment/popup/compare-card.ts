import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Layout } from '#engine/ui/layout';
import { Sprite } from '#engine/ui/sprite';
import type { EquipRecord } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, revealNum } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { _ObjType, StatsItem } from '#ui/widgets/stats-item';
import { attributesOf, partOf } from '../equip-data';
import { EquipItem } from '../equip-item';
import type { AttrPair } from '../rows';
import { EquipFrame } from './equip-frame';

/** Attack, health, defence and speed; all others are rare. */
const LAST_BASE = 4;

/** How an attribute compares. */
type Mark = (id: number, value: number) => _ObjType;

/** A piece of equipment with all that it gives. */
export class CompareCard extends Component {
  /** The ground, in the colours of the quality. */
  outer = ref(Sprite);
  inner = ref(Sprite);
  title = ref(Label);
  cell = ref(EquipItem);
  frame = ref(EquipFrame);
  equipname = ref(Label);
  part = ref(Label);
  level = ref(Label);
  /** A row for each of the base attributes. */
  base = refs(StatsItem);
  /** Holds the rows of all others. */
  rare = ref(Node);
  rareRow = ref(Prefab);
  baseLine = ref(Node);
  rareLine = ref(Node);
  /** Makes up for what another card has more. */
  temporary = ref(Node);
  power = ref(Label);
  /** What wearing it would do to the fight score. */
  change = ref(Node);
  gain = ref(Label);
  loss = ref(Label);
  up = ref(Node);
  down = ref(Node);
  /** The part is strengthened, whatever is worn on it. */
  str_tips = ref(Node);

  show(equip: EquipRecord, title: string, markOf: Mark = () => _ObjType.Null): void {
    const { sysEquip } = sysData;
    const part = partOf(equip);
    this.title.text = title;
    this.cell.init(equip);
    this.#showQuality(equip);
    this.part.text = sysEquip.findByRefIdRartRef(part)?.typeName ?? '';
    this.level.text = `${equip.level ?? 1}级`;
    const attributes = attributesOf(equip);
    const isBase = ([id]: AttrPair) => id <= LAST_BASE;
    const isRare = (attribute: AttrPair) => !isBase(attribute);
    const base = attributes.filter(isBase);
    for (const [index, row] of this.base.entries()) {
      const attribute = base[index];
      row.node.active = attribute !== undefined;
      if (attribute) fillRow(row, attribute, markOf);
    }
    showRows(this.rare, this.rareRow, attributes.filter(isRare), StatsItem, (row, attribute) =>
      fillRow(row, attribute, markOf),
    );
    this.baseLine.active = attributes.some(isBase);
    this.rareLine.active = attributes.some(isRare);
    this.power.text = changeNumToK(playerData.equip.powerOf(equip), 1);
    this.change.active = false;
    const strength = playerData.equipUpgrades.getUpgradeLvByType(part) ?? 0;
    this.str_tips.active = (sysEquip.getStrengthRefByLv(strength)?.attr.length ?? 0) > 0;
  }

  #showQuality(equip: EquipRecord): void {
    const { quality = 0 } = equip;
    const row = sysData.sysEquip.fingColorId(quality);
    const look = sysData.sysEquip.getAttrSkinData(equip);
    this.equipname.text = `【${row?.name ?? ''}】${look?.name ?? ''}`;
    const color = row?.equip[1] ?? '0';
    this.equipname.color = color === '0' ? '#FFFFFF' : color;
    if (row) [this.outer.color, this.inner.color] = row.border;
    // The frame follows the size of the card.
    this.scheduleOnce(() => this.scheduleOnce(() => this.frame.setQuality(quality)));
  }

  /** What wearing the piece would do to the fight score. */
  showChange(change: number): void {
    const isRise = change > 0;
    const text = `${change >= 0 ? '+' : '-'}${changeNumToK(Math.abs(change), 1)}`;
    for (const label of [this.gain, this.loss]) label.text = text;
    for (const node of [this.gain.node, this.up]) node.active = isRise;
    for (const node of [this.loss.node, this.down]) node.active = !isRise;
    this.change.active = true;
  }

  /** As high as its content and `more`. */
  fitHeight(more = 0): number {
    this.temporary.height = more;
    this.getComponent(Layout)?.updateLayout();
    return this.node.height;
  }
}

function fillRow(row: StatsItem, [id, value]: AttrPair, markOf: Mark): void {
  const { name = '', EntryText } = sysData.sysEquip.fingAttrId(id) ?? {};
  row.init(markOf(id, value), name, revealNum(id, value), EntryText);
}
