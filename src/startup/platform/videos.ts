import { type Answer, ask, within } from '#host/answer';
import type { VideoAd } from '#host/services';
import { CCError } from '../cc-log';

/** Milliseconds until an advertisement that has not shown counts as failed. */
const LOADING = 15_000;

const settled = (step: () => Promise<unknown>): Promise<Answer> =>
  within(
    LOADING,
    ask(({ success, fail }) => step().then(success, fail)),
  );

/** Hosts may fail already while they make the advertisement. */
export function isShown(find: () => { show(): Promise<unknown> }): Promise<Answer> {
  return settled(() => find().show());
}

/**
 * Shows the video, loading it once more when the host has none ready. False when it cannot be shown while the
 * player waits for it; one that comes later would be watched for nothing.
 */
export async function playVideo(find: () => VideoAd, isAwaited: () => boolean): Promise<boolean> {
  const shown = await isShown(find);
  if (shown.ok || !isAwaited()) return true;
  const again = await settled(async () => {
    await find().load();
    if (isAwaited()) await find().show();
  });
  if (again.ok || !isAwaited()) return true;
  CCError('激励视频 广告显示失败', again.error);
  return false;
}
