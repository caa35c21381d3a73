import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { loadUItModelByPet } from '#state/utils';
import { PetStarItem } from '#ui/widgets/pet-star-item';
import type { PetRow } from '../rows';
import { isStarred } from '../sys-pet';

/** Most models stand on a shadow; those of this type fly. */
export const FLYING = 9;
const ABOVE_SHADOW = 33.06;

/** A pet as large as life, with its name and its stars. */
export class PetFigure extends Component {
  petModel = ref(Node);
  starInfo = ref(PetStarItem);
  petname = ref(Label);
  typename = ref(Label);
  quality = ref(Label);
  /** Only events bring the pet. */
  activityEx = ref(Node);
  /** Larger where it is the only one. */
  zoom = 1;
  #shown = 0;

  show(pet: PetRow, star: number): void {
    const { sysPet } = sysData;
    if (this.#shown !== pet.id) void loadUItModelByPet(pet.id, this.petModel);
    this.#shown = pet.id;
    this.petModel.parent?.setScale(this.zoom);
    if (this.petModel.parent) this.petModel.parent.y = pet.type === FLYING ? 0 : ABOVE_SHADOW;
    this.starInfo.init(isStarred(pet.quality) ? Math.max(0, star) : 0);
    this.petname.text = pet.name;
    this.typename.text = pet.typeName;
    this.quality.text = sysPet.findByIdQuality(pet.quality)?.qualityName ?? '';
    for (const label of [this.petname, this.quality]) label.color = sysPet.getPetQualityColor(pet.quality);
    this.activityEx.active = false;
  }
}
