/*
 * Draws a pet as a square cell, for the player's own list as well as for previews. The entry
 * methods all go through `#show`, which clears what an earlier pet left behind; `init` then adds
 * the marks of an owned pet and, on a page, the dragging. The index and `petView` decide later
 * which form of the details a tap opens.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { changeNumToK, setSprite } from '#state/utils';
import { CommonTouchMoveItem } from '#ui/common/controls/common-touch-move-item';
import { viewManage } from '#ui/views/view-manage';
import { PetStarItem } from '#ui/widgets/pet-star-item';
import type { Companion } from '../companion';
import type { PetRow } from '../rows';
import { isStarred } from '../sys-pet';

export const _petitem = { add: 1, this: 2, lock: 3, max: 4 } as const;

/** A pet as a square. */
export class PetItem extends Component {
  bg = ref(Sprite);
  icon = ref(Sprite);
  add = ref(Node);
  up = ref(Node);
  lock = ref(Node);
  puton = ref(Node);
  txt = ref(Label);
  quality = ref(Label);
  starInfo = ref(PetStarItem);
  newTag = ref(Node);
  redPoint = ref(Node);
  gray = ref(Node);
  touchItem = ref(CommonTouchMoveItem);
  /** What a tap does in place of showing all about the pet. */
  tapped: (() => void) | null = null;
  /** The page that lists the player's pets. */
  petView: Companion | null = null;
  #pet: PetRow | null = null;
  /** In that list; -1 elsewhere. */
  #index = -1;

  /** One of the player's pets. */
  init(pet: PetRow, index: number): void {
    const { sysPet } = sysData;
    // Must come first: `#show` sets the index to -1 and hides the marks that the next lines set.
    this.#show(pet, playerData.bag.getAmount(pet.id), sysPet.starOf(pet.id));
    this.#index = index;
    this.puton.active = playerData.pet.getPetUsedType(pet.id) > 0;
    this.up.active = sysPet.checkPetCanStarUp(pet.id);
    this.newTag.active = this.petView?.isNew(pet.id) ?? false;
    const { petView: page } = this;
    this.touchItem.node.active = page !== null;
    this.touchItem.picture = this.icon.node;
    // Without a page there is no list to scroll and nowhere to drop the pet, so dragging stays
    // off.
    if (!page) return;
    // The touch item lies over the cell while dragging is on, and is given the tap as well as the
    // drop.
    this.touchItem.init(
      page.scroll,
      () => true,
      () => this.openPetDetails(),
      place => page.dropPet(pet.id, place),
    );
  }

  /** Any pet, with how many of them. */
  initSynPreivew(pet: PetRow, count: number, star: number): void {
    // Leaves the index at -1, so a tap shows the details without the actions of the list, even if
    // `petView` is set.
    this.#show(pet, count, star);
  }

  initPreivew(pet: PetRow): void {
    this.#show(pet, 0, sysData.sysPet.starOf(pet.id));
  }

  #show(pet: PetRow, count: number, star: number): void {
    this.#pet = pet;
    this.#index = -1;
    // Cells are reused, so every mark is put out before a caller lights its own.
    for (const node of [this.add, this.up, this.lock, this.puton, this.newTag, this.redPoint])
      node.active = false;
    this.touchItem.node.active = false;
    void setSprite(this.icon, DRD.icon.peticon + pet.icon);
    // A count of 0, as in `initPreivew`, shows no number at all.
    this.txt.text = count > 0 ? `x${changeNumToK(count, 0)}` : '';
    this.starInfo.node.active = isStarred(pet.quality) && star > 0;
    this.starInfo.init(star);
    this.quality.text = '';
    // With the quality passed in, only the plate changes and the label stays empty; calling
    // `setQuality()` afterwards writes the name.
    this.setQuality(pet.quality);
    this.setGrayIcon(false);
  }

  /** The plate alone; without a quality given, with the name of the pet's own. */
  setQuality(quality?: number): void {
    const shown = quality ?? this.#pet?.quality ?? 0;
    const plate = sysData.sysEquip.fingColorId(shown)?.bottom;
    // A quality without a plate keeps the background as it was.
    if (plate) void setSprite(this.bg, DRD.icon.equipQuality + plate);
    if (quality === undefined) this.quality.text = sysData.sysPet.findByIdQuality(shown)?.qualityName ?? '';
  }

  setGrayIcon(isGrey: boolean): void {
    this.gray.active = isGrey;
  }

  onclickButton(): void {
    if (this.tapped) this.tapped();
    else this.openPetDetails();
  }

  /** Those of the own list with all that can be done with them. */
  openPetDetails(): void {
    const pet = this.#pet;
    // Read before the view opens, because the callback may run after the cell has been given
    // another pet.
    const [page, index] = [this.petView, this.#index];
    if (!pet) return;
    viewManage.open(DRD.viewObject.petDetails, view => {
      // `init` needs the place in the list to work with the page; a pet from elsewhere gets its
      // star looked up instead.
      if (page && index >= 0) view.init(pet, index, page);
      else view.initOtherView(pet, sysData.sysPet.starOf(pet.id));
    });
  }
}
