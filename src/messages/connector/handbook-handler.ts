import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const handbookHandler = handler('connector.handbookHandler', {
  onHandBookRefine: route({ id: uint32(1) }),
  onSkinActive: route({ id: uint32(1) }),
});
