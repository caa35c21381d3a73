import type { Label } from '#engine/ui/label';
import type { Sprite } from '#engine/ui/sprite';
import { CCError } from '#startup/cc-log';
import { hasActivityDot } from '#state/activities';
import { hasDot } from '#state/dots';
import { DRD } from '#state/drd';
import { endOfPeakGifts, functionPreviews } from '#state/player/offers';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import type { EntranceRow } from '#state/tables/sys-func-open';
import { setSprite } from '#state/utils';
import { viewManage } from '../../views/view-manage';
import { ViewObject } from '../../views/view-object';
import { roleData } from '../role-data';
import { childrenOf, isGroup, isOpenAndLive, isShown, runningActivity } from './entrance-rules';
import type { HomeEnterItem } from './home-enter-item';
import type { HomeEnterLevel3View } from './home-enter-level3-view';

declare module '#state/player-data' {
  interface PlayerData {
    homeEnterData: HomeEnterData;
  }
}

/** Limited offers of a large amount. */
const LARGE_GIFTS = { from: 36_001, to: 36_012 };

/** The advanced first charge with a look of its own. */
const SPECIAL_GIFT = 10_004;

export interface EntranceEnd {
  /** Server seconds; 0 for none, -1 for never. */
  endTime: number;
  /** To be called at that time. */
  timeEndCallback: (() => void) | null;
}

const endless: EntranceEnd = { endTime: 0, timeEndCallback: null };

/** What the entrances of the home screen show besides their rows. */
export class HomeEnterData {
  /** Red points by which the dots of entrances can change. */
  readonly redPointCheckTypeList: readonly RedPointType[] = [
    RedPointType.activity,
    RedPointType.homeEnter,
    RedPointType.summonNew,
    RedPointType.codex,
    RedPointType.dailyDeal,
    RedPointType.shop,
    RedPointType.tiktok,
    RedPointType.rechargeGift,
    RedPointType.shouchong,
    RedPointType.totalRecharge,
    RedPointType.onlineReward,
    RedPointType.buyoutGift,
    RedPointType.levelWelfare,
  ];
  /** Their pictures follow the player's state. */
  readonly needChangeIconFunction: readonly FunctionOpenId[] = [
    Functions.PREVIEW,
    Functions.FIRST_CHARGE,
    Functions.ADVANCED_FIRST_CHARGE,
    Functions.DIRECT_GIFTS,
  ];
  /** The buttons of the first level by the ids of their rows. */
  readonly homeEnterMap = new Map<number, HomeEnterItem>();

  // Dots

  checkRedByFunctionId(functionId: number): boolean {
    return hasDot(functionId);
  }

  checkRedByActivityId(activityId: number): boolean {
    const activity = playerData.activityData?.activityMap.get(activityId);
    return activity !== undefined && hasActivityDot(activity);
  }

  /** Of entrances of the second and third level. */
  checkSubEnterRed(rows: readonly EntranceRow[]): boolean {
    return rows.some(row => {
      if (!isShown(row)) return false;
      if (isGroup(row)) return this.checkSubEnterRed(childrenOf(row, 2));
      if (!row.activity?.length) return this.checkRedByFunctionId(row.function ?? 0);
      return this.checkRedByActivityId(runningActivity(row));
    });
  }

  // Ends

  getHomeEnterEndTime(row: EntranceRow): EntranceEnd | undefined {
    if (!isOpenAndLive(row)) return undefined;
    if (!row.activity?.length) return this.getHomeEnterFunctionEndTime(row.function ?? 0);
    const endTime = playerData.activityData?.activityTimeMap.get(runningActivity(row)) ?? 0;
    return { endTime, timeEndCallback: null };
  }

  getHomeEnterFunctionEndTime(functionId: number): EntranceEnd {
    const role = roleData();
    switch (functionId) {
      case Functions.FIRST_CHARGE: {
        const isBought = role.shouchong?.[2] === 1;
        const endTime = isBought ? -1 : endOfOffer(role.shouchong);
        return { endTime, timeEndCallback: () => role.shouchong?.[2] !== 1 && delete role.shouchong };
      }
      case Functions.ADVANCED_FIRST_CHARGE:
        return { endTime: endOfOffer(role.shouchongex), timeEndCallback: () => delete role.shouchongex };
      case Functions.PEAK_GIFTS:
        return {
          endTime: endOfPeakGifts(),
          timeEndCallback: () => {
            role.dianfeng = {};
          },
        };
      case Functions.LIMITED_OFFERS:
        return { endTime: endOfLimitedOffers(0, LARGE_GIFTS.from - 1), timeEndCallback: null };
      case Functions.LARGE_OFFERS:
        return { endTime: endOfLimitedOffers(LARGE_GIFTS.from, LARGE_GIFTS.to), timeEndCallback: null };
      case Functions.RANK_SPRINT:
        return { endTime: endOfRankPromotion(), timeEndCallback: null };
      default:
        return endless;
    }
  }

  // Looks

  getFunctionIcon(sprite: Sprite, { function: functionId }: EntranceRow): void {
    const show = (folder: string, picture: string) => void setSprite(sprite, folder + picture);
    const { activityFunctionPreviewIcon, activityIcon } = DRD.icon;
    if (functionId === Functions.PREVIEW) {
      const preview = nextPreview();
      if (preview) show(activityFunctionPreviewIcon, preview.icon);
    } else if (functionId === Functions.FIRST_CHARGE) {
      const career = sysData.sysHero?.getRoleCareerById(roleData().roleType ?? 0) ?? 1;
      show(activityIcon, `img_shouchong${career}`);
    } else if (functionId === Functions.ADVANCED_FIRST_CHARGE) {
      const isSpecial = roleData().shouchongex?.[0] === SPECIAL_GIFT;
      show(activityIcon, isSpecial ? 'img_shouchong03' : 'img_shouchong02');
    } else if (functionId === Functions.DIRECT_GIFTS && !playerData.isReview) {
      const gift = sysData.sysShop?.idToGiftRef.get(playerData.zhigou.at(-1)?.[0] ?? 0);
      if (gift) show('activity_first/', String(gift.show[0]?.[10]));
    }
  }

  getFunctionName(label: Label, { function: functionId }: EntranceRow): void {
    const preview = functionId === Functions.PREVIEW ? nextPreview() : undefined;
    if (preview) label.text = preview.name;
  }

  /** The page of that name in the open panel of the third level. */
  hasHomeEnterView(name: string): ViewObject | null {
    const panel = viewManage.getViewByName<HomeEnterLevel3View>('HomeEnterLevel3View');
    const pages = panel?.content.children.flatMap(page => page.getComponent(ViewObject) ?? []) ?? [];
    return pages.find(page => page.getViewName() === name) ?? null;
  }
}

function effectTimeOf(giftId = 0): number | undefined {
  return sysData.sysShop?.idToGiftRef.get(giftId)?.effectTime;
}

/** Of a first charge: the gift and when its offer began. */
function endOfOffer([giftId, start = 0]: readonly number[] = []): number {
  return start + (effectTimeOf(giftId) ?? 0);
}

/** The earliest end among the gifts from one id to another; 0 without any. */
function endOfLimitedOffers(from: number, to: number): number {
  const ends = playerData.xianshi.flatMap((offer: readonly number[] | null) => {
    if (!offer) {
      CCError('homeView updateXianshiTime:playerData.xianshi:', playerData.xianshi);
      return [];
    }
    const [giftId = 0, start = 0] = offer;
    const time = giftId >= from && giftId <= to ? effectTimeOf(giftId) : undefined;
    return time === undefined ? [] : start + time;
  });
  return ends.length > 0 ? Math.min(...ends) : 0;
}

/** The earliest of the running promotions. */
function endOfRankPromotion(): number {
  const { sysActRankPromote, sysActivity } = sysData;
  const times = playerData.activityData?.activityTimeMap;
  let end = 0;
  for (const group of sysActRankPromote?.groupRef ?? []) {
    const activity = group && sysActivity?.getActCommonVoByClientId(group.id, ACTIVITY_MODE_TYPE.RANK);
    if (!activity) continue;
    const next = times?.get(activity.id) ?? 0;
    end = end === 0 ? next : Math.min(end, next);
  }
  return end;
}

const nextPreview = () => functionPreviews()[0]?.row;
