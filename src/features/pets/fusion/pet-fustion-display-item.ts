/*
 * Draws one fusion result in a list and tells a tap from a long touch. A press notes its position
 * and starts a timer; if the timer runs out, the pet's details open and the later release does
 * nothing more. A release before that reports the index to the callback given to init. The four
 * listeners live from onEnable to onDisable and are fields, so that `off` gets the very functions
 * that `on` got.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import type { Vec2 } from '#engine/vec3';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { PetItem } from '../cells/pet-item';
import type { PetMergeRow } from '../rows';

/** Seconds that make a touch a long one, as long as the finger stays this near. */
const LONG = 1;
/**
 * In a straight line from the first point: a move by 60 and 80 gives exactly 100 and still counts
 * as near, 61 and 80 ends the wait.
 */
const NEAR = 100;

/** A pet that can be made. A tap chooses it, a long touch tells all about it. */
export class PetFustionDisplayItem extends Component {
  petItem = ref(PetItem);
  selectNode = ref(Node);
  /** A veil as long as something is missing. */
  disableNode = ref(Node);
  clickNode = ref(Node);
  _index = -1;
  _callback: ((index: number) => void) | null = null;
  _config: PetMergeRow | null = null;
  _isLongTouch = false;
  _startPos: Vec2 = { x: 0, y: 0 };

  get config(): PetMergeRow | null {
    return this._config;
  }

  override onEnable(): void {
    this.clickNode.on('touch-start', this.#pressed);
    this.clickNode.on('touch-move', this.#moved);
    this.clickNode.on('touch-end', this.#released);
    this.clickNode.on('touch-cancel', this.#cancelled);
  }

  override onDisable(): void {
    this.clickNode.off('touch-start', this.#pressed);
    this.clickNode.off('touch-move', this.#moved);
    this.clickNode.off('touch-end', this.#released);
    this.clickNode.off('touch-cancel', this.#cancelled);
    // The end of a touch is no longer heard once the listeners are gone, so a running timer would
    // open the details of a disabled item.
    this.#cancelled();
  }

  init(row: PetMergeRow, index: number, callback: (index: number) => void): void {
    this._config = row;
    this._index = index;
    this._callback = callback;
    const pet = sysData.sysPet.findById(row.reward);
    if (pet) this.petItem.initSynPreivew(pet, 0, 0);
    // Needs _config, from which it takes the id to count.
    this.updateItem();
    this.setSelect(false);
  }

  updateItem(): void {
    this.disableNode.active = playerData.pet.getPetFustionCount(this._config?.id ?? 0) <= 0;
  }

  setSelect(isChosen: boolean): void {
    this.selectNode.active = isChosen;
  }

  onclickDisplayItem(): void {
    this._callback?.(this._index);
  }

  #pressed = ({ x, y }: TouchEvent): void => {
    this._startPos = { x, y };
    // Cleared at the press and not at the release, because the release still has to read it.
    this._isLongTouch = false;
    this.scheduleOnce(this.#explain, LONG);
  };

  #moved = ({ x, y }: TouchEvent): void => {
    // Stops the timer alone; a touch-end that follows still chooses the item.
    if (Math.hypot(x - this._startPos.x, y - this._startPos.y) > NEAR) this.#cancelled();
  };

  #released = (): void => {
    this.#cancelled();
    if (!this._isLongTouch) this.onclickDisplayItem();
  };

  #cancelled = (): void => this.unschedule(this.#explain);

  #explain = (): void => {
    this._isLongTouch = true;
    this.petItem.openPetDetails();
  };
}
