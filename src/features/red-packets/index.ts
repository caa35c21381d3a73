// Gifts in the chat for everybody who is quick. On the screen: 红包.

import { feature } from '#state/feature';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { RedPacketApi } from './red-packet-api';
import { SysRedPacket } from './sys-red-packet';

export default feature({
  tables: { sysRed: SysRedPacket },
  requests: { redPackApi: RedPacketApi },
  chatLines: {
    [ChatMsgType.RED_PACKET]({ redPacketData }) {
      const row = redPacketData && sysData.sysRed.findById(redPacketData.cfgId);
      return row ? `【红包】${row.redpacketTaskDescribe}` : '';
    },
  },
});
