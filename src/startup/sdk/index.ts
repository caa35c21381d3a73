import { ChannelSdk } from './channel-sdk';
import { memberChannel } from './member-channel';

/** The maker's mini-game SDK. The game reaches it only through this object. */
export default new ChannelSdk(memberChannel);

export { useTrackerClient } from './attribution';
