/*
 * Declares a wider set of companion requests, from reading the whole state to resetting and
 * fusing. Several routes share their name with one in `companionHandler` but belong to another
 * handler, and their fields can differ: `onCompanionCompound` takes only an `id` here, without
 * `num`.
 */
import { list, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { MessageType } from '#messages/message-type';
import { CompanionInfo, SchemeEntry } from '#messages/records/companion';
import { ItemChange } from '#messages/records/item-change';

/**
 * Declared apart from the message of the same name in the companion handler, so a change to one
 * does not reach the other.
 */
const SchemeInfo = new MessageType('SchemeInfo', { id: uint32(1) });

/**
 * Upgrades and resets call the cost `calcCost`, while combining and fusing call it `costList`;
 * both are field 1, with `reward` as field 2. Code that reads these replies has to use the name of
 * the route it called.
 */
export const companionNewHandler = handler('connector.companionNewHandler', {
  onCompanionInfo: route({}, { companionInfo: record(1, CompanionInfo) }),
  onCompanionShangZhen: route({ id: uint32(1), iPos: uint32(2), iScheme: uint32(3) }),
  // The server numbers these fields from 2.
  onCompanionXiaZhen: route({ iPos: uint32(2), iScheme: uint32(3) }),
  onCompanionUnlock: route({ id: uint32(1) }),
  // Sent with 0 once the list with its marks has been seen.
  onCompanionRedPoint: route({ id: uint32(1) }),
  onUnlockList: route({}, { unlockList: list(1, uint32) }),
  onCompanionUpgradeOne: route(
    { id: uint32(1) },
    { calcCost: list(1, ItemChange), reward: list(2, ItemChange) },
  ),
  onCompanionReset: route({ id: uint32(1) }, { calcCost: list(1, ItemChange), reward: list(2, ItemChange) }),
  onCompanionCompound: route(
    { id: uint32(1) },
    { costList: list(1, ItemChange), reward: list(2, ItemChange) },
  ),
  onCompanionCompoundOne: route(
    { type: uint32(1) },
    { costList: list(1, ItemChange), reward: list(2, ItemChange) },
  ),
  onCompanionCompoundAll: route({}, { costList: list(1, ItemChange), reward: list(2, ItemChange) }),
  onCompanionTrans: route({ iScheme: uint32(1) }),
  onCompanionSchemeName: route({ iScheme: uint32(1), sName: string(2) }),
  onCompanionRulerShangZhen: route(
    { iScheme: uint32(1), infos: list(2, SchemeInfo) },
    { infos: list(1, SchemeEntry) },
  ),
  onCompanionFuse: route({ id: uint32(1) }, { costList: list(1, ItemChange), reward: list(2, ItemChange) }),
  onCompanionUpgradeSelect: route({ id: uint32(1), scheme: list(2, uint32) }),
});
