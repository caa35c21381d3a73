/*
 * Maps function ids and activity types to checks that tell whether something waits behind an
 * entrance, and names the fund that counts at the moment. The checks store nothing and look up
 * their records when called, so they have to be asked again whenever those records change. A
 * record may be absent, which is why lookups go through optional chaining. Longer checks are named
 * functions above the table that uses them; short ones stand in it as arrows.
 */
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import { type Activity, holders, tables } from '../neighbours';

const VOUCHER = 460_001;

/**
 * Undefined arises where optional chaining finds no record; to a caller that only tests for truth
 * it equals false.
 */
type Dot = () => boolean | undefined;

/** That of the server's first week, and the one after it. */
export const currentFund = (): number => (getServerOpenDay() > 7 ? 20_002 : 20_001);

function hasTask(): boolean {
  const red = holders().codex?.isRedTitle() ?? {};
  return !!(red.quest || red.questAchievement || red.questWeek);
}

/**
 * Goes through the activity map and stops at the first RANK activity with a red point. An activity
 * without a config row is asked about with group 0, and without actRankPromote the answer is
 * false.
 */
function hasRankPromotion(): boolean {
  const { activityData, actRankPromote } = holders();
  const running = [...(activityData?.activityMap.values() ?? [])];
  return running.some(({ actId, actType }) => {
    if (actType !== ACTIVITY_MODE_TYPE.RANK) return false;
    const group = tables().sysActivity?.activityConfigs.get(actId)?.clientData[0] ?? 0;
    return actRankPromote?.redActivityById(group, actId) ?? false;
  });
}

function hasVoucher(): boolean {
  const { shop } = holders();
  // A missing row gives a quota of 0, which a count of 0 or more never undercuts, so there is no
  // dot. With a quota of 3, a getBuyLimit of 2 lights it and 3 does not.
  const quota = tables().sysShop?.findByIdShopRef(VOUCHER)?.quotaNumber ?? 0;
  return shop !== undefined && shop.getBuyLimit(VOUCHER) < quota;
}

/**
 * The id decides only whether the function counts as open; the red point asked for is the same
 * whatever the id.
 */
function hasDailyDeal(functionId: FunctionOpenId): boolean {
  return sysData.sysFuncOpen.IsOpenFunction(functionId) && playerData.getDailyDealRed();
}

function hasTeamChallenge(): boolean {
  const data = holders().actTCCrossServerData;
  if (!data) return false;
  return (
    data.checkTeamChallengeCountRed() ||
    data.checkTeamChallengeRewardRed() ||
    data.checkTeamChallengeApplyListRed()
  );
}

/** What waits behind the entrances of functions; the others have no dot. */
export const functionDots: Readonly<Record<number, Dot>> = {
  [FunctionOpenId.openid_190014]: () => holders().role?.sevenSignReddot(),
  [FunctionOpenId.openid_169001]: () => holders().summonData?.checkAllSummonRed(),
  [FunctionOpenId.openid_170001]: () => playerData.checkFirstRechargeRed(),
  [FunctionOpenId.openid_170003]: () => playerData.checkFirstRechargeExRed(),
  [FunctionOpenId.openid_700002]: hasTask,
  [FunctionOpenId.openid_190017]: () => hasDailyDeal(FunctionOpenId.openid_190017),
  // It opens together with the sequence gifts.
  [FunctionOpenId.openid_190039]: () => hasDailyDeal(FunctionOpenId.openid_190036),
  [FunctionOpenId.openid_160001]: () => tables().sysShop?.isRedTille(),
  [FunctionOpenId.openid_220001]: () => playerData.checkFunctionPreviewRed(),
  [FunctionOpenId.openid_100009]: () => holders().tiktokData?.checkTikTokDestopRewardRed(1),
  [FunctionOpenId.openid_100010]: () => holders().tiktokData?.checkTikTokDestopRewardRed(2),
  [FunctionOpenId.openid_190036]: () => !!holders().sequenceGiftData?.getAllGroupGiftRedPoint(),
  [FunctionOpenId.openid_180001]: () => playerData.checkGrowthPathRedPoint().kaifuFlag,
  [FunctionOpenId.openid_180003]: () => playerData.checkGrowthPathRedPoint().giftFlag,
  // currentFund is called at each check, so the id follows the server's day: day 7 asks for 20001,
  // day 8 for 20002.
  [FunctionOpenId.openid_180002]: () => holders().activityRechargeData?.checkFundRed(currentFund()),
  [FunctionOpenId.openid_190033]: () => holders().activityRechargeData?.getPowerCardRed(),
  [FunctionOpenId.openid_10036]: () => holders().skill?.getAllRecommendRed(),
  [FunctionOpenId.openid_500001]: hasRankPromotion,
  [FunctionOpenId.openId_190034]: () => holders().activityRechargeData?.getNewWarOrderRed(),
  [FunctionOpenId.openId_190038]: () => holders().activityRechargeData?.getSignInRewardRed(),
  [FunctionOpenId.openid_190026]: () => holders().activityRechargeData?.getMonthSignRed(),
  [FunctionOpenId.team_challange_cross_server]: hasTeamChallenge,
  [FunctionOpenId.total_recharge]: () => holders().totalRechargeData?.checkTotalRechargeRed(),
  [FunctionOpenId.online_reward]: () => holders().onlineRewardData?.checkOnlineRewardRed(),
  [FunctionOpenId.buyoutGift]: () => holders().buyoutGiftData?.checkBuyoutGiftRed(),
  [FunctionOpenId.level_welfare]: () => holders().levelWelfareData?.checkLevelWelfareRed(),
  [FunctionOpenId.dicount_tips]: () => true,
  [FunctionOpenId.dality_voucher]: hasVoucher,
};

/**
 * Looks for a day from 1 to days that is not in the list of claimed ones: with 3 days and rewards
 * [1, 2], day 3 is missing and the dot shows. The fund's list counts only once buyFund is set.
 * Zero days give false.
 */
function hasSignIn(): boolean | undefined {
  const data = holders().actSigninData;
  if (!data) return undefined;
  const isMissingIn = (claimed: readonly number[]) =>
    Array.from({ length: data.days }, (_, i) => i + 1).some(day => !claimed.includes(day));
  return isMissingIn(data.rewards) || (!!data.buyFund && isMissingIn(data.fundRewards));
}

function hasConsumption({ actId }: Activity): boolean | undefined {
  const data = holders().activityRechargeData?.consumeData;
  return data && tables().sysActivity?.checkActvitiyConsumeRedPoint(data, actId).red;
}

/**
 * Gives undefined without data, unlike hasTeamChallenge, because in activityDots that leaves the
 * decision to the server's flag, while false would put the dot out.
 */
function hasTeamGame(): boolean | undefined {
  const data = holders().actTeamChallengeData;
  return data && (data.checkTeamChallengeCountRed() || data.checkTeamChallengeRewardRed());
}

/** Kinds of activities that know better than the server's flag. They leave it to the flag without their record. */
export const activityDots: Readonly<Record<number, (activity: Activity) => boolean | undefined>> = {
  [ACTIVITY_MODE_TYPE.THOUSANDLOTTERY]: () => holders().actThousand?.getRed(),
  [ACTIVITY_MODE_TYPE.SIGNIN]: hasSignIn,
  [ACTIVITY_MODE_TYPE.RECHARGE]: hasConsumption,
  [ACTIVITY_MODE_TYPE.ROLE_SPRINT]: () => holders().actSailData?.resHas().red === 1,
  [ACTIVITY_MODE_TYPE.TEAM_CHALLENGE]: hasTeamGame,
};
