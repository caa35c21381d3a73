/*
 * Shows one pet as the tower defence knows it: its looks, the pets it is summoned from, its
 * skills, its attack values and the stages of its kind. init joins the general pet row with the
 * tower defence row of the same id and passes parts of both to helpers. The skill cards open a
 * tips view of their own when tapped. Lists of varying length are made as rows, while the recipe
 * uses a fixed set of cells that are switched on and off.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import type { PetRow } from '#features/pets/rows';
import { isStarred } from '#features/pets/sys-pet';
import { sysData } from '#state/sys-data';
import { loadUItModelByPet } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { PetStarItem } from '#ui/widgets/pet-star-item';
import { TDSkillItem } from '../heroes/td-skill-item';
import { openInRun } from './open';
import { TDPetItem } from './td-pet-item';

/** The ordinary attack that all have. */
const USUAL = 1;

/** This race stands on the ground, all others float. */
const STANDING = 9;
const FLOATING = 33.06;

/** What a pet can do in the tower defence. */
export class TDPetDetailView extends ViewObject {
  petName = ref(Label);
  quality = ref(Label);
  race = ref(Label);
  starInfo = ref(PetStarItem);
  model = ref(Node);
  location = ref(Label);
  locationText = ref(Label);
  recipe = ref(Node);
  needed = refs(TDPetItem);
  plus = refs(Node);
  result = ref(TDPetItem);
  skills = ref(Node);
  skillItem = ref(Prefab);
  atk = ref(RichText);
  spd = ref(RichText);
  stages = ref(Node);
  stageItem = ref(Prefab);

  init(pet: PetRow): void {
    const { sysPet, sysTowerDefend } = sysData;
    const row = sysTowerDefend.tdAttrConfigMap.get(pet.id);
    // Without a tower defence row there is nothing to fill in, and only the recipe is hidden.
    if (!row) {
      this.recipe.active = false;
      return;
    }
    const color = sysPet.getPetQualityColor(pet.quality);
    this.petName.text = pet.name;
    this.petName.color = color;
    this.quality.text = sysPet.findByIdQuality(pet.quality)?.qualityName ?? '';
    this.quality.color = color;
    this.race.text = pet.typeName;
    // Qualities without stars are given 0.
    this.starInfo.init(isStarred(pet.quality) ? sysPet.starOf(pet.id) : 0);
    // The height is set on the parent, so the node that holds the loaded model keeps its own
    // position.
    this.model.parent!.y = pet.type === STANDING ? 0 : FLOATING;
    void loadUItModelByPet(pet.id, this.model);
    this.location.text = row.location;
    this.locationText.text = row.locationText;
    this.#showRecipe(pet, row.summon ?? []);
    this.#showSkills(pet, row.show1, row.show3);
    this.atk.text = `攻击力：<b>${row.atk}</b>`;
    this.spd.text = `攻速：<b>${row.spd}</b>`;
    // The first stage of the kind is left out. A pet without a Mark has no stages to list.
    const stages = row.Mark ? (sysTowerDefend.tdPetArchTypeMap.get(row.Mark) ?? []).slice(1) : [];
    showRows(this.stages, this.stageItem, stages, TDPetDetailStarItem, (item, { lv, show2 }) =>
      item.init(lv > row.lv, lv, show2),
    );
  }

  /**
   * A pet that is not summoned from others has an empty list, and the whole recipe is hidden.
   */
  #showRecipe(pet: PetRow, summon: readonly number[]): void {
    this.recipe.active = summon.length > 0;
    for (const [i, cell] of this.needed.entries()) {
      // Cells beyond the ingredients are switched off. With three ingredients, cells 0 to 2 show.
      cell.node.active = i < summon.length;
      cell.init(sysData.sysPet.findById(summon[i] ?? 0));
      cell.hideText();
      cell.setAddActive(false);
    }
    // There is one sign fewer than there are ingredients, as signs stand between them: three
    // ingredients need two.
    for (const [i, sign] of this.plus.entries()) sign.active = i < summon.length - 1;
    this.result.init(pet);
    this.result.hideText();
    this.result.setAddActive(false);
  }

  #showSkills(
    { quality }: PetRow,
    own: readonly number[],
    later: readonly (readonly [number, number])[],
  ): void {
    // The pet's own skills come first, without the usual attack, and carry star 0. Those from the
    // second list carry the star that unlocks them, so star above 0 tells the two kinds apart
    // below.
    const cards = [
      ...own.filter(id => id !== USUAL).map(id => ({ id, star: 0 })),
      ...later.map(([id, star]) => ({ id, star })),
    ];
    showRows(this.skills, this.skillItem, cards, TDSkillItem, (card, { id, star }, i) => {
      card.init(id, 1, true, star > 0, i);
      // Replaces the name of a later skill by the star at which it unlocks, so 3 gives 3星解锁.
      if (star > 0) card.setPetSkillName(`${star}星解锁`);
      card.setQuality(quality);
      card.clickCallback = () =>
        openInRun('towerDefendPetSkillTips', view => {
          // The tips take the quality of the pet along with the skill, as it decides their
          // background and colour.
          view.show();
          view.setData(id, quality);
        });
    });
  }
}

export class TDPetDetailStarItem extends Component {
  open = ref(Node);
  lock = ref(Node);
  text = ref(Label);
  starInfo = ref(PetStarItem);

  init(isLocked: boolean, star: number, text: string): void {
    // Exactly one of the two nodes shows.
    this.open.active = !isLocked;
    this.lock.active = isLocked;
    this.text.text = text;
    this.starInfo.init(star);
  }
}
