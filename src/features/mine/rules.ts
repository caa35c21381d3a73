import type { MineCell } from '#messages/connector/home-res-handler';

// The client and the server go by the same rules.

export const MineType = {
  Mine_None: 1,
  Mine_Normal: 2,
  Mine_Hard: 3,
  /** Of treasures three or four cells wide, and two high. */
  Mine_Speical_1: 4,
  Mine_Speical_2: 5,
  Mine_Hard_Cut: 6,
} as const;
export type MineType = (typeof MineType)[keyof typeof MineType];

export const COLUMNS = 6;
export const ROWS = 8;
/** The last row only shows what comes next: no tool can be aimed at it. */
export const TOUCHED_ROWS = 7;
/** Rewards below this are boxes of an event. */
export const FIRST_ITEM = 1000;

export const indexAt = (x: number, y: number): number => (y - 1) * COLUMNS + x - 1;

/** A piece of a treasure: it lies open, and needs no pickaxe. */
export const isTreasure = (type: number | undefined): boolean =>
  type === MineType.Mine_Speical_1 || type === MineType.Mine_Speical_2;

const isHollow = ({ type }: MineCell): boolean => type === MineType.Mine_None || isTreasure(type);

/** There is something to be broken or taken. */
export const canClickMine = ({ type, reward = 0 }: MineCell): boolean =>
  isTreasure(type) ? reward > 0 : type !== MineType.Mine_None;

/** Cells beside this one, the one above first. */
export function neighbours(index: number, count: number): number[] {
  const column = index % COLUMNS;
  return [
    index - COLUMNS,
    ...(column > 0 ? [index - 1] : []),
    ...(column < COLUMNS - 1 ? [index + 1] : []),
    index + COLUMNS,
  ].filter(each => each >= 0 && each < count);
}

/** Light runs on from lit cells through all that is hollow, up to the walls. */
export function litCells(cells: readonly MineCell[], from: readonly boolean[]): boolean[] {
  const lit = cells.map(() => false);
  const reached = cells.flatMap((_, index) => (from[index] ? [index] : []));
  while (reached.length > 0) {
    const index = reached.pop()!;
    if (lit[index]) continue;
    lit[index] = true;
    if (isHollow(cells[index]!)) reached.push(...neighbours(index, cells.length));
  }
  return lit;
}

/** Where nobody has kept the light, it comes from what is dug of the top row; from all of it as long as nothing is. */
export function lightFromAbove(cells: readonly MineCell[], depth = 0): boolean[] {
  const top = cells.slice(0, COLUMNS).map(isHollow);
  return litCells(cells, depth > 0 && top.includes(true) ? top : top.map(() => true));
}

/** The cells that a bomb strikes, from the top. */
export function getBombCellList(x: number, y: number): [x: number, y: number][] {
  const area = [-2, -1, 0, 1, 2].flatMap(dy => {
    const half = 2 - Math.abs(dy);
    return Array.from({ length: 2 * half + 1 }, (_, i): [number, number] => [x - half + i, y + dy]);
  });
  return area.filter(([cx, cy]) => cx >= 1 && cx <= COLUMNS && cy >= 1 && cy <= ROWS);
}

/** Tools, as requests name them. */
export const Tool = { bomb: 1, drill: 2 } as const;

/** Tools, in the order of their buttons. */
export const ToolType = { drill: 0, hammer: 1, bomb: 2 } as const;
export type ToolType = (typeof ToolType)[keyof typeof ToolType];
