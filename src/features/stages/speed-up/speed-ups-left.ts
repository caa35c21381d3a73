import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';

/** How often the player may speed his fights up today, and how often he still can. */
export function speedUpsToday(): { left: number; most: number } {
  const { LIFE_CARD } = PRIVILEGE_CARD_ID;
  const more = playerData.activityRechargeData.cardBonus(LIFE_CARD, PRIVILEGE_EFFECT.FIGHT_MAX);
  const most = sysData.sysLevel.lordLevelConfigRef.expediteNum + more;
  return { left: most - playerData.cycle.getCysNum(CycleOperType.Day0_fightSpeedUp), most };
}

/** Seconds for which the last one still holds. */
export const speedUpTime = (): number =>
  Math.max(0, playerData.cycle.getCysNum(CycleOperType.FightSpeedUpEnd) - getSecond());
