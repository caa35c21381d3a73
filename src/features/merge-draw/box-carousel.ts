/*
 * Moves a row of boxes past a fixed middle slot and reports the one that stops there. `init` puts
 * one cell at each place of `boxPos`, and `_boxIndex` says which box belongs in the middle. Arrows
 * and taps on a box both end in `#roll`, which shifts the cells by one slot, and after the motion
 * refills them and calls `selectBoxCallback`. While `_isRolling` is set, further steps are
 * dropped.
 */
import { Component } from '#engine/component';
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { setSprite } from '#state/utils';
import type { PrizeBoxRow } from './rows';

/** Seconds for a step. */
const STEP = 0.5;
/** The slot of the picked box. */
const CENTRE = 2;

/**
 * One cell. It is filled again after each step, so its tap callback always belongs to the box it
 * shows at the time.
 */
export class ActivityMSPrizeDrawBoxItem extends Component {
  boxName = ref(Label);
  boxIcon = ref(Sprite);
  #picked: () => void = () => {};

  init(box: PrizeBoxRow, carousel: ActivityMSPrizeDrawBoxCtrl): void {
    this.boxName.text = box.name;
    void setSprite(this.boxIcon, DRD.icon.activityIcon1 + box.icon);
    this.#picked = () => carousel.onclickBox(box);
  }

  onclickSelf(): void {
    this.#picked();
  }
}

/** Boxes side by side, of which the one in the middle is picked. */
export class ActivityMSPrizeDrawBoxCtrl extends Component {
  /** Where the cells stand, and how large they are there. */
  boxPos = refs(Node);
  boxItem = ref(Prefab);
  boxLayout = ref(Node);
  prevBtn = ref(Node);
  nextBtn = ref(Node);
  selectBoxCallback: (box: PrizeBoxRow) => void = () => {};
  _boxConfig: readonly PrizeBoxRow[] = [];
  _boxIndex = 0;
  _isRolling = false;
  /** The cell in each slot. */
  #cells: Node[] = [];

  init(boxes: readonly PrizeBoxRow[]): void {
    this._boxConfig = boxes;
    this.#cells = this.boxPos.map((place, slot) => {
      // Cells already in the layout are reused, so a second `init` adds none for the same places.
      const cell = this.boxLayout.children[slot] ?? instantiate(this.boxItem);
      if (!cell.parent) this.boxLayout.addChild(cell);
      cell.position = place.position;
      cell.scale = place.scale;
      return cell;
    });
    this.updateBtn();
    this.updateBox();
  }

  updateBtn(): void {
    this.prevBtn.active = this._boxIndex > 0;
    this.nextBtn.active = this._boxIndex < this._boxConfig.length - 1;
  }

  updateBox(): void {
    for (const [slot, cell] of this.#cells.entries()) {
      // At index 0 the slots 0 and 1 ask for boxes -2 and -1, which don't exist, so those cells
      // are hidden and slot 2 shows the first box. The same happens past the end of the list.
      const box = this._boxConfig[this._boxIndex - CENTRE + slot];
      cell.active = box !== undefined;
      if (box) cell.getComponent(ActivityMSPrizeDrawBoxItem)!.init(box, this);
    }
  }

  onclickNext(): void {
    this.#roll(1);
  }

  onclickPrev(): void {
    this.#roll(-1);
  }

  /** One step towards it, however far away it is. */
  onclickBox(box: PrizeBoxRow): void {
    // With box 1 in the middle, a tap on box 3 gives 1 and a tap on box 0 gives -1. The middle box
    // gives 0 and doesn't move.
    const way = Math.sign(this._boxConfig.indexOf(box) - this._boxIndex);
    if (way !== 0) this.#roll(way);
  }

  #roll(way: number): void {
    if (this._isRolling) return;
    this._isRolling = true;
    // There is no range check here: the arrows are hidden at the ends, and a tapped box lies
    // within the list.
    this._boxIndex += way;
    const before = this.#cells;
    const count = before.length;
    // With five cells and a step of 1, slot 0 takes the cell of slot 1, and slot 4 takes that of
    // slot 0. Adding `count` keeps the index from going negative when the step is -1.
    this.#cells = before.map((_, slot) => before[(slot + way + count) % count]!);
    // It passes behind the others to the far end.
    const unseen = way > 0 ? count - 1 : 0;
    for (const [slot, cell] of this.#cells.entries()) {
      const { position, scale } = this.boxPos[slot]!;
      cell.opacity = slot === unseen ? 0 : 255;
      tween(cell).to(STEP, { position, scale }).start();
    }
    this.scheduleOnce(() => {
      // Cleared before the callback runs, so whoever is told of the new box finds the carousel at
      // rest.
      this._isRolling = false;
      this.updateBtn();
      this.updateBox();
      this.selectBoxCallback(this._boxConfig[this._boxIndex]!);
    }, STEP);
  }
}
