import { host } from '#host/current';
import { DAY } from '#startup/game-calendar';
import { isPreviewClaimed } from '../player/offers';
import { playerData } from '../player-data';
import { FunctionOpenId } from '../public-def/functions';
import { sysData } from '../sys-data';
import { getSecond, getServerOpenDay, getTimeZero } from '../utils/server-time';

const {
  openid_100009: HOST_SIDE_BAR,
  openid_100010: HOST_DESKTOP,
  openid_170001: FIRST_CHARGE,
  openid_170002: DIRECT_GIFTS,
  openid_170003: ADVANCED_FIRST_CHARGE,
  openid_180001: GROWTH_TASKS,
  openid_180002: GROWTH_FUND,
  openid_180003: GROWTH_GIFTS,
  openid_190014: SIGN_IN,
  openid_190020: PEAK_GIFTS,
  openid_190025: CONTINUOUS_PAY,
  openid_190035: LIMITED_OFFERS,
  openid_190036: SEQUENCE_GIFTS,
  openId_190038: SIGN_IN_REWARDS,
  openid_200014: FISHING_PREVIEW,
  openid_220001: PREVIEW,
} = FunctionOpenId;

/** Limited offers from this gift on are the large ones, up to the second. */
const FIRST_LARGE_GIFT = 36_001;
const LAST_LARGE_GIFT = 36_012;

/** When the offer of a level-1 entrance ends; negative for never, nothing without such an entrance. */
type EndTime = (functionId: number) => number | undefined;

const isAhead = (time: number | undefined) => time === undefined || time > getSecond();
const roleData = () => playerData.role?._roleData ?? {};

/** The side-bar and desktop rewards are for players who come from those places of the host. */
function isRewardOfHostLeft(isTaken: (() => boolean) | undefined): boolean {
  if (host.kind === 'bytedance' && !host.programs?.openScene) return false;
  return host.kind !== 'browser' && isTaken?.() === false;
}

function isGrowthPathOpen(): boolean {
  return getServerOpenDay() <= 14;
}

function isLeftInShop(shopId: number): boolean {
  const row = sysData.sysShop?.findByIdShopRef(shopId);
  const { shop } = playerData;
  return row !== undefined && shop !== undefined && shop.getBuyLimit(shopId) < row.quotaNumber;
}

/** What the entrance of an open function needs besides. */
const rules: Readonly<Record<number, (endTime: EndTime) => boolean>> = {
  [FIRST_CHARGE]: endTime => {
    const { shouchong } = roleData();
    const end = endTime(FIRST_CHARGE);
    return shouchong !== undefined && shouchong.length < 6 && ((end ?? 0) < 0 || isAhead(end));
  },
  [ADVANCED_FIRST_CHARGE]: endTime =>
    roleData().shouchongex !== undefined && isAhead(endTime(ADVANCED_FIRST_CHARGE)),
  [LIMITED_OFFERS]: endTime =>
    playerData.xianshi.some(([gift = 0]) => gift < FIRST_LARGE_GIFT) && isAhead(endTime(LIMITED_OFFERS)),
  [FunctionOpenId.largeAmountGiftPack]: endTime =>
    playerData.xianshi.some(([gift = 0]) => gift >= FIRST_LARGE_GIFT && gift <= LAST_LARGE_GIFT) &&
    isAhead(endTime(FunctionOpenId.largeAmountGiftPack)),
  [PEAK_GIFTS]: () => Object.keys(roleData().dianfeng ?? {}).length > 0,
  [HOST_SIDE_BAR]: () => {
    const { tiktokData } = playerData;
    return isRewardOfHostLeft(tiktokData && (() => tiktokData.sideFinish()));
  },
  [HOST_DESKTOP]: () => {
    const { tiktokData } = playerData;
    return isRewardOfHostLeft(tiktokData && (() => tiktokData.deskTopFinish()));
  },
  [SEQUENCE_GIFTS]: () => playerData.sequenceGiftData?.isShowEntrance() ?? false,
  [GROWTH_TASKS]: isGrowthPathOpen,
  [GROWTH_FUND]: isGrowthPathOpen,
  [GROWTH_GIFTS]: isGrowthPathOpen,
  [PREVIEW]: () => {
    const previews = sysData.sysActivity?.activityFunctionPreviewConfigs.values() ?? [];
    return [...previews].some(({ Id }) => !isPreviewClaimed(Id));
  },
  [FISHING_PREVIEW]: () => {
    const days = sysData.sysFishing?.fishParameter.previewCloseTime ?? 0;
    const opened = getTimeZero(playerData.role?.openDtMill ?? 0);
    return getSecond() < opened + DAY * (days - 1);
  },
  [SIGN_IN]: () => [0, 1, 2, 3, 4, 5, 6].some(day => playerData.sevenSign[day] !== 2),
  [FunctionOpenId.team_challange_cross_server]: () =>
    playerData.actTCCrossServerData?.checkActTCCrossServerIsOpen() ?? false,
  // Its page leads there, and to nothing else.
  [SIGN_IN_REWARDS]: () => sysData.sysFuncOpen.IsOpenFunction(CONTINUOUS_PAY),
  [DIRECT_GIFTS]: () => {
    const gift = playerData.zhigou.at(-1)?.[0];
    return gift !== undefined && (sysData.sysShop?.idToGiftRef.has(gift) ?? false);
  },
  [FunctionOpenId.dality_deal_new]: () => isLeftInShop(10_008),
  [FunctionOpenId.dicount_tips]: () => isLeftInShop(450_001),
  [FunctionOpenId.level_welfare]: () =>
    (playerData.levelWelfareData?.getLevelWefareRewardInfo().lessReward ?? 0) > 0,
};

/** For a function that is open itself. */
export function isEntranceShown(functionId: number, endTime: EndTime): boolean {
  return rules[functionId]?.(endTime) ?? true;
}
