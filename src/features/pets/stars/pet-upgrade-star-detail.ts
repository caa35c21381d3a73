/*
 * Shows one pet with its present and next star, and carries out the raise and the reset. `init`
 * sets the pet and derives both star rows from it; the arrows, `follow` and a finished change come
 * back to it through `#show`. A raise or reset first notes in `#expected` which pet should result
 * and which places it takes over, then sends the request, books the answer into the bag and ends
 * in `#becameOther`, which refreshes the list, moves the line-up and turns to the new pet. If no
 * answer comes, the note stays for `follow`.
 */
import { Component } from '#engine/component';
import { SpineView } from '#engine/motion/spine';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { gameApi } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import type { ItemPair } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showCommonReward, showRedPoint } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { PropItem } from '#ui/widgets/prop-item';
import { PetFigure } from '../cells/pet-figure';
import { PetSkillPreviewItem } from '../cells/pet-skill-item';
import { tellNothingToJoin } from '../compound/compound-pets';
import type { PetDetails } from '../details/pet-details';
import { repairLineUp, takePlaces } from '../line-up';
import type { PetSchemeEntry } from '../pet-data';
import type { PetRow, PetStarRow } from '../rows';
import { isStarred } from '../sys-pet';
import { PetUpgradeStarInfoItem, PetUpgradeStarPreviewItem } from './star-info';

const Button = { previous: 1, next: 2, preview: 3, raise: 4, reset: 5 } as const;

/** The first quality with stars. */
const STARRED = 7;

/** A row of the window tips: what a reset gives back. */
const RESET = 500;

type Skills = PetStarRow['effect'];

/**
 * Worked out anew on each call, because it depends on what the bag holds.
 */
const starredPets = (): PetRow[] => sysData.sysPet.getSortPetList(STARRED);

/** The stars of a pet: what the next one brings and costs. */
export class PetUpgradeStarDetail extends Component {
  figure = ref(PetFigure);
  beforebtn = ref(Node);
  nextbtn = ref(Node);
  upgradeBtn = ref(Node);
  resetBtn = ref(Node);
  costItem = ref(PropItem);
  costNum = ref(RichText);
  leftUpgradeStarInfo = ref(PetUpgradeStarInfoItem);
  rightUpgradeStarInfo = ref(PetUpgradeStarInfoItem);
  /** Between the two. */
  upStarArr = ref(Node);
  maxLvTips = ref(Node);
  newSkillTips = ref(Node);
  /** Shines around a pet that has won a star. */
  upgradeEff = ref(SpineView);
  /** All stars to come. */
  uStarPreivewRoot = ref(Node);
  uStarPreivewContent = ref(Node);
  uStarPreivewItem = ref(Prefab);
  petSkillPreviewItem = ref(PetSkillPreviewItem);

  _data: PetRow | null = null;
  /** Among the starred pets of the player; -1 for one that he does not have. */
  _index = -1;
  _view: PetDetails | null = null;
  _currUpgradeStarInfo: PetStarRow | null = null;
  /** None at the last star. */
  _nextUpgradeStarInfo: PetStarRow | null = null;

  override start(): void {
    watchDots(this, this.updateRedPoint);
    // More copies may come from where a tap on the button has led.
    overallEventTarget.onFor(this)('BagItemChange', ({ id }) => {
      // `#price` is read when the bag changes, so turning to another pet needs no new listener.
      if (id === this.#price[0]) this.scheduleOnce(this.#showCost);
    });
  }

  /**
   * Otherwise the preview would still lie open when the page is shown again.
   */
  override onDisable(): void {
    this.hideUpgradeStarPreivew();
  }

  init(pet: PetRow, index: number, view: PetDetails | null): void {
    const { sysPet } = sysData;
    this._data = pet;
    this._index = index;
    this._view = view;
    const star = this.#star;
    const row = sysPet.getPetUpgradeStarInfo(star, pet.id) ?? null;
    this._currUpgradeStarInfo = row;
    // Id 0 stands for no further form. At star 10 it is forced, whatever `upId` says, and the page
    // then shows the last star.
    const nextId = star < sysPet.petMaxStarLv ? (row?.upId ?? 0) : 0;
    this._nextUpgradeStarInfo = sysPet.getPetUpgradeStarInfo(star + 1, nextId) ?? null;
    this.figure.show(pet, star);
    this.figure.activityEx.active = Boolean(pet.activityExclusive);
    this.resetBtn.active = star > 0;
    this.beforebtn.active = index > 0;
    // An index of -1 switches off both arrows.
    this.nextbtn.active = index >= 0 && index < starredPets().length - 1;
    if (row) this.#showStars(row, this._nextUpgradeStarInfo);
    view?.contorlUpgradeTag(isStarred(pet.quality));
    this.updateRedPoint();
  }

  /**
   * Pets below the starred qualities count as star 0, and so does a negative level.
   */
  get #star(): number {
    const pet = this._data;
    return pet && isStarred(pet.quality) ? Math.max(0, playerData.pet.getPetLv(pet.id)) : 0;
  }

  #showStars(row: PetStarRow, next: PetStarRow | null): void {
    const hasNext = next !== null;
    const onWay = [this.upStarArr, this.upgradeBtn, this.costItem.node.parent!];
    // The parent of the cost item is switched, so whatever else lies under it goes along.
    for (const node of [...onWay, this.rightUpgradeStarInfo.node]) node.active = hasNext;
    this.maxLvTips.active = !hasNext;
    // Later stars only raise the skills.
    this.newSkillTips.active = hasNext && next.effect.length > row.effect.length;
    this.petSkillPreviewItem.init(...(row.effect[0] ?? [0, 0]));
    if (!next) {
      // The empty list has to be passed: without the argument the item would show all skills of
      // the row.
      this.leftUpgradeStarInfo.init(row, []);
      return;
    }
    const { retLeftEffect, retRightEffect } = this.comparePetSkillEffect(row.effect, next.effect);
    this.leftUpgradeStarInfo.init(row, retLeftEffect);
    this.rightUpgradeStarInfo.init(next, retRightEffect);
    this.costItem.setData({ itemId: row.companion, amount: 1 }, false);
    this.#showCost();
  }

  /**
   * Kept as an arrow function in a field so that `this` survives when it is handed to
   * `scheduleOnce`.
   */
  #showCost = (): void => {
    const [held, needed] = [this.getCurrConsumeAmount(), this.#price[1]];
    const color = held >= needed ? '#9df464' : '#ff5555';
    this.costNum.text =
      `<outline color=#1b1512 width=2><color=${color}>${held}</color>` +
      `<color=#e3dcc7>/${needed}</color></outline>`;
    this.updateRedPoint();
  };

  /** What only one of the two has. */
  comparePetSkillEffect(left: Skills, right: Skills): { retLeftEffect: Skills; retRightEffect: Skills } {
    // Compares ids alone, so a skill that only gains a level appears on neither side. Skills 1 and
    // 2 against 1, 2 and 3 leave nothing on the left and 3 on the right.
    const without = (skills: Skills, others: Skills) =>
      skills.filter(([id]) => !others.some(([other]) => other === id));
    return { retLeftEffect: without(left, right), retRightEffect: without(right, left) };
  }

  /** Copies for the next star. */
  get #price(): ItemPair {
    // Without a row or a cost this is a price of nothing, which any holding meets.
    return this._currUpgradeStarInfo?.consume?.[0] ?? [0, 0];
  }

  /** Copies that can pay for it. The pet itself is not its own price. */
  getCurrConsumeAmount(): number {
    const [itemId] = this.#price;
    // With a price of 2 copies of the pet itself, holding 3 leaves 2 and is enough, while holding
    // 2 leaves 1 and is not. The lower bound matters for a pet that is not held, where the
    // difference would be -1.
    return Math.max(0, playerData.bag.getAmount(itemId) - Number(itemId === this._data?.id));
  }

  updateRedPoint = (): void => {
    if (!this._data) return;
    showRedPoint(this.upgradeBtn, sysData.sysPet.checkPetCanStarUp(this._data.id));
  };

  // Actions

  async onclickButton(_event: unknown, kind: string): Promise<void> {
    const button = Number(kind);
    if (button === Button.previous) this.#turn(-1);
    else if (button === Button.next) this.#turn(1);
    else if (button === Button.preview) this.#showPreview();
    else if (button === Button.raise) await this.#raise();
    else if (button === Button.reset && this.#star > 0) confirmByTips(RESET, () => void this.#reset());
  }

  #turn(step: number): void {
    const pets = starredPets();
    // The place is looked up again instead of taken from `_index`, since the bag may have changed
    // the list since `init`.
    const index = pets.findIndex(({ id }) => id === this._data?.id) + step;
    const pet = pets[index];
    if (!pet) return;
    this.#show(pet, index);
    this._view?.updateRedPoint();
  }

  #show(pet: PetRow, index: number): void {
    // The details view keeps its own pet and index, which must stay in step with this page.
    if (this._view) Object.assign(this._view, { petData: pet, petIndex: index });
    this.init(pet, index, this._view);
  }

  gotoPetIdItem(petId: number): void {
    const pet = sysData.sysPet.findById(petId);
    if (!pet) return;
    // Searches the list of all held pets, yet the index of a starred one also fits `starredPets`:
    // higher quality sorts first, so no unstarred pet stands before it.
    this.#show(
      pet,
      sysData.sysPet.getSortPetList().findIndex(({ id }) => id === petId),
    );
  }

  #showPreview(): void {
    // The forms are sorted by star, so the cut removes the lowest. The rest are listed whatever
    // star the pet has already reached.
    const forms = sysData.sysPet.getPetSameModelList(this._data?.modle ?? '').slice(1);
    this.uStarPreivewRoot.active = true;
    showRows(
      this.uStarPreivewContent,
      this.uStarPreivewItem,
      forms,
      PetUpgradeStarPreviewItem,
      (row, { id }) => row.init(id),
    );
  }

  hideUpgradeStarPreivew(): void {
    this.uStarPreivewRoot.active = false;
  }

  /** Both change the pet for another, so only one of them runs at a time. */
  #ask = oneAtATime((change: () => Promise<void>) => change());

  /** What the last request makes of the pet, how many of these there were before, and where it shall stand. */
  #expected: { id: number; held: number; places: PetSchemeEntry[] } = { id: 0, held: 0, places: [] };

  #expect(id: number, places: PetSchemeEntry[]): void {
    // Has to run before the request, while the bag still holds the old amount; `follow` recognises
    // the change by the growth.
    this.#expected = { id, held: playerData.bag.getAmount(id), places };
  }

  /** Turns to what has become of the pet while only the answer was lost. */
  follow(): void {
    const { id, held, places } = this.#expected;
    // Cleared at once, so a second call finds id 0 and does nothing.
    this.#expect(0, []);
    // Held 0 before and 1 now means that the change took place; an equal amount means that it did
    // not.
    if (id === 0 || playerData.bag.getAmount(id) <= held) return;
    this.gotoPetIdItem(id);
    void takePlaces(id, places);
  }

  #raise(): Promise<void> {
    return this.#ask(async () => {
      // Taken before the wait, because the player may turn to another pet meanwhile and the fields
      // would then describe that one.
      const { _data: pet, _currUpgradeStarInfo: row, _nextUpgradeStarInfo: next } = this;
      if (!pet || !row || !next) return;
      if (this.getCurrConsumeAmount() < this.#price[1]) {
        tellNothingToJoin();
        return;
      }
      const star = this.#star;
      // The places are read while the old pet still stands in them.
      this.#expect(next.companion, playerData.pet.placesOf(pet.id));
      // The request names the pet to become, not the one being raised.
      const reply = await gameApi.petApi.onCompanionUpgradeOne(next.companion);
      // Leaves `#expected` filled, so `follow` can still pick up the result.
      if (!reply) return;
      void playerData.bag.resultData(reply.calcCost);
      // Awaited, because the list, the arrows and the pet shown afterwards are worked out from the
      // bag.
      await playerData.bag.resultData(reply.reward);
      viewManage.open(DRD.viewObject.petUpAll, view => view.init(star, pet.id));
      // The page may be gone after the wait; the line-up is still brought up to date.
      if (this.valid) this.#shine();
      await this.#becameOther(next.companion);
    });
  }

  #reset(): Promise<void> {
    return this.#ask(async () => {
      const { bag, pet } = playerData;
      const { id = 0, modle = '' } = this._data ?? {};
      const [first] = sysData.sysPet.getPetSameModelList(modle);
      // With more than one copy held, another one remains to keep the places, so nothing is handed
      // on. With a single copy they pass to the lowest form of the model.
      this.#expect(first?.id ?? 0, bag.getAmount(id) > 1 ? [] : pet.placesOf(id));
      const reply = await gameApi.petApi.onCompanionReset(id);
      if (!reply) return;
      await bag.resultData(reply.reward);
      void bag.resultData(reply.calcCost);
      showCommonReward(reply.reward ?? []);
      // The first reward is taken to be the pet that came back.
      await this.#becameOther(reply.reward?.[0]?.itemId ?? 0);
    });
  }

  async #becameOther(petId: number): Promise<void> {
    // Read before the next line clears it. Clearing keeps `follow` from acting again on a request
    // that has been answered.
    const { places } = this.#expected;
    this.#expect(0, []);
    const page = this._view?.petView;
    if (page?.valid) page.flushPetScrollView();
    await takePlaces(petId, places);
    await repairLineUp();
    if (this.valid) this.gotoPetIdItem(petId);
    tellRed(RedPointType.pet);
  }

  #shine(): void {
    const { upgradeEff: effect } = this;
    effect.node.active = true;
    // Set before the animation starts; it hides the node again when the run is complete.
    effect.setCompleteListener(() => {
      effect.clearTracks();
      effect.node.active = false;
    });
    effect.setAnimation(0, 'animation');
  }
}
