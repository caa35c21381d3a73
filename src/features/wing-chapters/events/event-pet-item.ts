/*
 * Shows one seat of a search party, either with its pet or with a sign to add one. A click opens
 * the selection view on the shared list `_myPets`, and `changed` then tells the owner to draw the
 * seats again. Once the party is on its way, clicks do nothing and the button to remove a pet is
 * hidden.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';

/** A place for a pet that is sent out. */
export class EventPetItem extends Component {
  item = ref(PropItem);
  node_add = ref(Node);
  node_reduce = ref(Node);
  /** Shared with all who let the player choose. */
  _myPets: number[] = [];
  /**
   * Pets that the selection view must leave out.
   */
  _otherPets: readonly number[] = [];
  _mapId = 0;
  _nodeId = 0;
  _eid = 0;
  _eind = 0;
  /**
   * End of the search, or 0 while the party is still being put together.
   */
  _time = 0;
  _selectMax = 0;
  /** The player has chosen others. */
  changed: (() => void) | null = null;
  #petId = 0;

  setData(
    petId: number,
    chosen: number[],
    chapterId: number,
    nodeId: number,
    eventId: number,
    index: number,
    end: number,
    most: number,
    elsewhere: readonly number[],
  ): void {
    this._myPets = chosen;
    this._mapId = chapterId;
    this._nodeId = nodeId;
    this._eid = eventId;
    this._eind = index;
    this._time = end;
    this._selectMax = most;
    this._otherPets = elsewhere;
    this.#petId = petId;
    // An id without an item row counts as an empty seat; the owner passes 0 for those.
    const isTaken = !!sysData.sysItem.getItemCfg(petId);
    this.item.node.active = isTaken;
    this.node_add.active = !isTaken;
    this.node_reduce.active = isTaken && !this.#isAway;
    if (isTaken) this.item.setData({ itemId: petId, amount: 1 }, false);
    this.item.setClickHandler(() => this.onClickItem());
  }

  get #isAway(): boolean {
    return this._time !== 0 && this._myPets.length > 0;
  }

  onClickItem(): void {
    if (this.#isAway) return;
    viewManage.open(DRD.viewObject.wingEventPetSelect, view => {
      view.initData(
        this._myPets,
        ...([this._mapId, this._nodeId, this._eind, this._eid] as const),
        ...([this._time, this._selectMax, this._otherPets] as const),
      );
      view.setEventCallback(() => {
        // The seat itself may be gone by the time the selection view reports back.
        if (this.valid) this.changed?.();
      });
    });
  }

  onClickReduce(): void {
    // The pet has to be in the list, since an index of -1 would cut off the last one. The button
    // shows only on a seat that is taken.
    this._myPets.splice(this._myPets.indexOf(this.#petId), 1);
    this.changed?.();
  }
}
