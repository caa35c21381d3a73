import { type Feature, refuse, serve } from '#server/feature';
import { cardBonus } from '#server/privilege-cards';
import { tables } from '#server/tables';
import { CycleOperType } from '#state/public-def/counters';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';

const { Day0_fightSpeedUp, FightSpeedUpEnd } = CycleOperType;
const SPEED_UP_TIME = 1800;

/** Faster fights for a video, some times a day. */
export default {
  services: [
    serve('connector.playerHandler.adSpeedUp', (player, { cycleTimeType }, { now }) => {
      if (cycleTimeType !== FightSpeedUpEnd) refuse('nothing that videos speed up');
      const { cycles } = player;
      const used = cycles[Day0_fightSpeedUp] ?? 0;
      const more = cardBonus(player, PRIVILEGE_CARD_ID.LIFE_CARD, PRIVILEGE_EFFECT.FIGHT_MAX);
      if (used >= tables.lordLevelConfigRef.expediteNum + more) refuse('no more today');
      cycles[Day0_fightSpeedUp] = used + 1;
      cycles[FightSpeedUpEnd] = Math.max(now, cycles[FightSpeedUpEnd] ?? 0) + SPEED_UP_TIME;
      return { newTime: cycles[FightSpeedUpEnd] };
    }),
  ],
} satisfies Feature;
