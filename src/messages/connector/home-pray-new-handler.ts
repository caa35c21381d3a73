import { integer, list, record, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { PrayerLine, StatueInfo } from '#messages/records/home';
import { ItemChange } from '#messages/records/item-change';

/** The prayer statue: `id` is a library of lines, `index` a line in it. */
export const homePrayNewHandler = handler('connector.homePrayNewHandler', {
  onSchemeInfo: route({}, { info: record(1, StatueInfo) }),
  onUnlockItem: route({ id: uint32(1), index: uint32(2) }),
  // `type` 1 is an ordinary prayer, 2 a superior one.
  onPray: route(
    { id: uint32(1), type: uint32(2), code: uint32(3) },
    { id: uint32(1), type: uint32(2), detail: list(3, PrayerLine), cost: list(4, ItemChange) },
  ),
  // `code` 2 keeps the old lines, any other takes the new ones.
  onPrayConfirm: route({ id: uint32(1), code: uint32(2) }, { id: uint32(1), code: uint32(2) }),
  onPrayRefine: route(
    { id: uint32(1), index: uint32(2) },
    {
      id: uint32(1),
      index: uint32(2),
      attrId: uint32(3),
      value: integer(4),
      cost: list(5, ItemChange),
    },
  ),
  onPrayLevelUp: route({ num: uint32(1) }, { lv: uint32(1), exp: uint32(2), cost: list(3, ItemChange) }),
  onChangeItemStatus: route(
    { id: uint32(1), index: uint32(2), iStatus: uint32(3) },
    { id: uint32(1), index: uint32(2), iStatus: uint32(3) },
  ),
});
