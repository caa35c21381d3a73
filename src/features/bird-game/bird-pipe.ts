/*
 * Places a pair of pipes with an optional item, moves it to the left and tells what a bird at a
 * given point meets. `initData` must come first, since the later steps use the heights and the
 * half stage height that it stores. From then on `update` moves the node while `sysData.sysBird`
 * lets pipes run, and parks it once it is far enough left. An item counts as present while
 * `node_coin` is active; hiding it is how it is taken, and `setPassState` goes by the same flag.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { screen } from '#engine/screen';
import { sysData } from '#state/sys-data';
import { BirdItem } from './rows';

/** What a bird has met, where it is no item. */
export const HIT = 3;
export const NOTHING = 4;

const WIDTH = 93;
const HALF = Math.floor(WIDTH / 2);
const ITEM_RADIUS = 30;

interface Stage {
  getHalfSceneHeight(): number;
}

/** Two pipes with a gap between them, in which something may wait for the bird. Used again once it has left the stage. */
export class BirdPipe extends Component {
  pipe_top = ref(Node);
  pipe_bottom = ref(Node);
  node_coin = ref(Node);
  /** By kind of item. */
  coins = refs(Node);
  _itemType: number = BirdItem.none;
  _recylceX = 0;
  _passed = false;
  _canMove = false;
  _topHeight = 0;
  _bottomHeight = 0;
  _stageHalfHeight = 0;

  initData(game: Stage, itemType: number): void {
    this._stageHalfHeight = game.getHalfSceneHeight();
    this._itemType = itemType;
    this.node.active = true;
    this._canMove = true;
    this._passed = false;
    this.initPositionX();
    this.initPositionY();
    this.createItem();
  }

  initPositionX(): void {
    const half = Math.trunc(screen.visibleWidth / 2);
    // The left edge starts where the view ends: with half a view of 375 the middle is at 421.
    this.node.setPosition(half + HALF, 0);
    this._recylceX = -half - this.pipe_bottom.width;
  }

  initPositionY(): void {
    const half = this._stageHalfHeight;
    // Each call rolls a new gap and moves the one remembered for the next pair, so call it once
    // for each placing.
    const [a, b] = sysData.sysBird.getPipeHight();
    this._topHeight = half - a;
    this._bottomHeight = half - b;
    this.pipe_top.height = this._topHeight;
    this.pipe_bottom.height = this._bottomHeight;
    this.pipe_top.setPosition(0, half - this._topHeight / 2);
    this.pipe_bottom.setPosition(0, this._bottomHeight / 2 - half);
  }

  createItem(): void {
    // The node is used again, so the last item has to go even when this pair carries none.
    this.initCoins();
    if (this._itemType === BirdItem.none) return;
    const gap = Math.trunc(2 * this._stageHalfHeight - this._topHeight - this._bottomHeight);
    this.node_coin.active = true;
    // For heights 540 and 590 on a stage of 1280 the gap is 150, and y is 640 - (540 + 75) = 25.
    this.node_coin.setPosition(0, this._stageHalfHeight - (this._topHeight + Math.floor(gap / 2)));
    this.coins[this._itemType]!.active = true;
  }

  initCoins(): void {
    this.node_coin.active = false;
    for (const coin of this.coins) coin.active = false;
  }

  override update(seconds: number): void {
    const { pipeIsRunning, pipeMoveSpeed } = sysData.sysBird;
    if (!pipeIsRunning || !this._canMove) return;
    this.node.x -= pipeMoveSpeed * seconds;
    if (this.node.x >= this._recylceX) return;
    // A parked pair stays where it is until `initData` sets this again.
    this._canMove = false;
    this.initCoins();
    this.node.active = false;
  }

  getWidth(): number {
    return WIDTH;
  }

  getPassState(): boolean {
    return this._passed;
  }

  /** An item that was left behind may come again. */
  setPassState(isPassed: boolean): void {
    this._passed = isPassed;
    if (!this.node_coin.active) return;
    const { itemBeginInds, itemAimInds } = sysData.sysBird;
    // An aim of 0 makes `nextItem` roll a new wait for this kind.
    for (const [kind, coin] of this.coins.entries())
      if (coin.active) itemBeginInds[kind] = itemAimInds[kind] = 0;
  }

  setCanMove(canMove: boolean): void {
    this._canMove = canMove;
  }

  /** The kind of the item that the bird takes, `HIT` or `NOTHING`. */
  isCollision(radius: number, x: number, y: number): number {
    const { x: middle } = this.node;
    const [left, right] = [middle - HALF, middle + HALF];
    const half = this._stageHalfHeight;
    if (this.node_coin.active && this._itemType !== BirdItem.none) {
      // Items are taken as soon as the bird reaches the pipe.
      if (Math.hypot(x - left, y - this.node_coin.y) < radius + ITEM_RADIUS) {
        // Hidden before returning, so an item is taken once; the next call tests the pipes.
        this.initCoins();
        return this._itemType;
      }
    }
    const touches = (top: number, bottom: number) => this.compareDis(radius, x, y, left, right, top, bottom);
    return touches(half, half - this._topHeight) || touches(this._bottomHeight - half, -half) ? HIT : NOTHING;
  }

  compareDis(
    radius: number,
    x: number,
    y: number,
    left: number,
    right: number,
    top: number,
    bottom: number,
  ): boolean {
    // The point of the rectangle nearest to the bird: inside it this is the bird's own position,
    // at distance 0.
    const nearX = Math.min(Math.max(x, left), right);
    const nearY = Math.min(Math.max(y, bottom), top);
    return Math.hypot(x - nearX, y - nearY) <= radius;
  }
}
