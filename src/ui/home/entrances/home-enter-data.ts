import type { Node } from '#engine/node';
import type { Label } from '#engine/ui/label';
import type { Sprite } from '#engine/ui/sprite';
import { hasActivityDot } from '#state/activities';
import { hasDot } from '#state/dots';
import { playerData } from '#state/player-data';
import { RedPointType } from '#state/public-def/red-points';
import { entranceOf, entrancesWithPicture } from '#state/slots/entrances';
import { sysData } from '#state/sys-data';
import type { EntranceRow } from '#state/tables/sys-func-open';
import { setSprite } from '#state/utils';
import { viewManage } from '../../views/view-manage';
import { ViewObject } from '../../views/view-object';
import { childrenOf, isGroup, isOpenAndLive, isShown, runningActivity } from './entrance-rules';
import type { HomeEnterItem } from './home-enter-item';
import type { HomeEnterLevel3View } from './home-enter-level3-view';

declare module '#state/player-data' {
  interface PlayerData {
    homeEnterData: HomeEnterData;
  }
}

export interface EntranceEnd {
  /** Server seconds; 0 for none, -1 for never. */
  endTime: number;
  /** To be called at that time. */
  timeEndCallback: (() => void) | null;
}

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
    const { endsAt, ended } = entranceOf(functionId);
    return { endTime: endsAt?.() ?? 0, timeEndCallback: ended ?? null };
  }

  /** The button of the first level behind which a function lies. */
  buttonTo(functionId: number): Node | null {
    const { mainOpen1Ref, mainOpen2Ref, mainOpen3Ref } = sysData.sysFuncOpen;
    const rows = [...mainOpen3Ref, ...mainOpen2Ref, ...mainOpen1Ref];
    let row = rows.find(row => row.function === functionId);
    while (row?.main) row = rows.find(({ id }) => id === row!.main);
    return this.homeEnterMap.get(row?.id ?? 0)?.node ?? null;
  }

  // Looks

  /** Functions whose pictures follow the player's state. */
  get needChangeIconFunction(): readonly number[] {
    return entrancesWithPicture();
  }

  getFunctionIcon(sprite: Sprite, row: EntranceRow): void {
    const picture = entranceOf(row.function ?? 0).picture?.();
    if (picture) void setSprite(sprite, picture);
  }

  getFunctionName(label: Label, row: EntranceRow): void {
    label.text = entranceOf(row.function ?? 0).title?.() ?? label.text;
  }

  /** The page of that name in the open panel of the third level. */
  hasHomeEnterView(name: string): ViewObject | null {
    const panel = viewManage.getViewByName<HomeEnterLevel3View>('HomeEnterLevel3View');
    const pages = panel?.content.children.flatMap(page => page.getComponent(ViewObject) ?? []) ?? [];
    return pages.find(page => page.getViewName() === name) ?? null;
  }
}
