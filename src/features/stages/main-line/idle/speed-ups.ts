import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import type { ItemPair } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID, PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getLocalStorage } from '#state/utils';

/** Kinds of speed-ups as the server names them. */
const Kind = { free: 1, month: 2, bought: 3, extra: 4 } as const;

/** Of holders of the month card in a day. */
const MONTH_MOST = 3;

/** How the button of the speed-ups stands. */
interface SpeedUpOffer {
  caption: string;
  left: string;
  tips: string;
  cost?: ItemPair;
  isFree: boolean;
}

/** What a press on it does: a request, or the way to the month card, or nothing more today. */
type NextSpeedUp = { iType: number; cost?: ItemPair } | 'card' | 'none';

/** What was used today, and what there is to buy. */
function today() {
  const { activityRechargeData, cycle } = playerData;
  const config = sysData.sysLevel.lordLevelConfigRef;
  const hasExtra = activityRechargeData.checkCardEffect(PRIVILEGE_EFFECT.GUAJI_COUNT);
  const extra = hasExtra ? activityRechargeData.getEffectValue(PRIVILEGE_EFFECT.GUAJI_COUNT) : 0;
  const more = config.privilegeSpeedConsume1.slice(0, extra);
  return {
    free: cycle.getCysNum(CycleOperType.Day0_free_guaji_reward),
    month: cycle.getCysNum(CycleOperType.Day0_month_guaji_reward),
    bought:
      cycle.getCysNum(CycleOperType.Day0_buy_guaji_reward) +
      cycle.getCysNum(CycleOperType.Day0_life_guaji_reward),
    hasCard: activityRechargeData.hasCard(PRIVILEGE_CARD_ID.MONTH_CARD),
    extra,
    costs: [...config.speedConsume, ...more] as readonly ItemPair[],
    monthCosts: [...config.privilegeSpeedConsume, ...more] as readonly ItemPair[],
  };
}

/** Free speed-ups are left today, or the player has not looked at his idle rewards. */
export function hasIdleReward(): boolean {
  const { free, month, hasCard } = today();
  const isLeft = hasCard ? free + month < 2 : free < 1;
  return isLeft || getLocalStorage('time_reward_red') !== '1';
}

const at = (costs: readonly ItemPair[], index: number): ItemPair | undefined => costs[index] ?? costs.at(-1);

export function speedUpOffer(): SpeedUpOffer {
  const { free, month, bought, hasCard, costs, monthCosts } = today();
  const all = 1 + (hasCard ? MONTH_MOST : 0) + costs.length;
  // Those of the month card count only as long as it lasts.
  const used = free + bought + (hasCard ? month : 0);
  const left = `(${all - used}/${all})`;
  const tips = '立即获得2小时挂机收益';
  const buy = (cost: ItemPair | undefined) => ({
    caption: '加速',
    left,
    tips,
    isFree: false,
    ...(cost && { cost }),
  });
  if (free < 1 || (hasCard && month < 1)) return { caption: '免费加速', left, tips, isFree: true };
  if (hasCard && month < MONTH_MOST) return buy(at(monthCosts, month - 1));
  if (bought < costs.length || hasCard) return buy(at(costs, bought));
  return { caption: '购买月卡', left, tips: '月卡每日3次加速', isFree: false };
}

export function nextSpeedUp(): NextSpeedUp {
  const { free, month, bought, hasCard, extra, costs, monthCosts } = today();
  if (free < 1) return { iType: Kind.free };
  if (hasCard && month < MONTH_MOST) {
    return { iType: Kind.month, ...(month >= 1 && { cost: at(monthCosts, month - 1) }) };
  }
  if (bought >= costs.length) return hasCard ? 'none' : 'card';
  const isExtra = extra > 0 && bought >= costs.length - extra;
  return { iType: isExtra ? Kind.extra : Kind.bought, cost: at(costs, bought) };
}
