import type { ItemChange } from '#messages/records/item-change';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { viewManage } from '#ui/views/view-manage';
import { watchVideo } from '#ui/widgets/video';
import type { CopyRow } from './rows';

const { Day0_copySingleAd, Day0_copyTypeBox, Day0_copyTypeDiamond, Day0_copyTypeTeam, Day0_copyTypeZhenfa } =
  CycleOperType;

/** By copy: where its videos are shown, and what counts those of today. */
const places: Record<number, { video: number; counter: number }> = {
  [CopyType.CopyTypeBox]: { video: 1001, counter: Day0_copyTypeBox },
  [CopyType.CopyTypeDiamond]: { video: 1002, counter: Day0_copyTypeDiamond },
  [CopyType.CopyTypeTeam]: { video: 1003, counter: Day0_copyTypeTeam },
  [CopyType.CopyTypeZhenfa]: { video: 1004, counter: Day0_copyTypeZhenfa },
  [CopyType.CopyTypeSingle]: { video: 0, counter: Day0_copySingleAd },
};

/** Videos that may be watched in a day, and those that are left of them. */
export interface Videos {
  all: number;
  left: number;
}

export function videosOf({ id, advertisementCound: all = 0 }: CopyRow): Videos {
  const { counter } = places[id] ?? {};
  return { all, left: counter ? Math.max(0, all - playerData.cycle.getCysNum(counter)) : all };
}

/** A ticket for a video. Whoever shows tickets or videos hears of the change. */
export function watchForTicket(copy: CopyRow): void {
  if (videosOf(copy).left === 0) {
    viewManage.showTips('今日广告次数已用完');
    return;
  }
  watchVideo(places[copy.id]?.video ?? 0, () => {
    viewManage.showTips('广告观看完成');
    return ticketForVideo(copy.id);
  });
}

/** The player has watched one. Nothing when the server refuses. */
export async function ticketForVideo(copyId: number): Promise<readonly ItemChange[] | undefined> {
  const { counter } = places[copyId] ?? {};
  const { code, data, msg } = await gameApi.copyApi.watchCopyAds(copyId);
  if (code !== MsgCode.OK) {
    CCError('看广告奖励失败:', msg);
    return undefined;
  }
  if (counter) playerData.cycle.countUp(counter);
  return data.rewards ?? [];
}
