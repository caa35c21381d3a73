/*
 * Lists suggested line-ups in three nested steps. The view makes a row for each suggestion in the
 * table, a row turns its pet ids into pets and makes an entry for each, and an entry shows the pet
 * with its first skill and whether the player has something as good. Both lists are built by
 * showRows, which gets the init of the next step as its callback.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PetItem } from '../cells/pet-item';
import { PetSkillItem } from '../cells/pet-skill-item';
import type { PetRow, PetSuggestRow } from '../rows';

/** Pets that go well together. */
export class PetSuggestLineupView extends HalfFullScreenView {
  suggestLineupSV = ref(ScrollView);
  suggestLineupItem = ref(Prefab);

  init(): void {
    const { content } = this.suggestLineupSV;
    const rows = sysData.sysPet.suggestLineupRef;
    showRows(content, this.suggestLineupItem, rows, PetSuggestLineupItem, (item, row) => item.init(row));
  }
}

/**
 * One suggestion: its name, its text and the pets in it.
 */
export class PetSuggestLineupItem extends Component {
  lineupName = ref(Label);
  lineupText = ref(Label);
  content = ref(Node);
  skillRow = ref(Prefab);

  init({ name, text, pets }: PetSuggestRow): void {
    // An id without a row becomes an empty list, which flatMap drops; the other pets close up in
    // their order.
    const rows = pets.flatMap(id => sysData.sysPet.findById(id) ?? []);
    this.lineupName.text = name;
    this.lineupText.text = text;
    showRows(this.content, this.skillRow, rows, PetSuggestLineupSkillItem, (item, pet) => item.init(pet));
  }
}

/** A suggested pet, with the skill for which it is suggested. */
export class PetSuggestLineupSkillItem extends Component {
  pet_item = ref(PetItem);
  skillItem = ref(PetSkillItem);
  skillDesc = ref(RichText);

  /**
   * Counts as owned if the bag holds a pet of the same type with at least the same quality. For a
   * suggested quality of 4 a held 5 will do, a held 3 won't.
   */
  init(pet: PetRow): void {
    const { sysEquip, sysPet } = sysData;
    // With its stars it is a pet of its own, and has the skill all the same.
    const isOwned = sysPet
      .getPetListByType(pet.type)
      .some(({ id, quality }) => quality >= pet.quality && playerData.bag.getAmount(id) > 0);
    // Star 0 is asked for whatever the player has reached, so the entry shows the skill as the pet
    // has it from the start. Without a row or an effect, id and level are both 0.
    const [skillId, level] = sysPet.getPetUpgradeStarInfo(0, pet.id)?.effect[0] ?? [0, 0];
    const skill = sysPet.getPetSkillRefById(skillId);
    // By the quality of the suggested pet, even if the player owns a better one.
    const color = sysEquip.fingColorId(pet.quality)?.colour ?? '';
    this.skillItem.init(skillId, level, false, !isOwned);
    this.skillItem.lv.node.active = isOwned;
    this.skillDesc.text = `<b><color=${color}>${skill?.name ?? ''}:${skill?.text ?? ''}</color></b>`;
    // Drawn from the suggested row with zeros, not with the player's own stars.
    this.pet_item.initSynPreivew(pet, 0, 0);
  }
}
