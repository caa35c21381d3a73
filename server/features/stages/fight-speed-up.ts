/*
 * Works out until when fights run faster after a video, as long as the function is open and the
 * day's allowance, which a life card can raise, is not used up.
 */
import { type Feature, refuse } from '#server/feature';
import { needOpen } from '#server/open-functions';
import { cardBonus } from '#server/privilege-cards';
import { tables } from '#server/tables';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';

const { Day0_fightSpeedUp, FightSpeedUpEnd } = CycleOperType;
const SPEED_UP_TIME = 1800;

/** Faster fights for a video, some times a day. */
export default {
  videos: {
    [FightSpeedUpEnd](player, { now }) {
      needOpen(player, Functions.DOUBLE_SPEED);
      const { cycles } = player;
      const used = cycles[Day0_fightSpeedUp] ?? 0;
      const more = cardBonus(player, PRIVILEGE_CARD_ID.LIFE_CARD, PRIVILEGE_EFFECT.FIGHT_MAX);
      if (used >= tables.lordLevelConfigRef.expediteNum + more) refuse('no more today');
      cycles[Day0_fightSpeedUp] = used + 1;
      // Time still running is extended: at 1000 with an end of 1600 the result is 3400, with a
      // past end of 400 it is 2800.
      return Math.max(now, cycles[FightSpeedUpEnd] ?? 0) + SPEED_UP_TIME;
    },
  },
} satisfies Feature;
