// Things to be had for videos. On the screen: 观影阁.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ActivityPavilionData } from './activity-pavilion-data';
import { SysActivityPavilion } from './sys-activity-pavilion';

declare module '#state/event-payloads' {
  interface EventPayloads {
    /**
     * Carries no data; listeners read the new state from `playerData.pavilionData`.
     */
    PavilionSignChange: [];
  }
}

export default feature({
  player: { pavilionData: ActivityPavilionData },
  tables: { sysPavilion: SysActivityPavilion },
  dots: { [Functions.PAVILION]: () => playerData.pavilionData.getRed() },
  // The data is stored before the event goes out, since listeners that redraw at once would
  // otherwise still read the old sign-ins and goods.
  returned({ shopInfo }) {
    playerData.pavilionData.setPavilionDayMsg({ shopInfo });
    overallEventTarget.emit('PavilionSignChange');
  },
});
