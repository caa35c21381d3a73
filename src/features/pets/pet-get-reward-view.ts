/*
 * Fills a celebration view with one pet: its names, its own skill, the skills that come with
 * stars, and its model. `init` looks the pet up and keeps it in `_petRef`, from which
 * `loadPetModel` takes it, so the field has to be set first. The texts stand at once, while the
 * model arrives later.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { sysData } from '#state/sys-data';
import { loadUItModelByPet } from '#state/utils';
import { CelebrationView } from '#ui/views/celebration-view';
import { FLYING } from './cells/pet-figure';
import { PetSkillItem } from './cells/pet-skill-item';
import type { PetRow } from './rows';
import { showStarSkills } from './star-skills';

/**
 * Heights for the parent of the model, chosen by the pet's type.
 */
const HEIGHT = { flying: 150, standing: 183 };

/** Models of views that lie over each other keep apart. */
const DEPTH = 100;

/** Presents a pet that is worth a moment. */
export class PetGetRewardView extends CelebrationView {
  quality = ref(Label);
  petName = ref(Label);
  petType = ref(Label);
  petModel = ref(Node);
  petExSkill = ref(PetSkillItem);
  petExSkillName = ref(Label);
  petExSkillDetail = ref(RichText);
  /** Skills that come with stars. */
  petSkillContent = refs(PetSkillItem);
  _petRef: PetRow | null = null;

  /** `index` counts the pets that are presented together. */
  init(petId: number, index: number): void {
    // Comes before the lookup, so it also runs for an id without a row, where nothing else is
    // filled in.
    this.hold();
    const { sysPet } = sysData;
    const pet = sysPet.findById(petId);
    if (!pet) return;
    this._petRef = pet;
    this.quality.text = sysPet.findByIdQuality(pet.quality)?.qualityName ?? '';
    this.petName.text = pet.name;
    this.petType.text = pet.typeName;
    for (const label of [this.quality, this.petName]) label.color = sysPet.getPetQualityColor(pet.quality);
    this.#showOwnSkill(pet);
    showStarSkills(this.petSkillContent, pet);
    void this.loadPetModel();
    const { x, y } = this.petModel;
    // Only the depth changes: the pet with index 2 lies at 200.
    this.petModel.setPosition(x, y, DEPTH * index);
  }

  #showOwnSkill({ id }: PetRow): void {
    const { sysPet } = sysData;
    // The first effect is the pet's own skill. The zeros stand in when there is no row or no
    // effect.
    const [skillId, level] = sysPet.getPetUpgradeStarInfo(0, id)?.effect[0] ?? [0, 0];
    const skill = sysPet.getPetSkillRefById(skillId);
    this.petExSkill.init(skillId, level, false);
    this.petExSkillName.text = skill?.name ?? '';
    this.petExSkillDetail.text = skill?.text ?? '';
  }

  async loadPetModel(): Promise<void> {
    const { _petRef: pet, petModel } = this;
    if (!pet) return;
    // A second call would otherwise put its model on top of the former one.
    petModel.destroyAllChildren();
    if (petModel.parent) petModel.parent.y = pet.type === FLYING ? HEIGHT.flying : HEIGHT.standing;
    await loadUItModelByPet(pet.id, petModel);
  }
}
