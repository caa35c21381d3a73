/*
 * Decides whether the home screen shows the entrance of a function that is itself open.
 * `isEntranceShown` looks for a rule by the function's id, and a function without one is shown.
 * The rules read player data, tables and server time when asked and keep no result, so the answer
 * can change from one call to the next. The end of a timed offer comes from the caller through
 * `endTime`.
 */
import { host } from '#host/current';
import { DAY } from '#startup/game-calendar';
import { isPreviewClaimed } from '../player/offers';
import { playerData } from '../player-data';
import { Functions } from '../public-def/functions';
import { sysData } from '../sys-data';
import { getSecond, getServerOpenDay, getTimeZero } from '../utils/server-time';

/** Limited offers from this gift on are the large ones, up to the second. */
const FIRST_LARGE_GIFT = 36_001;
const LAST_LARGE_GIFT = 36_012;

/** When the offer of a level-1 entrance ends; negative for never, nothing without such an entrance. */
type EndTime = (functionId: number) => number | undefined;

/**
 * An offer without an end counts as ahead; one that ends in this very second is over.
 */
const isAhead = (time: number | undefined) => time === undefined || time > getSecond();
/**
 * The empty record lets the rules read fields before there is a role; they then find undefined.
 */
const roleData = () => playerData.role?._roleData ?? {};

/** The side-bar and desktop rewards are for players who come from those places of the host. */
function isRewardOfHostLeft(isTaken: (() => boolean) | undefined): boolean {
  if (host.kind === 'bytedance' && !host.programs?.openScene) return false;
  // Only a plain false shows the entrance: while the data is missing, `isTaken` is undefined and
  // it stays hidden.
  return host.kind !== 'browser' && isTaken?.() === false;
}

function isGrowthPathOpen(): boolean {
  // Day 14 still counts, day 15 no longer.
  return getServerOpenDay() <= 14;
}

/**
 * With a quota of 3, an amount of 2 leaves the offer shown and 3 hides it. An unknown row or a
 * missing shop hides it too.
 */
function isLeftInShop(shopId: number): boolean {
  const row = sysData.sysShop?.findByIdShopRef(shopId);
  const { shop } = playerData;
  return row !== undefined && shop !== undefined && shop.getBuyLimit(shopId) < row.quotaNumber;
}

/** What the entrance of an open function needs besides. */
const rules: Readonly<Record<number, (endTime: EndTime) => boolean>> = {
  [Functions.FIRST_CHARGE]: endTime => {
    const { shouchong } = roleData();
    const end = endTime(Functions.FIRST_CHARGE);
    // Hidden from the sixth entry on. A negative end is let through separately, because `isAhead`
    // would take it for past.
    return shouchong !== undefined && shouchong.length < 6 && ((end ?? 0) < 0 || isAhead(end));
  },
  [Functions.ADVANCED_FIRST_CHARGE]: endTime =>
    roleData().shouchongex !== undefined && isAhead(endTime(Functions.ADVANCED_FIRST_CHARGE)),
  // An empty entry counts as gift 0 and so belongs here, not to the large ones.
  [Functions.LIMITED_OFFERS]: endTime =>
    playerData.xianshi.some(([gift = 0]) => gift < FIRST_LARGE_GIFT) &&
    isAhead(endTime(Functions.LIMITED_OFFERS)),
  // Both bounds belong to the range: 36012 shows this entrance, 36013 neither this nor the one
  // above.
  [Functions.LARGE_OFFERS]: endTime =>
    playerData.xianshi.some(([gift = 0]) => gift >= FIRST_LARGE_GIFT && gift <= LAST_LARGE_GIFT) &&
    isAhead(endTime(Functions.LARGE_OFFERS)),
  [Functions.PEAK_GIFTS]: () => Object.keys(roleData().dianfeng ?? {}).length > 0,
  [Functions.SIDE_BAR]: () => {
    const { tiktokData } = playerData;
    // Wrapped in a function so that the method keeps its object; without data, undefined is passed
    // on.
    return isRewardOfHostLeft(tiktokData && (() => tiktokData.sideFinish()));
  },
  [Functions.DESKTOP]: () => {
    const { tiktokData } = playerData;
    return isRewardOfHostLeft(tiktokData && (() => tiktokData.deskTopFinish()));
  },
  [Functions.SEQUENCE_GIFTS]: () => playerData.sequenceGiftData?.isShowEntrance() ?? false,
  [Functions.GROWTH_PATH]: isGrowthPathOpen,
  [Functions.GROWTH_FUND]: isGrowthPathOpen,
  [Functions.GROWTH_GIFTS]: isGrowthPathOpen,
  [Functions.PREVIEW]: () => {
    const previews = sysData.sysActivity?.activityFunctionPreviewConfigs.values() ?? [];
    // One unclaimed preview is enough; without the table there is none.
    return [...previews].some(({ Id }) => !isPreviewClaimed(Id));
  },
  [Functions.FISHING_PREVIEW]: () => {
    const days = sysData.sysFishing?.fishParameter.previewCloseTime ?? 0;
    const opened = getTimeZero(playerData.role?.openDtMill ?? 0);
    // With 8 days the entrance goes 7 days after `opened`. Without the table the end falls a day
    // before it, which hides the entrance.
    return getSecond() < opened + DAY * (days - 1);
  },
  // Seven days counted from 0. A day without an entry is not 2 either, so it keeps the entrance.
  [Functions.SIGN_IN]: () => [0, 1, 2, 3, 4, 5, 6].some(day => playerData.sevenSign[day] !== 2),
  [Functions.CROSS_TEAM_CHALLENGE]: () =>
    playerData.actTCCrossServerData?.checkActTCCrossServerIsOpen() ?? false,
  // Its page leads there, and to nothing else.
  [Functions.SIGN_IN_REWARDS]: () => sysData.sysFuncOpen.IsOpenFunction(Functions.CONTINUOUS_PAY),
  [Functions.DIRECT_GIFTS]: () => {
    // Only the last entry is looked at, and the shop must know its gift.
    const gift = playerData.zhigou.at(-1)?.[0];
    return gift !== undefined && (sysData.sysShop?.idToGiftRef.has(gift) ?? false);
  },
  [Functions.FLASH_SALE]: () => isLeftInShop(10_008),
  [Functions.SPECIAL_OFFER]: () => isLeftInShop(450_001),
  [Functions.LEVEL_WELFARE]: () =>
    (playerData.levelWelfareData?.getLevelWefareRewardInfo().lessReward ?? 0) > 0,
};

/** For a function that is open itself. */
export function isEntranceShown(functionId: number, endTime: EndTime): boolean {
  return rules[functionId]?.(endTime) ?? true;
}
