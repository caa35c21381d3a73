/*
 * Shows one bonus of a kind and turns a tap on it into the player's unconfirmed selection. The tap
 * stores the id in dungenAttrData and emits DungeonAttrSelect, which the loaded items hear, so the
 * mark appears on one and leaves the others. Nothing is sent to the server from here; the view
 * that holds the list confirms.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import type { BonusRow } from '../rows';
import { DungeonAttrType } from './dungeon-attr-type';

/** A bonus that can be chosen. */
export class DungeonAttrItem extends Component {
  title = ref(Label);
  icon = ref(Sprite);
  desc = ref(RichText);
  chosen = ref(Node);
  kind: DungeonAttrType = DungeonAttrType.Basic;
  row: BonusRow | null = null;

  override onLoad(): void {
    overallEventTarget.on('DungeonAttrSelect', this.select, this);
  }

  setData(kind: DungeonAttrType, row: BonusRow): void {
    this.kind = kind;
    this.row = row;
    this.title.text = sysData.sysDungeonAttr.getAttrTit(row.id);
    this.desc.text = row.desc;
    void setSprite(this.icon, DRD.icon.qilingicon + row.icon);
    // Marks the confirmed bonus, whereas select marks the tapped one. Both agree at first, because
    // the view resets the selection before it fills the list.
    this.chosen.active = playerData.dungenAttrData.addAttr?.[kind] === row.id;
  }

  /** Marks the one that is being chosen. */
  select(): void {
    const { selectBasicId, selectPowerId } = playerData.dungenAttrData;
    const selected = this.kind === DungeonAttrType.Basic ? selectBasicId : selectPowerId;
    // Without a row the right side is undefined, which equals no id, so the mark stays off.
    this.chosen.active = selected === this.row?.id;
  }

  onClick(): void {
    if (!this.row) return;
    const { id } = this.row;
    const { dungenAttrData } = playerData;
    if (this.kind === DungeonAttrType.Basic) dungenAttrData.selectBasicId = id;
    else dungenAttrData.selectPowerId = id;
    // Has to follow the assignment, since the listeners read the selection from there.
    overallEventTarget.emit('DungeonAttrSelect');
  }
}
