/*
 * Declares the requests that place, unlock, upgrade and combine companions and manage their
 * schemes. Routes that spend items answer with the cost as field 1 and the gain as field 2. The
 * number of `iScheme` depends on the route: 3 when one companion is placed or removed, 1 where the
 * scheme leads the request.
 */
import { list, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { MessageType } from '#messages/message-type';
import { SchemeEntry } from '#messages/records/companion';
import { ItemChange } from '#messages/records/item-change';

/**
 * One element of the `infos` that `onCompanionRulerShangZhen` sends. The reply has `infos` too,
 * but of `SchemeEntry` and as field 1, not 2.
 */
const SchemeInfo = new MessageType('SchemeInfo', { id: uint32(1) });

/** Companions. What this handler lacks is asked of `companionNewHandler`. */
export const companionHandler = handler('connector.companionHandler', {
  onCompanionShangZhen: route({ id: uint32(1), iPos: uint32(2), iScheme: uint32(3) }),
  // The server numbers these fields from 2.
  onCompanionXiaZhen: route({ iPos: uint32(2), iScheme: uint32(3) }),
  onCompanionUpgradeOne: route(
    { id: uint32(1) },
    { calcCost: list(1, ItemChange), reward: list(2, ItemChange) },
  ),
  onCompanionUnlock: route({ id: uint32(1) }),
  onCompanionUpgrade: route({}, { calcCost: list(1, ItemChange), reward: list(2, ItemChange) }),
  onCompanionCompound: route(
    { id: uint32(1), num: uint32(2) },
    { costList: list(1, ItemChange), reward: list(2, ItemChange) },
  ),
  onCompanionCompoundAll: route({}, { costList: list(1, ItemChange), reward: list(2, ItemChange) }),
  onCompanionTrans: route({ iScheme: uint32(1) }),
  onCompanionSchemeName: route({ iScheme: uint32(1), sName: string(2) }),
  onCompanionRulerShangZhen: route(
    { iScheme: uint32(1), infos: list(2, SchemeInfo) },
    { infos: list(1, SchemeEntry) },
  ),
});
