import { Component } from '#engine/component';
import { refs } from '#engine/refs';
import type { EquipRecord } from '#messages/records/equipment';
import { playerData } from '#state/player-data';
import { EquipItem } from '../equip-item';

/** The parts of the body with what is worn on them; one can be chosen. */
export class WornParts extends Component {
  cells = refs(EquipItem);

  show(select: (equip: EquipRecord) => void): void {
    for (const cell of this.cells) {
      const worn = playerData.equip.getBuyType(cell.part);
      cell.selectCallBack = select;
      if (worn) cell.setStrengthData(worn);
      else cell.setNoneLevel();
    }
  }

  choose(part: number): void {
    for (const cell of this.cells) cell.setSelect(cell.part === part);
  }
}
