import type { ActivityKinds } from '#state/activities';
import type { Dot } from '#state/dots';
import {
  checkFirstRechargeExRed,
  checkFirstRechargeRed,
  checkGrowthPathRedPoint,
  getDailyDealRed,
} from '#state/player/offers';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';

// The red points of features that are still to be written. Whoever writes one takes its lines from here into `dots` of
// the feature's own `index.ts`; nothing is added to this file.

const {
  openid_90004: DRESS_BOOK,
  openid_110001: ARENA,
  openid_170001: FIRST_CHARGE,
  openid_170003: ADVANCED_FIRST_CHARGE,
  openid_180001: GROWTH_TASKS,
  openid_180002: GROWTH_FUND,
  openid_180003: GROWTH_GIFTS,
  openid_190017: DAILY_DEAL,
  openid_190036: SEQUENCE_GIFTS,
  openid_190039: SECOND_DAILY_DEAL,
  openid_200001: HOME_PARK,
} = FunctionOpenId;

const isOpen = (id: FunctionOpenId) => sysData.sysFuncOpen.IsOpenFunction(id);

function hasPark(): boolean | undefined {
  const { sysHome } = sysData;
  const { pratice, study, tfGameData, fishingData, minigameBirdData, minigameCardData } = playerData;
  return (
    sysHome?.checkManorCondition().red ||
    sysHome?.getMineRedPoint() ||
    sysHome?.checkStatueCondition() ||
    sysHome?.getPrivilegeRedPoint() ||
    pratice?.getRed() ||
    study?.isRedTitle() ||
    study?.isTalentUpgradeFinishRed() ||
    tfGameData?.getRed() ||
    fishingData?.redPoint.rpAll ||
    minigameBirdData?.redAlways() ||
    minigameCardData?.redAlways()
  );
}

const VOUCHER = 460_001;

function hasVoucher(): boolean {
  const { shop } = playerData;
  const quota = sysData.sysShop?.findByIdShopRef(VOUCHER)?.quotaNumber ?? 0;
  return shop !== undefined && shop.getBuyLimit(VOUCHER) < quota;
}

/** That of the server's first week, and the one after it. */
function hasFund(): boolean | undefined {
  const fund = getServerOpenDay() > 7 ? 20_002 : 20_001;
  return playerData.activityRechargeData?.checkFundRed(fund);
}

export const dots: Readonly<Record<number, Dot>> = {
  [HOME_PARK]: hasPark,
  [ARENA]: () => playerData.arenaData?.getRed?.(),
  [DRESS_BOOK]: () => playerData.dressBookData?.getRed(),
  [FIRST_CHARGE]: checkFirstRechargeRed,
  [ADVANCED_FIRST_CHARGE]: checkFirstRechargeExRed,
  [DAILY_DEAL]: () => isOpen(DAILY_DEAL) && getDailyDealRed(),
  [SECOND_DAILY_DEAL]: () => isOpen(SEQUENCE_GIFTS) && getDailyDealRed(),
  [SEQUENCE_GIFTS]: () => !!playerData.sequenceGiftData?.getAllGroupGiftRedPoint(),
  [GROWTH_TASKS]: () => checkGrowthPathRedPoint().kaifuFlag,
  [GROWTH_GIFTS]: () => checkGrowthPathRedPoint().giftFlag,
  [GROWTH_FUND]: hasFund,
  [FunctionOpenId.total_recharge]: () => playerData.totalRechargeData?.checkTotalRechargeRed(),
  [FunctionOpenId.buyoutGift]: () => playerData.buyoutGiftData?.checkBuyoutGiftRed(),
  [FunctionOpenId.dicount_tips]: () => true,
  [FunctionOpenId.dality_voucher]: hasVoucher,
};

// Activities

function hasSignIn(): boolean | undefined {
  const data = playerData.actSigninData;
  if (!data) return undefined;
  const isMissingIn = (claimed: readonly number[]) =>
    Array.from({ length: data.days }, (_, i) => i + 1).some(day => !claimed.includes(day));
  return isMissingIn(data.rewards) || (!!data.buyFund && isMissingIn(data.fundRewards));
}

export const activities: ActivityKinds = {
  [ACTIVITY_MODE_TYPE.THOUSANDLOTTERY]: { isRed: () => playerData.actThousand?.getRedTurn?.() },
  [ACTIVITY_MODE_TYPE.SIGNIN]: { isRed: hasSignIn },
  [ACTIVITY_MODE_TYPE.RECHARGE]: {
    isRed({ actId }) {
      const data = playerData.activityRechargeData?.consumeData;
      return data && sysData.sysActivity?.checkActvitiyConsumeRedPoint(data, actId).red;
    },
  },
};
