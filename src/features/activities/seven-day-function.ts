import { Component } from '#engine/component';
import { storage } from '#engine/storage';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { Greeting, greetings } from '#ui/home/greetings';

const LAST_DAY = 7;

/** Shows new players the sign-in of the first seven days, once on each device, as soon as its button is there. */
export class SevenDayFunction extends Component {
  override onEnable(): void {
    const { sevenSign, isReview, role } = playerData;
    const key = `${role._roleData.playerId}_sevenday_show`;
    const isNew = Object.keys(sevenSign).length <= 1 && !(LAST_DAY in sevenSign);
    if (storage.get(key) || !isNew || isReview || !sysData.sysFuncOpen.IsOpenFunction(Functions.SIGN_IN))
      return;
    greetings.add(Greeting.signIn, () => {
      storage.set(key, '1');
      // The player may have found it by himself.
      if (role.sevenSignReddot()) sysData.sysFuncOpen.goHome(Functions.SIGN_IN, true);
    });
  }
}
