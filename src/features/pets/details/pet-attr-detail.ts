/*
 * Shows one pet and carries out what its buttons ask. Both init and initOtherView go through
 * #show, which stores the pet and its view, fills figure, skills and numbers, and switches the six
 * buttons off; init then lets #showButtons switch on those that fit. A click comes in through
 * onclickButton, which passes the pet on screen to the matching action. Actions that change the
 * pet or turn to another end in init again, so the page is redrawn from player data and not
 * patched. The neighbours come from the sorted pet list, looked up anew at each turn.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { gameApi } from '#startup/game-api';
import { watchDots } from '#state/dots';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { revealNum, showPropSourceView, showRedPoint } from '#state/utils';
import { clearTexts } from '#ui/kit/clear-texts';
import { PetFigure } from '../cells/pet-figure';
import { PetSkillItem, PetSkillPreviewItem } from '../cells/pet-skill-item';
import { joinPets, tellNothingToJoin } from '../compound/compound-pets';
import { deployFirst, takePetDown } from '../line-up';
import type { PetRow, PetStarRow } from '../rows';
import { showStarSkills } from '../star-skills';
import { isStarred } from '../sys-pet';
import type { PetDetails } from './pet-details';

/**
 * onclickButton gets these numbers as text, so "3" turns to the previous pet. A number outside 1
 * to 6 does nothing.
 */
const Button = { takeDown: 1, deploy: 2, previous: 3, next: 4, join: 5, source: 6 } as const;

/** -1 for a pet that the player no longer has. */
const placeInList = (pet: PetRow): number =>
  sysData.sysPet.getSortPetList().findIndex(({ id }) => id === pet.id);

/** All about one pet, and what the player can do with it. */
export class PetAttrDetail extends Component {
  figure = ref(PetFigure);
  /** Skills that come with stars. */
  skillContent = refs(PetSkillItem);
  injury = ref(RichText);
  attackSpeed = ref(RichText);
  attr = ref(RichText);
  finalInjury = ref(Label);
  joinBtn = ref(Node);
  craftbtn = ref(Node);
  reducebtn = ref(Node);
  getbtn = ref(Node);
  beforebtn = ref(Node);
  nextbtn = ref(Node);
  petSkillPreviewItem = ref(PetSkillPreviewItem);
  /**
   * Null until the first init; until then clicks and red point updates return without doing
   * anything.
   */
  _data: PetRow | null = null;
  /** In the list of the player's pets; -1 for one from elsewhere. */
  _index = -1;
  _view: PetDetails | null = null;
  /** Only the player's own pets do more than show themselves. */
  #isOwn = false;

  override start(): void {
    watchDots(this, this.updateRedPoint);
  }

  /** A pet of the player, with all buttons. */
  init(pet: PetRow, index: number, view: PetDetails | null): void {
    // A pet whose quality has no stars counts as star 0, so starOf is not asked for it.
    const star = isStarred(pet.quality) ? sysData.sysPet.starOf(pet.id) : 0;
    this.#show(pet, star, view);
    // Set before the buttons are drawn. From here on updateRedPoint may redraw them, which it must
    // not do for a pet that is only looked at.
    this.#isOwn = true;
    this.#showButtons(pet, index);
  }

  /** Any pet, only to be looked at. */
  initOtherView(pet: PetRow, star: number, view: PetDetails | null): void {
    this.#show(pet, isStarred(pet.quality) ? star : 0, view);
    this.#isOwn = false;
    this._index = -1;
    // Has to follow #show, which switches this label on whenever the star row is found. The number
    // in it is the player's own and says nothing about another's pet.
    this.finalInjury.node.active = false;
  }

  #show(pet: PetRow, star: number, view: PetDetails | null): void {
    this._data = pet;
    this._view = view;
    this.figure.show(pet, star);
    // Undefined when there is no row for this star and pet. Skills then get no effect, the preview
    // gets 0 and 0, and the texts are cleared.
    const row = sysData.sysPet.getPetUpgradeStarInfo(star, pet.id);
    showStarSkills(this.skillContent, pet, row?.effect);
    this.petSkillPreviewItem.init(...(row?.effect[0] ?? [0, 0]));
    if (row) this.#showAttributes(pet, row);
    else clearTexts(this);
    // Switched off for both kinds of pet, so that a look at another's pet leaves none behind from
    // one of the player's own.
    const buttons = [this.joinBtn, this.craftbtn, this.reducebtn, this.getbtn, this.beforebtn, this.nextbtn];
    for (const node of buttons) node.active = false;
  }

  #showAttributes(pet: PetRow, { injuryCoefficient, attackSpeed, attr }: PetStarRow): void {
    const text = ([id, value]: readonly [number, number]) => `+${revealNum(id, value)}`;
    this.injury.text = text(injuryCoefficient);
    this.attackSpeed.text = text(attackSpeed);
    this.attr.text = attr[0] ? text(attr[0]) : '';
    // The row gives just the id under which the number is written; the value itself comes from the
    // player's data.
    const power = revealNum(injuryCoefficient[0], playerData.pet.getNowAnyAttr(pet.id));
    this.finalInjury.node.active = true;
    this.finalInjury.text = `当前出战最终伤害系数：${power}`;
  }

  #showButtons(pet: PetRow, index: number): void {
    // Decides between reducebtn and joinBtn, which are never on together. A pet that is neither
    // deployed nor in the bag has neither.
    const isDeployed = playerData.pet.getPetUsedType(pet.id) > 0;
    const isHeld = playerData.bag.getAmount(pet.id) > 0;
    this._index = index;
    this.beforebtn.active = index > 0;
    // With five pets, index 4 hides this button, as 4 < 4 fails, and index 0 hides the one before.
    // At -1 both are hidden.
    this.nextbtn.active = index >= 0 && index < sysData.sysPet.getSortPetList().length - 1;
    this.reducebtn.active = isDeployed;
    this.joinBtn.active = isHeld && !isDeployed;
    this.craftbtn.active = !isStarred(pet.quality);
    this.getbtn.active = true;
    this.figure.activityEx.active = Boolean(pet.activityExclusive);
    this._view?.contorlUpgradeTag(isStarred(pet.quality));
    showRedPoint(this.craftbtn, this.craftbtn.active && sysData.sysPet.checkPetTypeCanSyn(pet.type));
  }

  /** Joining may have used up the pet itself. */
  updateRedPoint = (): void => {
    // The place is searched again because the list may have changed since init; a pet that is gone
    // gets -1 and loses both arrows.
    const pet = this._data;
    if (pet && this.#isOwn) this.#showButtons(pet, placeInList(pet));
  };

  // Actions

  async onclickButton(_event: unknown, kind: string): Promise<void> {
    const pet = this._data;
    const button = Number(kind);
    if (!pet) return;
    if (button === Button.takeDown) await this.#takeDown(pet);
    else if (button === Button.deploy) this.#deploy(pet);
    else if (button === Button.previous) this.#turn(pet, -1);
    else if (button === Button.next) this.#turn(pet, 1);
    else if (button === Button.join) this.#join(pet);
    else if (button === Button.source) showPropSourceView(pet.id);
  }

  async #takeDown(pet: PetRow): Promise<void> {
    // While the server answers, the page may have closed or turned. What is redrawn is therefore
    // the pet now on screen, not the one taken down.
    const isDown = await takePetDown(pet.id);
    // The player may have turned to another one.
    if (isDown && this.valid && this._data) this.init(this._data, this._index, this._view);
  }

  #deploy(pet: PetRow): void {
    // Kept for the callbacks, one of which runs after the server's answer. By then the view may be
    // closed, hence the check of `valid` before closing it.
    const view = this._view;
    const close = () => void (view?.valid && view.close());
    const full = () => {
      view?.petView?.isChangeNode(pet.id);
      close();
    };
    // Without a free position `full` hands the pet to the page that lists the pets, if there is
    // one, and closes this view. After a successful deployment it just closes.
    deployFirst(pet, full, close);
  }

  #turn(pet: PetRow, step: number): void {
    // From the first pet a step back gives 0 - 1 = -1, where the list holds nothing, so the page
    // stays as it is.
    const index = placeInList(pet) + step;
    const next = sysData.sysPet.getSortPetList()[index];
    if (!next) return;
    // The view must learn of the turn too, since its tabs and its refresh draw from petData and
    // petIndex. Without this they would go back to the earlier pet.
    if (this._view) Object.assign(this._view, { petData: next, petIndex: index });
    this.init(next, index, this._view);
  }

  #join({ type }: PetRow): void {
    const { sysPet } = sysData;
    if (!sysPet.checkPetTypeCanSyn(type)) {
      tellNothingToJoin();
      return;
    }
    const { syncCostPet, synNewPet } = sysPet.oneKeySynPetByType(type);
    // Handed over uncalled: nothing is sent to the server in this method, and joinPets gets the
    // request together with cost and result.
    const ask = () => gameApi.petApi.setPetCompoundOne(type);
    joinPets(syncCostPet, synNewPet, ask, this._view?.petView ?? null);
  }
}
