import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { Equip } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, revealNum } from '#state/utils';
import { _ObjType, StatsItem } from '#ui/widgets/stats-item';
import { partOf, scoreOf } from '../equip-data';
import { EquipItem } from '../equip-item';
import type { AttrPair } from '../rows';
import { EquipFrame } from './equip-frame';

/** Attack, health, defence and speed; all others are rare. */
const LAST_BASE = 4;

/** How an attribute compares. */
type Mark = (id: number, value: number) => _ObjType;

/** A piece of equipment with all that it gives. */
export class CompareCard extends Component {
  title = ref(Label);
  cell = ref(EquipItem);
  frame = ref(EquipFrame);
  equipname = ref(Label);
  /** Quality, part and level. */
  kind = ref(Label);
  /** More than any piece has. */
  base = refs(StatsItem);
  rare = refs(StatsItem);
  power = ref(Label);
  /** What wearing it would do to the fight score. */
  gain = ref(Label);
  loss = ref(Label);
  up = ref(Node);
  down = ref(Node);
  /** The part is strengthened, whatever is worn on it. */
  str_tips = ref(Node);

  show(equip: Equip, title: string, markOf: Mark = () => _ObjType.Null): void {
    const { sysEquip } = sysData;
    const quality = sysEquip.fingColorId(equip.quality ?? 0);
    const part = partOf(equip);
    this.title.text = title;
    this.cell.init(equip);
    this.equipname.text = sysEquip.getAttrSkinData(equip)?.name ?? '';
    const color = quality?.equip[1] ?? '0';
    this.equipname.color = color === '0' ? '#FFFFFF' : color;
    const partName = sysEquip.findByRefIdRartRef(part)?.typeName ?? '';
    this.kind.text = `【${quality?.name ?? ''}】${partName} ${equip.level ?? 1}级`;
    const attributes = Object.entries(equip.attr ?? {}).map(([id, value]): AttrPair => [Number(id), value]);
    this.#fill(
      this.base,
      attributes.filter(([id]) => id <= LAST_BASE),
      markOf,
    );
    this.#fill(
      this.rare,
      attributes.filter(([id]) => id > LAST_BASE),
      markOf,
    );
    this.power.text = changeNumToK(scoreOf(equip), 1);
    this.showChange(0);
    const level = playerData.equipUpgrades.getUpgradeLvByType(part) ?? 0;
    this.str_tips.active = (sysEquip.getStrengthRefByLv(level)?.attr.length ?? 0) > 0;
    // The frame follows the size of the card.
    this.scheduleOnce(() => this.scheduleOnce(() => this.frame.setQuality(equip.quality ?? 0)));
  }

  #fill(rows: readonly StatsItem[], attributes: readonly AttrPair[], markOf: Mark): void {
    for (const [index, row] of rows.entries()) {
      const attribute = attributes[index];
      row.node.active = attribute !== undefined;
      if (!attribute) continue;
      const [id, value] = attribute;
      const { name = '', EntryText } = sysData.sysEquip.fingAttrId(id) ?? {};
      row.init(markOf(id, value), name, revealNum(id, value, true), EntryText);
    }
  }

  /** Nothing for a card that is compared with no other. */
  showChange(change: number, isShown = false): void {
    const isRise = change > 0;
    const text = `${change >= 0 ? '+' : '-'}${changeNumToK(Math.abs(change), 1)}`;
    for (const label of [this.gain, this.loss]) label.text = text;
    this.gain.node.active = isShown && isRise;
    this.up.active = isShown && isRise;
    this.loss.node.active = isShown && !isRise;
    this.down.active = isShown && !isRise;
  }
}
