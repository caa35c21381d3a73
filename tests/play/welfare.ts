import type { Play } from './bench';

/** Behind the entrances at the right of the home screen. */
export async function openWelfare(play: Play, page: string): Promise<void> {
  await play.until(() => !!play.find('福利'), 'the entrance is there');
  await play.tap('福利', 0.5);
  await play.tap('每日福利', 0.5);
  await play.until(() => play.views().includes('homeEnterLevel3View'), 'the pages are there');
  await play.run(0.3);
  await play.tap(`tabs/${page}`, 0.5);
}
