// Boxes on the grounds of the guild, each day at noon. On the screen: 家族夺宝.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import './opened-boxes';

declare module '#state/event-payloads' {
  interface EventPayloads {
    GuildUpdateBox: [news: { boxGets?: number[] }];
  }
}

export default feature({
  pushes: { onGuildBoxInfo: news => overallEventTarget.emit('GuildUpdateBox', news) },
});
