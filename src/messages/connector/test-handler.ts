import { list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { ItemChange } from '#messages/records/item-change';

/** For game masters. */
export const testHandler = handler('connector.testHandler', {
  addItem: route({ itemId: uint32(1), amount: uint32(2) }, { rewards: list(1, ItemChange) }),
  // `lParams` is the JSON text of a record.
  gmOption: route({ sMethod: string(1), lParams: string(2) }, { result: string(1) }),
});
