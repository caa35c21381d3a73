/*
 * Lists the pets of another player and opens the details of the one that is tapped. openPets loads
 * and shows the view and then hands over the entries, which initView turns into table rows. An
 * item keeps its row, so that a later tap knows which pet is meant.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ShowEntry } from '#messages/records/player-show';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { ItemCell } from '#ui/kit/item-cell';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { PetStarItem } from '#ui/widgets/pet-star-item';
import type { PetRow } from '../pets/rows';

/** A pet of another player. */
export class PlayerPetItem extends Component {
  cell = ref(ItemCell);
  txt_name = ref(Label);
  stars = ref(PetStarItem);
  #pet: PetRow | null = null;

  setData(pet: PetRow): void {
    // Without star information the pet counts as having 0 stars, and the stars are hidden below.
    const star = sysData.sysPet.getPetUpgradeStarInfo(0, pet.id)?.lv ?? 0;
    this.#pet = pet;
    this.cell.quality = pet.quality;
    this.txt_name.text = pet.name;
    this.stars.node.active = star > 0;
    this.stars.init(star);
    void setSprite(this.cell.icon, DRD.icon.peticon + pet.icon);
  }

  openOthersPetDetails(): void {
    const pet = this.#pet;
    if (!pet) return;
    viewManage.open(DRD.viewObject.petDetails, view => view.initOtherView(pet, 0));
  }
}

/** All pets that another player has lined up. */
export class PlayerPetInfo extends ViewObject {
  list = ref(RowList);

  initView(entries: readonly ShowEntry[]): void {
    // An id that the pet table does not know yields an empty list and so drops out: three entries
    // with one unknown give two rows.
    const pets = entries.flatMap(({ id = 0 }) => sysData.sysPet.findById(id) ?? []);
    this.list.showRows(pets, PlayerPetItem, (row, pet) => row.setData(pet));
  }
}

export function openPets(companions: readonly ShowEntry[] = []): void {
  viewManage.shortLoad(DRD.viewObject.playerPetInfo, view => {
    view.show();
    view.initView(companions);
  });
}
