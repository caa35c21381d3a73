import { list, record, string, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { FightRecord } from '#messages/records/fight-record';
import { ItemChange } from '#messages/records/item-change';
import { ManorBuild, ManorCell, ManorInfo, ManorNeighbour } from '#messages/records/manor';

/** What a harvest brings. */
const harvest = { reward: list(1, ItemChange), lv: uint32(2), exp: uint32(3) };
const neighbours = { list: list(1, ManorNeighbour) };

/** `id` is a plot (or a building), `uid` the owner of the manor. */
export const homeManorHandler = handler('area.homeManorHandler', {
  onManorInfo: route({}, ManorInfo),
  onBuildUpgrade: route({ id: uint32(1) }, { costList: list(1, ItemChange), build: record(2, ManorBuild) }),
  onSeed: route({ id: uint32(1), sid: uint32(2) }, { ...ManorCell.fields, costList: list(20, ItemChange) }),
  onReap: route({ id: uint32(1) }, harvest),
  onExpedite: route(
    { id: uint32(1), mid: uint32(2), num: uint32(3) },
    { costList: list(1, ItemChange), time: uint32(2) },
  ),
  // Of the plots that have been sown; error 537 when there is none of the seed, as with manure below.
  onQuickSeed: route({ sid: uint32(1) }, { costList: list(1, ItemChange), info: list(2, ManorCell) }),
  onQuickReap: route({}, { ...harvest, idList: list(4, uint32) }),
  onQuickExpedite: route({ mid: uint32(1) }, { costList: list(1, ItemChange), info: list(2, ManorCell) }),
  onAddManure: route({}, { reward: list(1, ItemChange), flushTime: uint32(2) }),
  onOtherManorInfo: route({ uid: uint32(1) }, ManorInfo),
  // Ends the theft that has begun, if nobody drives the thief away.
  onPlunderResource: route({ uid: uint32(1), id: uint32(2) }, { reaptime: uint32(1), endtime: uint32(2) }),
  onFightStart: route({ uid: uint32(1), id: uint32(2) }),
  onFightEnd: route({ uid: uint32(1), id: uint32(2), win: uint32(3) }),
  onFight: route({ uid: uint32(1), id: uint32(2) }),
  onDriveAway: route({ id: uint32(1) }),
  onSeizeBackStart: route({ taruid: uint32(1), uid: uint32(2) }),
  onSeizeBackEnd: route({ taruid: uint32(1), uid: uint32(2), win: uint32(3) }),
  // `taruid` is the thief. There is no `award` if he was caught before he had taken anything away.
  onSeizeBack: route(
    { taruid: uint32(1), uid: uint32(2) },
    { record: record(1, FightRecord), award: list(2, ItemChange) },
  ),
  onReqPlunderAward: route(),
  // JSON texts, the newest first.
  onManorRecord: route({}, { record: list(1, string) }),
  onFightRecord: route(),
  onFriendManorList: route({}, neighbours),
  onOtherManorList: route({}, neighbours),
  onFlushManorList: route({}, neighbours),
  onDetailFightRead: route({ targetId: uint32(1), dtMill: uint32(2) }, { record: record(1, FightRecord) }),
  onReqHelp: route({ uid: uint32(1), id: uint32(2) }),
});
