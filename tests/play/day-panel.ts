import type { Play } from './bench';

/** Opens a tab of the panel of the day that lies beyond the right edge. */
export async function openLaterTab(play: Play, name: string): Promise<void> {
  await play.tap('activity_list_2000001');
  await play.run(0.3);
  await play.drag('activityEveryday/每日累充', -400, 0);
  await play.run(1);
  await play.tap(`activityEveryday/${name}`);
  await play.run(0.5);
}
