// Friends, and players of whom one wants to hear nothing. On the screen: 好友.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { FriendApi } from './friend-api';
import { FriendData } from './friend-data';
import { SysFriend } from './sys-friend';

declare module '#state/event-payloads' {
  interface EventPayloads {
    DEL_FRIEND: [];
  }
}

export default feature({
  player: { friendData: FriendData },
  tables: { sysFriend: SysFriend },
  requests: { friendApi: FriendApi },
  dots: { [Functions.FRIENDS]: () => playerData.friendData.isRedTille() },
  returned: async () => {
    if (playerData.friendData.data) await playerData.friendData.fetch();
  },
});
