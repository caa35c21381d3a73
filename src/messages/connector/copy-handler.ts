import { list, uint32, uint64 } from '#messages/fields';
import { handler, route } from '#messages/handler';
import { MessageType } from '#messages/message-type';

const TeamMemberFightInfo = new MessageType('TeamMemberFightInfo', {
  playerId: uint32(1),
  hurtDamage: uint64(2),
});

export const copyHandler = handler('connector.copyHandler', {
  enterCopy: route({ copyType: uint32(1), copyLevel: uint32(2) }),
  teamEnterCopy: route({ copyType: uint32(1), copyLevel: uint32(2) }),
  copyFight: route({ monsterId: uint32(1) }),
  // `isSweep` takes the reward of a cleared level; `fightTime` is what a team fight left, in seconds.
  copyEnd: route({
    copyType: uint32(1),
    copyLevel: uint32(2),
    scoreLv: uint32(3),
    isSweep: uint32(4),
    fightTime: uint32(5),
    memberList: list(6, TeamMemberFightInfo),
    isAd: uint32(7),
  }),
  copyBuyReward: route(),
  copyItemGet: route({ copyType: uint32(1) }),
  copyAdItem: route({ copyType: uint32(1) }),
  wildBossAdItem: route(),
  copyChapterReward: route({ copyType: uint32(1) }),
  copyCompanionEnd: route({ copyLevel: uint32(1), scoreLv: uint32(2) }),
  // `type` 1 is the basic bonus, 2 the power bonus.
  copyAddAttrSelect: route({ type: uint32(1), buffId: uint32(2) }),
  copyAddAttrInfo: route(),
  copyAttrAd: route(),
  wildBossGetReward: route(),
  soloBossFightEnd: route({ id: uint32(1) }),
  soloBossSweep: route(),
});
