/*
 * Declares the requests and replies for career, talents, stamps and total attributes. A route's
 * first object is the request and its second the reply, and each field's number counts within that
 * one message. Talent info and reset both answer with `infos` and `iCostCount`, while an allotment
 * answers for a single seat.
 */
import { int32, integer, list, map, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { Stamp, TalentSeat } from '#messages/records/career';
import { ItemChange } from '#messages/records/item-change';

/**
 * Numbers don't carry over between replies: `costList` is 2 in `onCareerAdvance` but 3 in
 * `onCareerReset`. `iResetStauts` is signed, unlike the `status` of the stamps.
 */
export const roleHandler = handler('connector.roleHandler', {
  onCareerAdvance: route(
    { iCareer: uint32(1) },
    { iCareer: uint32(1), costList: list(2, ItemChange), reward: list(3, ItemChange) },
  ),
  onCareerAdvanceRecord: route(),
  onCareerReset: route({}, { iCareer: uint32(1), iResetStauts: int32(2), costList: list(3, ItemChange) }),
  onTalentInfo: route({}, { infos: list(1, TalentSeat), iCostCount: uint32(2) }),
  // `iTalentPos` counts from 1.
  onTalantAllot: route(
    { iTalentType: uint32(1), iTalentPos: uint32(2) },
    { iTalentType: uint32(1), iTalentPos: uint32(2), iLv: uint32(3), iCostCount: uint32(4) },
  ),
  onTalantReset: route({}, { infos: list(1, TalentSeat), iCostCount: uint32(2), items: list(3, ItemChange) }),
  onAwakenInfo: route({}, { infos: list(1, Stamp), status: uint32(2) }),
  onUnlockStamp: route({}, { infos: list(1, Stamp), status: uint32(2), costList: list(3, ItemChange) }),
  onRoleAwaken: route(),
  onAwakenUpgrade: route(
    { iStampId: uint32(1), iLv: uint32(2) },
    { infos: list(1, Stamp), costList: list(2, ItemChange) },
  ),
  // Attributes by their ids; in the login the same is a text.
  getTotalAttr: route({}, { attr: map(1, integer), fightScore: integer(2), foreverAttr: string(3) }),
});
