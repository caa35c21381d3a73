import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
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
  returned: () => overallEventTarget.emit('ReflushChat'),
});
