import { host } from '#host/current';
import { DAY } from '#startup/game-calendar';
import { holdersOf, tablesOf } from '../neighbours';
import { isPreviewClaimed } from '../player/offers';
import { playerData } from '../player-data';
import { FunctionOpenId } from '../public-def/functions';
import { getSecond, getServerOpenDay, getTimeZero } from '../server-time';
import { sysData } from '../sys-data';

/** Limited offers from this gift on are the large ones, up to the second. */
const FIRST_LARGE_GIFT = 36_001;
const LAST_LARGE_GIFT = 36_012;

/** When the offer of a level-1 entrance ends; negative for never, nothing without such an entrance. */
type EndTime = (functionId: number) => number | undefined;

const isAhead = (time: number | undefined) => time === undefined || time > getSecond();
const roleData = () => holdersOf(playerData).role?._roleData ?? {};

/** The side-bar and desktop rewards are for players who come from those places of the host. */
function isRewardOfHostLeft(isTaken: (() => boolean) | undefined): boolean {
  if (host.kind === 'bytedance' && !host.programs?.openScene) return false;
  return host.kind !== 'browser' && isTaken?.() === false;
}

function isGrowthPathOpen(): boolean {
  return getServerOpenDay() <= 14;
}

function isLeftInShop(shopId: number): boolean {
  const row = tablesOf(sysData).sysShop?.findByIdShopRef(shopId);
  const { shop } = holdersOf(playerData);
  return row !== undefined && shop !== undefined && shop.getBuyLimit(shopId) < row.quotaNumber;
}

/** What the entrance of an open function needs besides. */
const rules: Readonly<Record<number, (endTime: EndTime) => boolean>> = {
  [FunctionOpenId.openid_170001]: endTime => {
    const { shouchong } = roleData();
    const end = endTime(FunctionOpenId.openid_170001);
    return shouchong !== undefined && shouchong.length < 6 && ((end ?? 0) < 0 || isAhead(end));
  },
  [FunctionOpenId.openid_170003]: endTime =>
    roleData().shouchongex !== undefined && isAhead(endTime(FunctionOpenId.openid_170003)),
  [FunctionOpenId.openid_190035]: endTime =>
    playerData.xianshi.some(([gift = 0]) => gift < FIRST_LARGE_GIFT) &&
    isAhead(endTime(FunctionOpenId.openid_190035)),
  [FunctionOpenId.largeAmountGiftPack]: endTime =>
    playerData.xianshi.some(([gift = 0]) => gift >= FIRST_LARGE_GIFT && gift <= LAST_LARGE_GIFT) &&
    isAhead(endTime(FunctionOpenId.largeAmountGiftPack)),
  [FunctionOpenId.openid_190020]: () => Object.keys(roleData().dianfeng ?? {}).length > 0,
  [FunctionOpenId.openid_100009]: () => {
    const { tiktokData } = holdersOf(playerData);
    return isRewardOfHostLeft(tiktokData && (() => tiktokData.sideFinish()));
  },
  [FunctionOpenId.openid_100010]: () => {
    const { tiktokData } = holdersOf(playerData);
    return isRewardOfHostLeft(tiktokData && (() => tiktokData.deskTopFinish()));
  },
  [FunctionOpenId.openid_190036]: () => holdersOf(playerData).sequenceGiftData?.isShowEntrance() ?? false,
  [FunctionOpenId.openid_180001]: isGrowthPathOpen,
  [FunctionOpenId.openid_180002]: isGrowthPathOpen,
  [FunctionOpenId.openid_180003]: isGrowthPathOpen,
  [FunctionOpenId.openid_220001]: () => {
    const previews = tablesOf(sysData).sysActivity?.activityFunctionPreviewConfigs.values() ?? [];
    return [...previews].some(({ Id }) => !isPreviewClaimed(playerData, Id));
  },
  [FunctionOpenId.openid_200014]: () => {
    const days = tablesOf(sysData).sysFishing?.fishParameter.previewCloseTime ?? 0;
    const opened = getTimeZero(holdersOf(playerData).role?.openDtMill ?? 0);
    return getSecond() < opened + DAY * (days - 1);
  },
  [FunctionOpenId.openid_190014]: () => [0, 1, 2, 3, 4, 5, 6].some(day => playerData.sevenSign[day] !== 2),
  [FunctionOpenId.team_challange_cross_server]: () =>
    holdersOf(playerData).actTCCrossServerData?.checkActTCCrossServerIsOpen() ?? false,
  [FunctionOpenId.openid_170002]: () => {
    const gift = playerData.zhigou.at(-1)?.[0];
    return gift !== undefined && (tablesOf(sysData).sysShop?.idToGiftRef.has(gift) ?? false);
  },
  [FunctionOpenId.dality_deal_new]: () => isLeftInShop(10_008),
  [FunctionOpenId.dicount_tips]: () => isLeftInShop(450_001),
  [FunctionOpenId.level_welfare]: () =>
    (holdersOf(playerData).levelWelfareData?.getLevelWefareRewardInfo().lessReward ?? 0) > 0,
};

/** For a function that is open itself. */
export function isEntranceShown(functionId: number, endTime: EndTime): boolean {
  return rules[functionId]?.(endTime) ?? true;
}
