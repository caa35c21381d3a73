/*
 * Shows a pet's picture on a plate coloured by its quality, with a caption from the caller.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';

/** A pet as a small sign with a caption. */
export class PetUpitem extends Component {
  iconbg = ref(Sprite);
  icon = ref(Sprite);
  text = ref(Label);

  initUi(petId: number, caption: string): void {
    const pet = sysData.sysPet.findById(petId);
    // Set before the pet is checked, so the caption shows even for an unknown id; the pictures
    // then stay as they were.
    this.text.text = caption;
    if (!pet) {
      CCError('PetUpitem-initUi', petId);
      return;
    }
    const plate = sysData.sysEquip.fingColorId(pet.quality)?.bottom;
    // A quality without a plate leaves the background unchanged, and the pet's picture is still
    // set.
    if (plate) void setSprite(this.iconbg, DRD.icon.equipQuality + plate);
    void setSprite(this.icon, DRD.icon.peticon + pet.icon);
  }
}
