// What new players get on the first seven days on which they play. On the screen: 七日签到; in messages: sevenSign.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { decoded } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { DAYS, DayState } from './days';
import { SignInDays } from './sign-in-days';

const isLeft = (day: number) => playerData.sevenSign[day] !== DayState.taken;

export default feature({
  opens: {
    [Functions.SIGN_IN]: opensItself =>
      viewManage.open(DRD.viewObject.activitySignin, view => {
        view.isDelayClosed = opensItself === true;
      }),
  },
  entrances: {
    [Functions.SIGN_IN]: { isShown: () => Array.from({ length: DAYS }, (_, day) => day).some(isLeft) },
  },
  onHome: [SignInDays],
  returned({ playerInfo }) {
    playerData.sevenSign = decoded(playerInfo?.sevenSign, {});
  },
});
