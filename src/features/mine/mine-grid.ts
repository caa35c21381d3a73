import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import type { MineCell } from '#messages/connector/home-res-handler';
import { MineItem } from './mine-item';
import { COLUMNS, isTreasure, MineType, neighbours, ROWS, TOUCHED_ROWS } from './rules';

export const STEP = { x: 122, y: 120 };
/** Seconds in which the grid moves by one row. */
export const PACE = 0.25;

export interface Ground {
  cells: readonly MineCell[];
  lit: readonly boolean[];
}

/** The cells of the mine, and the way in which they move up when the player has come deeper. */
export class MineGrid extends Component {
  ground = ref(Node);
  cells = ref(Node);
  edges = ref(Node);
  covers = ref(Node);
  cell = ref(Prefab);
  readonly items: MineItem[] = [];
  #isMoving = false;

  get is_move(): boolean {
    return this.#isMoving;
  }

  /** `gone` are the rows that leave at the upper end. */
  show(ground: Ground, gone: Ground = { cells: [], lit: [] }): void {
    const rows = gone.cells.length / COLUMNS;
    const all = [...gone.cells, ...ground.cells];
    const lit = [...gone.lit, ...ground.lit];
    while (this.items.length < all.length) this.#add();
    for (const [i, item] of this.items.entries()) {
      item.show(i < all.length);
      if (i >= all.length) continue;
      const above = all[i - COLUMNS];
      item.setData(all[i]!, lit[i] ?? false, !above || above.type === MineType.Mine_None);
    }
    stopTweens(this.ground);
    this.ground.setPosition(0, 0);
    this.#isMoving = rows > 0;
    if (rows > 0)
      tween(this.ground)
        .to(PACE * rows, { y: STEP.y * rows }, 'sineInOut')
        .call(() => this.show(ground))
        .start();
  }

  #add(): void {
    const index = this.items.length;
    const node = instantiate(this.cell);
    const { x, y } = this.placeOf(index);
    node.setPosition(x, y);
    this.cells.addChild(node);
    const item = node.getComponent(MineItem)!;
    // Fog lies over the neighbours, too.
    for (const [layer, part] of [
      [this.edges, item.edge],
      [this.covers, item.cover],
    ] as const) {
      part.setPosition(x, y);
      layer.addChild(part);
    }
    this.items.push(item);
  }

  /** The middle of a cell. */
  placeOf(index: number): Vec2 {
    return {
      x: STEP.x * ((index % COLUMNS) - (COLUMNS - 1) / 2),
      y: STEP.y * ((ROWS - 1) / 2 - Math.floor(index / COLUMNS)),
    };
  }

  /** The cell at a place that tools can be aimed at; -1 beside them, and before there are any. */
  getTouchIdx({ x, y }: Vec2): number {
    const column = Math.floor(x / STEP.x + COLUMNS / 2);
    const row = Math.floor(ROWS / 2 - y / STEP.y);
    const isInside =
      column >= 0 && column < COLUMNS && row >= 0 && row < TOUCHED_ROWS && this.items.length > 0;
    return isInside ? row * COLUMNS + column : -1;
  }

  /** Room for somebody who is after a cell: what has been dug beside it, best above it; otherwise the cell itself. */
  besideOf(index: number): number {
    const isRoom = (each: number) => this.#isRoom(each);
    return isRoom(index) ? index : (neighbours(index, this.items.length).find(isRoom) ?? index);
  }

  /** The deepest place to stand; -1 while the ground is untouched. */
  get deepest(): number {
    return this.items.findLastIndex((_, i) => this.#isRoom(i));
  }

  #isRoom(index: number): boolean {
    const { isLight, data, node } = this.items[index] ?? {};
    return !!node?.active && !!isLight && (data?.type === MineType.Mine_None || isTreasure(data?.type));
  }
}
