// Talks with the server, the guild, teams and friends. On the screen: 聊天.

import { tellRed } from '#state/dots';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { ChatApi } from './chat-api';
import { ChatData } from './chat-data';
import { ChatSystemService } from './chat-system-service';
import { receiveChat } from './receive-chat';
import { SysChat } from './sys-chat';

export default feature({
  player: { chatData: ChatData },
  tables: { sysChat: SysChat },
  requests: { chatApi: ChatApi },
  onHome: [ChatSystemService],
  pushes: { onChat: receiveChat },
  // What was said meanwhile is missing, and the player's own words may have arrived or not.
  returned() {
    overallEventTarget.emit('ReflushChat');
    return playerData.chatData.requstPriveChatData().then(() => tellRed(RedPointType.privateChat));
  },
});
