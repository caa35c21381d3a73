// The book of all looks that equipment can have. On the screen: 外观图鉴; in messages: handbook.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { DressBookData } from './dress-book-data';
import { SysDress } from './sys-dress';

declare module '#state/event-payloads' {
  interface EventPayloads {
    DressBookAct: [];
  }
}

export default feature({
  player: { dressBookData: DressBookData },
  tables: { sysDress: SysDress },
  dots: { [Functions.DRESS_BOOK]: () => playerData.dressBookData.getRed() },
  returned({ skinList = [], skinTool = [] }) {
    playerData.dressBookData.actDress = [...skinList];
    playerData.role.skinTool = [...skinTool];
    overallEventTarget.emit('DressBookAct');
  },
});
