import { string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

/** The first prayer statue, with named schemes. */
export const homePrayHandler = handler('connector.homePrayHandler', {
  onSchemeInfo: route(),
  onPray: route({ id: uint32(1) }),
  onChangeItemStatus: route({ id: uint32(1), index: uint32(2), iStatus: uint32(3) }),
  onUnlockItem: route({ id: uint32(1), index: uint32(2) }),
  onPraySchemeName: route({ id: uint32(1), sName: string(2) }),
  onUseScheme: route({ id: uint32(1) }),
});
