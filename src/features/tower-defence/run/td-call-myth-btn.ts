import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import type { PetRow } from '#features/pets/rows';
import { DRD } from '#state/drd';
import { setSprite } from '#state/utils';

interface Caller {
  callMyth(event: unknown, petId: string): boolean;
}

/** Calls a myth pet whose companions all stand on the stage. */
export class TDCallMythBtn extends Component {
  icon = ref(Sprite);
  data: PetRow | null = null;
  #caller: Caller | null = null;

  init(pet: PetRow, caller: Caller): void {
    this.data = pet;
    this.#caller = caller;
    // Others may have moved up by the time the picture comes.
    void setSprite(this.icon, DRD.icon.peticon + pet.icon, this);
  }

  onclickCall(event: unknown): void {
    if (this.data) this.#caller?.callMyth(event, String(this.data.id));
  }
}
