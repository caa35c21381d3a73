/*
 * Fills the pages of four activities that belong inside a container. Each sample hands its page's
 * node, an activity id and a made-up record to one shared helper, which stores the record and has
 * an ActivityPage place the page on layer1. Player data outside the record, such as task states,
 * has to be set before that call.
 */
import type { Node } from '#engine/node';
import type { ActivityDailyTask } from '#features/daily-tasks/activity-daily-task';
import type { ActivityDailyAccumulation } from '#features/recharge-days/activity-daily-accumulation';
import type { ActivityAccumulationRecharge } from '#features/recharge-steps/activity-accumulation-recharge';
import type { ActivityGreatValueGiftPack } from '#features/value-packs/activity-great-value-gift-pack';
import { playerData } from '#state/player-data';
import { ActivityPage } from '#ui/activities/activity-page';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import type { Samples } from '../samples';

/** Fills the page of an activity as the view around it would. */
export function showInContainer(page: Node, actId: number, record: object): void {
  // Stored before the page is placed, so that the record is there for whatever reads it by actId;
  // an earlier record of the same id is replaced.
  playerData.actAlchemyData[actId] = record;
  const view = page.getComponent(ViewObject)!;
  new ActivityPage(actId, 0, view).place(viewManage.layer1, view);
}

export default {
  'view/activity/activity_everyday/activity_daily_task': (page: ActivityDailyTask) => {
    // -1 is also what afterMainLine gives to tasks that are done; the record below names the same
    // task, 23101.
    playerData.role.setTaskStatus({ 23101: -1, 23102: 30, 23103: 45 });
    showInContainer(page.node, 2_300_001, { day: 1, tasks: ['[1,23101]'] });
  },
  'view/activity/activity_everyday/activity_great_value_gift_pack': (page: ActivityGreatValueGiftPack) =>
    showInContainer(page.node, 2_400_001, { day: 1, buyGifts: { 24001: 1, 24005: 1, 24004: 1 } }),
  'view/activity/activity_everyday/activity_daily_accumulation': (page: ActivityDailyAccumulation) =>
    showInContainer(page.node, 2_500_001, { recharge: { 1: 6, 2: 30 }, rewards: ['[6,1]'] }),
  'view/activity/activity_everyday/activity_accumulation_recharge': (page: ActivityAccumulationRecharge) =>
    showInContainer(page.node, 2_800_001, { recharge: 98, rewards: [6] }),
} satisfies Samples;
