/*
 * Lists the pets that the player can send, marks the chosen ones and sends them to the node.
 * `initData` has to run before `onEnable`, because the list leaves out `_othertPets`. Each click
 * changes the opener's own list, so a choice outlives this view even if nothing is sent. The
 * one-key way passes over that choice and takes pets from the top of the list.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { loadUItModelByPet } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { Stone } from '#ui/kit/stone';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { sendPets } from './send-pets';

/** The player chooses the pets that he sends out. */
export class EventPetSelectView extends FullScreenView {
  content = ref(RowList);
  node_empty = ref(Node);
  /** One for each pet that can go; no event sends more than three. */
  seats = refs(Stone);
  figures = refs(Node);
  _myPets: number[] = [];
  _othertPets: readonly number[] = [];
  _allPets: number[] = [];
  _max = 5;
  _mid = 0;
  _nodeId = 0;
  _idx = 0;
  _eid = 0;
  _time = 0;

  /** `chosen` is changed in place, so that the opener knows. */
  initData(
    chosen: number[] | undefined,
    chapterId: number,
    nodeId: number,
    index: number,
    eventId: number,
    end: number,
    count: number,
    elsewhere: readonly number[] | undefined,
  ): void {
    // Without a list from the opener, the choice lives and ends with this view.
    this._myPets = chosen ?? [];
    this._othertPets = elsewhere ?? [];
    this._mid = chapterId;
    this._nodeId = nodeId;
    this._idx = index;
    this._eid = eventId;
    this._time = end;
    this._max = count;
  }

  override onEnable(): void {
    this.createItem();
  }

  createItem(): void {
    const { bag, pet } = playerData;
    // Higher quality comes first, then the lower type, and this order also decides whom
    // `onOnekeySure` sends. A pet of level 0 can go too, provided the bag holds it.
    this._allPets = sysData.sysPet
      .getRefList()
      .toSorted((a, b) => b.quality - a.quality || a.type - b.type)
      .map(({ id }) => id)
      .filter(id => pet.getPetLv(id) >= 0 && bag.getAmount(id) > 0 && !this._othertPets.includes(id));
    this.node_empty.active = this._allPets.length === 0;
    this.content.showRows(this._allPets, PropItem, (cell, itemId) => {
      cell.setData({ itemId, amount: 1 }, false);
      cell.setGetIcon(this._myPets.includes(itemId));
      cell.setClickHandler(() => this.clickSelect(cell, itemId));
    });
    this.#showChosen();
  }

  #showChosen(): void {
    // Seats fill in the order of choice: with two pets chosen and a `_max` of 3, the first two are
    // ready, the third is free and any further one is hidden.
    for (const [i, seat] of this.seats.entries()) {
      const petId = this._myPets[i];
      // The scene must hold a figure for each seat, at the same position.
      const figure = this.figures[i]!;
      seat.node.active = i < this._max;
      seat.state = petId ? 'ready' : 'free';
      figure.active = !!petId;
      if (petId) void loadUItModelByPet(petId, figure);
    }
  }

  clickSelect(cell: PropItem, petId: number): void {
    const place = this._myPets.indexOf(petId);
    // Only adding is limited. A pet that is already chosen can be taken back even when all seats
    // are full.
    if (place < 0 && this._myPets.length >= this._max) {
      viewManage.showTips(`最多选择${this._max}个`);
      return;
    }
    if (place < 0) this._myPets.push(petId);
    else this._myPets.splice(place, 1);
    // `place` still tells of the time before the change, so below 0 means that the pet has just
    // been added.
    cell.setGetIcon(place < 0);
    this.#showChosen();
  }

  async onClickSure(): Promise<void> {
    await this.#send(this._myPets, this._max);
  }

  async onOnekeySure(): Promise<void> {
    // The count follows the pets found: with two in the list and a `_max` of 3, both go and the
    // count is 2.
    const pets = this._allPets.slice(0, this._max);
    if (pets.length === 0) viewManage.showTips('没有可派遣的宠物');
    else await this.#send(pets, pets.length);
  }

  async #send(pets: readonly number[], count: number): Promise<void> {
    const place = [this._mid, this._nodeId, this._idx, this._eid] as const;
    // Stays open when the sending fails, so that the player can choose again.
    if ((await sendPets(place, pets, count)) && this.valid) this.close();
  }
}
