import { list, uint32 } from '#messages/fields';
import { handler, route } from '#messages/handler';

export const wildBossHandler = handler('fight.wildBossHandler', {
  // `layer` lists the pages of bosses wanted.
  getList: route({ layer: list(1, uint32) }),
  enter: route({ id: uint32(1), type: uint32(2) }),
});
