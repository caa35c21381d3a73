import { list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { MessageType } from '#messages/message-type';

const CellRecord = new MessageType('CellRecord', { state: uint32(1) });

/** The mine. */
export const homeResHandler = handler('connector.homeResHandler', {
  onResInfo: route(),
  // Columns and rows of the mine count from 1.
  onClick: route({ x: uint32(1), y: uint32(2) }),
  // `item` 1 is the bomb.
  onUseTool: route({ x: uint32(1), y: uint32(2), item: uint32(3) }),
  onAuto: route({ type: uint32(1) }),
  // `infos` has the top row, `allstate` the JSON text of the whole grid; 1 is lit.
  onCellRecord: route({ infos: list(1, CellRecord), allstate: string(2) }),
  onAdReward: route({ type: uint32(1) }),
});
