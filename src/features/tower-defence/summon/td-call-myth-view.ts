/*
 * Lists the myth pets, those that can be called first, and shows for each which pets it needs and
 * which of them are on the stage. A click on a cell goes through the view to the run's UI
 * controller, and the view closes only if that call succeeds.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { PetItem } from '#features/pets/cells/pet-item';
import type { PetRow } from '#features/pets/rows';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { run } from '../run/td-game-data';
import { TDPetItem } from '../views/td-pet-item';

/** All myth pets, and who has to stand on the stage for each. */
export class TDCallMythView extends ViewObject {
  content = ref(Node);
  mythItem = ref(Prefab);

  init(): void {
    const data = run();
    const callable = new Set(data.getAllCanCallPet().map(({ id }) => id));
    // Sorting is stable, so within both groups the pets keep their given order.
    const order = ({ id }: PetRow) => (callable.has(id) ? 0 : 1);
    const pets = data.getAllMythPet().sort((a, b) => order(a) - order(b));
    showRows(this.content, this.mythItem, pets, TDCallMythItem, (item, pet) =>
      item.init(pet, callable.has(pet.id), this),
    );
  }

  call(petId: number): void {
    // Without a running game the chain yields undefined, and the view stays open.
    if (run().tdGameCtrl?.tdMain?.tdGameUICtrl.callMyth(null, String(petId))) this.close();
  }
}

export class TDCallMythItem extends Component {
  pet = ref(PetItem);
  petName = ref(Label);
  state = ref(Label);
  needed = ref(Node);
  petItem = ref(Prefab);
  callBtn = ref(Button);
  #pet: PetRow | null = null;
  #view: TDCallMythView | null = null;

  /**
   * What comes in as isOwned is whether getAllCanCallPet lists the pet.
   */
  init(pet: PetRow, isOwned: boolean, view: TDCallMythView): void {
    this.#pet = pet;
    this.#view = view;
    const { sysPet, sysTowerDefend } = sysData;
    const { need, curr } = run().getCallMythCondition(pet.id);
    this.pet.initSynPreivew(pet, 0, sysPet.starOf(pet.id));
    this.pet.setGrayIcon(!isOwned);
    this.petName.text = pet.name;
    this.petName.color = sysPet.getPetQualityColor(pet.quality);
    this.state.text = isOwned ? `已就位${curr}/${need}` : '拥有该神兽后可召唤';
    // Needs both: a pet at 2 of 3 has no button, nor has a complete one that is not owned.
    this.callBtn.node.active = isOwned && need === curr;
    const wanted = (sysTowerDefend.tdAttrConfigMap.get(pet.id)?.summon ?? []).flatMap(
      id => sysPet.findById(id) ?? [],
    );
    showRows(this.needed, this.petItem, wanted, TDPetItem, (cell, each, i) => {
      // Counts the same pet up to and including this cell, so duplicates are lit one by one. If a
      // pet is needed twice and one stands on the stage, its first cell has 1 < 1 and stays
      // coloured, the second has 1 < 2 and turns grey.
      const before = wanted.slice(0, i + 1).filter(({ id }) => id === each.id).length;
      cell.init(each);
      cell.hideText();
      cell.setAddActive(false);
      cell.setGrayIcon((run().tdGameCtrl?.getHeroStageCount(each.id) ?? 0) < before);
    });
  }

  onclickCall(): void {
    if (this.#pet) this.#view?.call(this.#pet.id);
  }
}
