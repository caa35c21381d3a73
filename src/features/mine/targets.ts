import type { MineItem } from './mine-item';
import { COLUMNS, getBombCellList, indexAt, ROWS, ToolType } from './rules';

/** What a tool strikes from a cell, and whether it would do anything there. Only the pickaxe needs light. */
export function targetOf(
  items: readonly MineItem[],
  tool: ToolType,
  index: number,
): { cells: number[]; isUseful: boolean } {
  const column = index % COLUMNS;
  const can = (cells: number[]) => cells.some(each => items[each]?.canClickMine());
  if (tool === ToolType.hammer) return { cells: [index], isUseful: !!items[index]?.isLight && can([index]) };
  if (tool === ToolType.bomb) {
    const area = getBombCellList(column + 1, Math.floor(index / COLUMNS) + 1);
    const cells = area.map(([x, y]) => indexAt(x, y));
    return { cells, isUseful: can(cells) };
  }
  const cells = Array.from({ length: ROWS }, (_, row) => row * COLUMNS + column);
  return { cells, isUseful: can(cells) };
}
