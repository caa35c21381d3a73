/*
 * Shows one of the player's pets as a row around a `PetItem`, with a single button for the next
 * step. `init` remembers the pet and passes the page to the inner item; `refresh` reads everything
 * else anew from the player data and can be called again at any time after a change.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { PetStarItem } from '#ui/widgets/pet-star-item';
import type { Companion } from '../companion';
import { deployFirst } from '../line-up';
import type { PetRow } from '../rows';
import { isStarred } from '../sys-pet';
import { PetItem } from './pet-item';

/** A pet of the player in his list, with what he can do next for it. */
export class PetListRow extends Component {
  item = ref(PetItem);
  petname = ref(Label);
  place = ref(Node);
  placeName = ref(Label);
  stars = ref(PetStarItem);
  quality = ref(Label);
  text = ref(Label);
  deploy = ref(Node);
  upgrade = ref(Node);
  details = ref(Node);
  #pet: PetRow | null = null;
  #index = 0;

  init(pet: PetRow, index: number, page: Companion): void {
    this.#pet = pet;
    this.#index = index;
    // Set before `refresh`, since the item's `init` reads the page to decide on dragging and the
    // new tag.
    this.item.petView = page;
    this.refresh();
  }

  refresh(): void {
    const pet = this.#pet;
    if (!pet) return;
    const { sysPet } = sysData;
    const star = sysPet.getPetUpgradeStarInfo(0, pet.id);
    const position = playerData.pet.getPetUsedType(pet.id);
    // Pets of a starred quality rise by a star; the others are judged by whether their type can be
    // combined.
    const canRise = isStarred(pet.quality)
      ? sysPet.checkPetCanStarUp(pet.id)
      : sysPet.checkPetTypeCanSyn(pet.type);
    this.item.init(pet, this.#index);
    // The row itself tells these.
    this.item.puton.active = false;
    // Hiding has to follow `item.init`, which would switch these on again.
    this.item.starInfo.node.active = false;
    this.petname.text = pet.name;
    this.quality.text = sysPet.findByIdQuality(pet.quality)?.qualityName ?? '';
    this.quality.color = sysPet.getPetQualityColor(pet.quality);
    this.place.active = position > 0;
    this.placeName.text = position === 1 ? '出战中' : '助战';
    this.stars.node.active = (star?.lv ?? 0) > 0;
    this.stars.init(star?.lv ?? 0);
    // The first number of the first effect is the skill id; without star data id 0 is looked up,
    // and the text stays empty if nothing is found.
    this.text.text = sysPet.getPetSkillRefById(star?.effect[0]?.[0] ?? 0)?.text ?? '';
    // At most one button shows, and rising goes first: a pet that can rise gets no deploy button
    // even when idle. One that cannot, at position 2, gets the details.
    this.upgrade.active = canRise;
    this.deploy.active = !canRise && position === 0;
    this.details.active = !canRise && position > 0;
  }

  onclickRow(): void {
    this.item.openPetDetails();
  }

  onclickDeploy(): void {
    const page = this.item.petView;
    if (this.#pet && page) deployFirst(this.#pet, () => page.isChangeNode(this.#pet!.id));
  }
}
