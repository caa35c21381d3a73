import { list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { MessageType, type RecordOf } from '#messages/message-type';
import { ItemChange } from '#messages/records/item-change';

const CellRecord = new MessageType('CellRecord', { state: uint32(1) });

/** Columns and rows count from 1. Of treasures, `chunk` tells which piece the cell shows. */
export const MineCell = new MessageType('MineCell', {
  x: uint32(1),
  y: uint32(2),
  type: uint32(3),
  // An item, or below 1000 the box of an event.
  reward: uint32(4),
  count: uint32(5),
  chunk: uint32(6),
});
export type MineCell = RecordOf<typeof MineCell>;

const CleanedCell = new MessageType('CleanedCell', { row: uint32(1), col: uint32(2) });

/** The mine as it is. */
const grid = {
  cell: list(1, MineCell),
  depth: uint32(2),
  // Since when the next pickaxe is made; 0 while there is no room for more.
  time: uint32(3),
  // Lit cells of the top row have the state 1.
  infos: list(4, CellRecord),
};

/** The mine. */
export const homeResHandler = handler('connector.homeResHandler', {
  onResInfo: route(
    {},
    {
      ...grid,
      // Seconds that each pickaxe takes.
      flushtime: uint32(5),
      gaoziMax: uint32(6),
      // As `onCellRecord` has kept it.
      allstate: string(7),
    },
  ),
  // What the cell is now, and the rows that have come at the lower end. `cost` has all that has changed in the bag.
  onClick: route(
    { x: uint32(1), y: uint32(2) },
    {
      type: uint32(1),
      reward: uint32(2),
      count: uint32(3),
      depth: uint32(4),
      cost: list(5, ItemChange),
      time: uint32(6),
      cell: list(7, MineCell),
    },
  ),
  // `item` 1 is the bomb, 2 the drill.
  onUseTool: route(
    { x: uint32(1), y: uint32(2), item: uint32(3) },
    {
      changeList: list(1, CleanedCell),
      depth: uint32(2),
      cost: list(3, ItemChange),
      reward: list(4, ItemChange),
      newRow: list(5, MineCell),
    },
  ),
  onAuto: route({ type: uint32(1) }, { ...grid, cost: list(10, ItemChange) }),
  // `infos` has the top row, `allstate` the JSON text of the whole grid; 1 is lit.
  onCellRecord: route({ infos: list(1, CellRecord), allstate: string(2) }),
  // 1 pickaxes, 2 drills, 3 bombs.
  onAdReward: route({ type: uint32(1) }, { reward: list(1, ItemChange) }),
});
