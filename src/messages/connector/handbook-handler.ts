/*
 * Declares two calls that take an `id`; refining also returns `iLv`, activating only an `id`.
 */
import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const handbookHandler = handler('connector.handbookHandler', {
  onHandBookRefine: route({ id: uint32(1) }, { id: uint32(1), iLv: uint32(2) }),
  onSkinActive: route({ id: uint32(1) }, { id: uint32(1) }),
});
