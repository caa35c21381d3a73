import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const wildBossHandler = handler('cross.wildBossHandler', {
  // `layer` lists the pages of bosses wanted.
  getList: route({ layer: list(1, uint32) }),
  enter: route({ id: uint32(1), type: uint32(2) }),
  fightBoss: route(),
  fightPlayer: route({ targetId: uint32(1) }),
  fightPlayerRecord: route({ targetId: uint32(1) }),
  getLog: route(),
  revive: route(),
  quit: route(),
});
