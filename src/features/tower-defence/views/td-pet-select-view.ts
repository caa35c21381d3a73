/*
 * Lets the player choose favourite races and look through the pets that the tower defence has.
 * Choices are collected in a list of this view and reach the entrance only on confirmation. Below
 * the races the pets stand in groups by quality, and a tap on one opens its details. The group
 * rows call back into this view for that.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { PetRow } from '#features/pets/rows';
import { isStarred } from '#features/pets/sys-pet';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { openInRun } from './open';
import type { TDEntranceView } from './td-entrance-view';
import { TDPetItem } from './td-pet-item';

/**
 * The order matters: the position of a race here is also that of its item under the races node.
 */
const RACES = [1, 2, 3, 4, 5, 6, 7, 8, 9];
const MOST = 5;

const isOwned = ({ id }: PetRow) => playerData.bag.getAmount(id) > 0;

/** The player's favourite races, and all pets that can take part. */
export class TDPetSelectView extends ViewObject {
  races = ref(Node);
  petItem = ref(Prefab);
  groups = ref(Node);
  group = ref(Prefab);
  #entrance!: TDEntranceView;
  #chosen: number[] = [];

  init(entrance: TDEntranceView): void {
    const { sysPet, sysTowerDefend } = sysData;
    this.#entrance = entrance;
    // A copy, so that leaving without confirming changes nothing at the entrance.
    this.#chosen = [...entrance.selectRace];
    showRows(this.races, this.petItem, RACES, TDPetItem, (item, race) => {
      item.init(sysPet.getPetListByType(race)[0]);
      item.hideText();
      item.setAddActive(false);
      item.setSelect(this.#chosen.includes(race));
      // A race without a pet gives the callback nothing, and the tap is ignored.
      item.setClickCallback(pet => pet && this.selectPetRace(pet));
    });
    // Turns round the order of the quality map. Pets without a tower defence row are dropped, and
    // so is a quality that has none left.
    const groups = [...sysPet.petQualityMap].reverse().flatMap(([quality, pets]) => {
      const own = pets.filter(({ id }) => sysTowerDefend.tdAttrConfigMap.has(id));
      return own.length > 0 ? [{ quality, pets: own }] : [];
    });
    showRows(this.groups, this.group, groups, TDPetAllPreviewItem, (item, { quality, pets }) =>
      item.init(pets, quality, this),
    );
  }

  selectPetRace({ type }: PetRow): void {
    const isChosen = this.#chosen.includes(type);
    // Only adding is bound by the limit. With five chosen, a sixth is refused, but one of the five
    // can still be taken out.
    if (!isChosen && this.#chosen.length >= MOST) {
      viewManage.showTips('最多选择5个种族');
      return;
    }
    // Makes a new list and then updates just the tapped item, so the rows need not be built again.
    this.#chosen = isChosen ? this.#chosen.filter(race => race !== type) : [...this.#chosen, type];
    this.races.children[RACES.indexOf(type)]?.getComponent(TDPetItem)?.setSelect(!isChosen);
  }

  onclickConfirm(): void {
    // The entrance may have gone while this view was open; then there is nothing to update.
    if (this.#entrance.valid) {
      this.#entrance.selectRace = this.#chosen;
      this.#entrance.updateSelectPet();
    }
    this.close();
  }

  openTDPetDetail(pet: PetRow): void {
    openInRun('towerDefendPetDetailView', view => {
      view.show();
      view.init(pet);
    });
  }
}

/** The pets of a quality. Of starred ones only the player's best shows. */
export class TDPetAllPreviewItem extends Component {
  qualityTips = ref(Label);
  petItem = ref(Prefab);
  content = ref(Node);

  init(pets: readonly PetRow[], quality: number, view: TDPetSelectView): void {
    const { sysEquip, sysPet } = sysData;
    const look = sysEquip.fingColorId(quality);
    this.qualityTips.text = look?.name ?? '';
    if (look) this.qualityTips.color = look.colour;
    // Keyed by pet id where quality has no stars, so that each pet shows, and by Mark where it
    // has, so that one pet stands for its kind.
    const shown = new Map<number, PetRow>();
    for (const pet of [...pets].reverse()) {
      // The last pet in the list of this kind that the player owns. The list is not limited to the
      // quality of this group.
      const own = sysPet.petArchTypeMap.get(pet.Mark)?.findLast(isOwned);
      if (!isStarred(quality)) shown.set(pet.id, pet);
      else if ((!own || own === pet) && !shown.has(pet.Mark)) shown.set(pet.Mark, pet);
    }
    showRows(this.content, this.petItem, [...shown.values()], TDPetItem, (item, pet) => {
      item.init(pet);
      item.hideText();
      item.setAddActive(false);
      // A starred pet that is not owned stands for its kind only, and is greyed.
      item.setGrayIcon(isStarred(quality) && !isOwned(pet));
      item.setClickCallback(() => view.openTDPetDetail(pet));
    });
  }
}
