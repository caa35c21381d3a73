import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { FriendApi } from './friend-api';
import { FriendData } from './friend-data';
import { SysFriend } from './sys-friend';

export default feature({
  player: { friendData: FriendData },
  tables: { sysFriend: SysFriend },
  requests: { friendApi: FriendApi },
  dots: { [Functions.FRIENDS]: () => playerData.friendData.isRedTille() },
  returned: () => {
    if (playerData.friendData.data) playerData.friendData.fetch();
    overallEventTarget.emit('FriendsReturned');
  },
});
