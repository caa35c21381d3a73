/*
 * Turns touches on the field into changes of seat. A touch that starts on an occupied seat holds
 * it, moving marks another seat as the target and draws a line between the two, and letting go
 * either looks at the held seat or swaps the places. `touchGrid` and `targetGrid` carry this from
 * one handler to the next, and both an end and a cancel clear them. `gameCtrl` has to be set from
 * outside before the first touch ends.
 */
import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { TouchEvent } from '#engine/touch';
import { getDistance } from '#state/utils';
import type { TDGameCtrl } from '../run/td-game-ctrl';
import { TDHeroGrid } from './td-hero-grid';

/** Units of the field a second. */
const SPEED = 800;
const DEGREES = 180 / Math.PI;

/** Lets the player drag one seat onto another, so that they change places, and look at one by a tap. */
export class TDTouchMove extends Component {
  /** Joins the two. */
  line = ref(Node);
  bg = ref(Node);
  /** Its children are the seats. */
  seats = ref(Node);
  gameCtrl!: TDGameCtrl;
  touchGrid: TDHeroGrid | null = null;
  targetGrid: TDHeroGrid | null = null;

  override onLoad(): void {
    // Anchored at the middle of its left edge, the line can lie on the held seat and reach the
    // other by width and angle alone.
    this.line.setAnchor(0, 0.5);
    this.line.active = false;
    this.bg.active = false;
    this.node.on('touch-start', this.#start, this);
    this.node.on('touch-move', this.#move, this);
    this.node.on('touch-end', this.#end, this);
    this.node.on('touch-cancel', this.#cancel, this);
  }

  /**
   * Compares in the coordinates of `seats`, with each seat's position as its middle. A seat 100
   * wide at x 200 takes 150 to 250, both included. Where seats overlap, the first child wins.
   */
  getNodeByPos(event: TouchEvent): TDHeroGrid | null {
    const { x, y } = event.placeIn(this.seats);
    const isHit = (node: Node) =>
      Math.abs(node.x - x) <= node.width / 2 && Math.abs(node.y - y) <= node.height / 2;
    return this.seats.children.find(isHit)?.getComponent(TDHeroGrid) ?? null;
  }

  #start = (event: TouchEvent): void => {
    const grid = this.getNodeByPos(event);
    if (!grid) return;
    this.touchGrid?.setSelect(false);
    this.touchGrid = null;
    this.bg.active = true;
    // An empty seat cannot be picked up, yet it can be a target: `#move` does not ask for its
    // count.
    if (grid.heroCount === 0) return;
    this.touchGrid = grid;
    grid.setSelect(true);
    this.line.setPosition(grid.node.x, grid.node.y);
  };

  #move = (event: TouchEvent): void => {
    const grid = this.getNodeByPos(event);
    if (!grid) return;
    this.targetGrid?.setObjective(false);
    if (grid === this.touchGrid) {
      this.line.active = false;
      return;
    }
    if (!this.touchGrid) return;
    this.targetGrid = grid;
    grid.setObjective(true);
    const [from, to] = [this.touchGrid.node, grid.node];
    this.line.active = true;
    this.line.width = getDistance(from, to);
    // Its left end lies on the seat that is held.
    this.line.angle = Math.atan2(to.y - from.y, to.x - from.x) * DEGREES;
  };

  #end = (event: TouchEvent): void => {
    const grid = this.getNodeByPos(event);
    if (grid && grid === this.touchGrid) this.gameCtrl.checkHero.show(grid);
    else if (grid) this.#swap();
    this.#clear();
  };

  #cancel = (): void => {
    this.#swap();
    this.#clear();
  };

  #clear(): void {
    this.touchGrid?.setSelect(false);
    this.targetGrid?.setObjective(false);
    this.bg.active = false;
    this.line.active = false;
    this.touchGrid = null;
    this.targetGrid = null;
  }

  #swap(): void {
    const { touchGrid: a, targetGrid: b, gameCtrl } = this;
    if (!a || !b) return;
    // Measured from where the seats are now, which may be halfway through an earlier swap. 400
    // units at a `timeScale` of 2 take 400 / 800 / 2 = 0.25 seconds.
    const seconds = getDistance(a.node, b.node) / SPEED / gameCtrl.timeScale;
    const direction = a.node.x > b.node.x ? 1 : -1;
    // The places change at once and the nodes follow, so a new swap during the flight already
    // starts from the right goals.
    [a.place, b.place] = [b.place, a.place];
    // The two also trade their order among the children: with indexes 2 and 5, the one from 5 goes
    // to 2 and the other to 5.
    const [first, second] = [a.node.siblingIndex, b.node.siblingIndex].sort((x, y) => x - y);
    const [front, back] = a.node.siblingIndex === first ? [a, b] : [b, a];
    back.node.siblingIndex = first!;
    front.node.siblingIndex = second!;
    for (const grid of [a, b]) {
      const { x, y } = grid.place;
      grid.setMove(true, direction);
      // One that is still on its way goes on to its new place.
      stopTweens(grid.node);
      tween(grid.node)
        .to(seconds, { x, y })
        .call(() => grid.setMove(false, direction))
        .start();
    }
    gameCtrl.guildMoveHero?.();
  }
}
