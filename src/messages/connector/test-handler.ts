import { string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** For game masters. */
export const testHandler = handler('connector.testHandler', {
  addItem: route({ itemId: uint32(1), amount: uint32(2) }),
  // `lParams` is the JSON text of a record.
  gmOption: route({ sMethod: string(1), lParams: string(2) }, { result: string(1) }),
});
