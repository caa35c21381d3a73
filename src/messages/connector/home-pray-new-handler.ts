import { uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** The prayer statue: `id` is a library of lines, `index` a line in it. */
export const homePrayNewHandler = handler('connector.homePrayNewHandler', {
  onSchemeInfo: route(),
  onUnlockItem: route({ id: uint32(1), index: uint32(2) }),
  onPray: route({ id: uint32(1), type: uint32(2), code: uint32(3) }),
  // `code` 2 keeps the old lines, any other takes the new ones.
  onPrayConfirm: route({ id: uint32(1), code: uint32(2) }),
  onPrayRefine: route({ id: uint32(1), index: uint32(2) }),
  onPrayLevelUp: route({ num: uint32(1) }),
  onChangeItemStatus: route({ id: uint32(1), index: uint32(2), iStatus: uint32(3) }),
});
