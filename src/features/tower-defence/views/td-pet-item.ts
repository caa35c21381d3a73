/*
 * Shows a pet, or an add mark in its place, and tells a callback when it is tapped. A user calls
 * init first and then sets the text, the mark and the callback as needed. The callback gets the
 * pet last passed to init.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { PetItem } from '#features/pets/cells/pet-item';
import type { PetRow } from '#features/pets/rows';
import { sysData } from '#state/sys-data';

/** A pet to be chosen or looked at, or a place for one. */
export class TDPetItem extends Component {
  pet = ref(PetItem);
  select = ref(Node);
  addMark = ref(Node);
  text = ref(Label);
  #pet: PetRow | undefined;
  #callback: ((pet: PetRow | undefined) => void) | null = null;

  init(pet?: PetRow): void {
    // Without a pet only the selection is cleared; the caller hides the pet's picture with
    // setAddActive(true).
    if (pet) {
      const star = sysData.sysPet.getPetUpgradeStarInfo(0, pet.id)?.lv ?? 0;
      this.#pet = pet;
      this.pet.initSynPreivew(pet, 0, star);
    }
    this.select.active = false;
  }

  hideText(): void {
    this.text.node.active = false;
  }

  /** A free place. */
  setAddActive(isFree: boolean): void {
    this.addMark.active = isFree;
    // The mark and the pet share one place, so one shows when the other does not.
    this.pet.node.active = !isFree;
  }

  setSelect(isSelected: boolean): void {
    this.select.active = isSelected;
  }

  setGrayIcon(isGrey: boolean): void {
    this.pet.setGrayIcon(isGrey);
  }

  setClickCallback(callback: (pet: PetRow | undefined) => void): void {
    this.#callback = callback;
    // Looks up the callback and the pet at the time of the tap, so a later init need not set this
    // again.
    this.pet.tapped = () => this.onclickPet();
  }

  onclickPet(): void {
    this.#callback?.(this.#pet);
  }
}
