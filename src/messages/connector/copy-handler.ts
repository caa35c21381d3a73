import { integer, list, map, string, uint32, uint64 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { MessageType } from '#messages/message-type';
import { FighterRecord } from '#messages/records/fight-record';
import { BagItem, ItemChange } from '#messages/records/item-change';

const TeamMemberFightInfo = new MessageType('TeamMemberFightInfo', {
  playerId: uint32(1),
  hurtDamage: uint64(2),
});

export const copyHandler = handler('connector.copyHandler', {
  // What special monsters of the night copy let fall; it comes with the rewards of the end.
  enterCopy: route({ copyType: uint32(1), copyLevel: uint32(2) }, { fightDrops: list(1, BagItem) }),
  teamEnterCopy: route({ copyType: uint32(1), copyLevel: uint32(2) }, { fightList: list(1, FighterRecord) }),
  // 1 when this kill has cleared the level.
  copyFight: route({ monsterId: uint32(1) }, { isPass: uint32(1) }),
  // `isSweep` takes the reward of a cleared level; `fightTime` is what a team fight left, in seconds.
  copyEnd: route(
    {
      copyType: uint32(1),
      copyLevel: uint32(2),
      scoreLv: uint32(3),
      isSweep: uint32(4),
      fightTime: uint32(5),
      memberList: list(6, TeamMemberFightInfo),
      isAd: uint32(7),
    },
    {
      // Cleared by now.
      maxLevel: uint32(1),
      // 1 is the best of 6 grades.
      scoreLevel: uint32(2),
      consumeItems: list(3, ItemChange),
      // All that was won; the base rewards are those before any bonus.
      totalRewards: list(4, ItemChange),
      baseRewards: list(5, ItemChange),
      // Bonuses in units of 100,000: of the player, of the free card, of the bought card, of the team.
      baseAdd: uint32(6),
      extendPercs: list(7, integer),
      buyPercs: list(8, integer),
      teamAdd: uint32(9),
      // 1 when the level was cleared for the first time.
      firstPass: uint32(10),
      // Of somebody who has helped a team, and how often he was paid for that today.
      assistRewards: list(11, ItemChange),
      assistCount: uint32(12),
    },
  ),
  copyBuyReward: route({}, { consumeItems: list(1, ItemChange), rewards: list(2, ItemChange) }),
  copyItemGet: route({ copyType: uint32(1) }, { rewards: list(1, ItemChange), newCount: uint32(2) }),
  copyAdItem: route({ copyType: uint32(1) }, { rewards: list(1, ItemChange) }),
  wildBossAdItem: route({}, { rewards: list(1, ItemChange) }),
  // `maxIndex` is the highest chapter whose reward has been claimed.
  copyChapterReward: route({ copyType: uint32(1) }, { rewards: list(1, ItemChange), maxIndex: uint32(2) }),
  // A run of the tower defence: its chapter, and the wave of the last boss who fell.
  copyCompanionEnd: route({ copyLevel: uint32(1), scoreLv: uint32(2) }, { rewards: list(1, ItemChange) }),
  // `type` 1 is the basic bonus, 2 the power bonus.
  copyAddAttrSelect: route({ type: uint32(1), buffId: uint32(2) }, { type: uint32(1), buffId: uint32(2) }),
  // `effectTime` is when the bonus of a video began, in server seconds; `addAttr` has the choices by `type`.
  copyAddAttrInfo: route({}, { adCount: uint32(1), effectTime: uint32(2), addAttr: map(3) }),
  copyAttrAd: route({}, { adCount: uint32(1), effectTime: uint32(2) }),
  // For bosses that have fallen: as their owner, by the damage, and for the last blow.
  wildBossGetReward: route(
    {},
    {
      consumeItems: list(1, ItemChange),
      firstRewards: list(2, ItemChange),
      rankRewards: list(3, ItemChange),
      killRewards: list(4, ItemChange),
    },
  ),
  soloBossFightEnd: route({ id: uint32(1) }, { rewards: list(1, ItemChange) }),
  // `useTimes` is the JSON text of the wins of today, by bosses.
  soloBossSweep: route({}, { useTimes: string(1), rewards: list(2, ItemChange) }),
});
