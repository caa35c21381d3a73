import { gameApi } from '#startup/game-api';
import { feature } from '#state/feature';
import { SysActivityInviteFriend } from './sys-activity-invite-friend';

export default feature({
  tables: { sysInvite: SysActivityInviteFriend },
  returned: () => void gameApi.loginRequestApi.requestInviteMsg(),
});
