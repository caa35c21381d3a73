import { type Feature, refuse, serve } from '#server/feature';
import { lookRow, returnLooks, unlockLook } from '#server/looks';
import { SkinType } from '#state/public-def/looks';

/** Seconds for which a look of the box can be tried. */
const TRIAL = 3600;

/** Looks of the box can be tried before they are bought. */
export default {
  begin(player, { now }) {
    if (player.info.skinTime) returnLooks(player, now);
  },
  asked(player, { now }) {
    if (Object.values(player.info.skinTime ?? {}).some(end => end <= now)) returnLooks(player, now);
  },
  services: [
    serve('connector.equipHandler.skinTry', (player, { skinId }, { now }) => {
      const look = lookRow(skinId);
      if (look?.type !== SkinType.box || !look.default) refuse('not to be tried');
      returnLooks(player, now);
      unlockLook(player, look, now + TRIAL);
      return { endDtSec: now + TRIAL };
    }),
  ],
} satisfies Feature;
