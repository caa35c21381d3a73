import { LookItem } from '#features/advanced-looks/look-item';
import type { Look } from '#features/advanced-looks/looks';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { getLocalStorage, setLocalStorage } from '#state/utils';
import { seenLook } from '../wing-equip-data';

const isNew = (id: number) => !getLocalStorage(seenLook(id));

/** A usual look of wings, which comes with worn pieces: a dot marks it until the player has looked at it. */
export class WingSkinItem extends LookItem {
  wing_skin_id = 0;

  setData(index: number, look: Look): void {
    this.wing_skin_id = look.id;
    const isOpen = playerData.wingData.isWingSkinActived(look.id);
    this.show(index, look, isOpen, isOpen && isNew(look.id));
  }

  /** `isSeen` when the player himself has chosen it. */
  override setSelect(isSelected: boolean, isSeen = false): void {
    super.setSelect(isSelected);
    const { isOpen, wing_skin_id: id } = this;
    if (!isSelected || !isSeen || !isOpen || !isNew(id)) return;
    setLocalStorage(seenLook(id), '1');
    this.markRed(false);
    overallEventTarget.emit('ClickWingSkinRed');
  }
}
