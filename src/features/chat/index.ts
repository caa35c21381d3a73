import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { ChatApi } from './chat-api';
import { ChatData } from './chat-data';
import { receiveChat } from './receive-chat';
import { SysChat } from './sys-chat';

export default feature({
  player: { chatData: ChatData },
  tables: { sysChat: SysChat },
  requests: { chatApi: ChatApi },
  pushes: { onChat: receiveChat },
  // What was said meanwhile is missing, and the player's own words may have arrived or not.
  returned() {
    overallEventTarget.emit('ReflushChat');
    void playerData.chatData
      .requstPriveChatData()
      .then(() => overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.privateChat }));
  },
});
