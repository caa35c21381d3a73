import { feature } from '#state/feature';
import { RedPacketApi } from './red-packet-api';
import { SysRedPacket } from './sys-red-packet';

export default feature({ tables: { sysRed: SysRedPacket }, requests: { redPackApi: RedPacketApi } });
