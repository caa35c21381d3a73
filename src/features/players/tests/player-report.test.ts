/*
 * Plays the report view by taps and watches the events that leave through cvSdk. The helper ticks
 * the given reasons, confirms, and returns the ticked rows, the number of reports sent so far and
 * whether the view is still open.
 */
import { expect, test, vi } from 'vitest';
import type { ReportPlayerView } from '#features/players/report/report-player-view';
import { Friend } from '#server/testing/friend';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { cvSdk } from '#startup/platform/cv-sdk';
import { startPlay } from '#tests/play/bench';
import { viewManage } from '#ui/views/view-manage';

test('a player is reported once a day, with a reason', async () => {
  const play = await startPlay();
  const { player: bob } = new Friend(play, 'bob');
  const reports = vi.spyOn(cvSdk, 'reportEvent');
  gameApi.setApi.getPlayerDetailInfo(bob.id, 0);
  await play.run(0.5);
  const report = async (...reasons: string[]) => {
    // After a try without a reason the view is still open and is used again.
    if (!play.find('reportPlayerView')) await play.tap('playerDetailInfo/举报', 0.5);
    for (const reason of reasons) await play.tap(`reportPlayerView/${reason}`);
    const { item_nodes } = viewManage.getViewByName('ReportPlayerView') as ReportPlayerView;
    // Read before the confirming tap, which may close the view.
    const ticked = item_nodes.flatMap(({ img_hook, idx }) => (img_hook.active ? [idx] : []));
    await play.tap('reportPlayerView/onOk', 0.2);
    const sent = reports.mock.calls.filter(([name]) => name === 'report_player').length;
    return [ticked, sent, !!play.find('reportPlayerView')];
  };
  expect(await report()).toEqual([[], 0, true]);
  expect(play.find('请选择举报类型')).toBeDefined();
  // The last one stays chosen though its tick is gone.
  expect(await report('侵权', '辱骂', '辱骂')).toEqual([[], 1, false]);
  expect(reports).toHaveBeenCalledWith(
    'report_player',
    expect.objectContaining({ target_id: bob.id, reason: 4 }),
  );

  // Stops 10 seconds short of a day, so the next try still leaves the count at 1. The 10,000
  // milliseconds added later pass the limit, and the count rises to 2.
  play.clock.advance((DAY - 10) * 1000);
  await play.run(1);
  expect(await report('外挂')).toEqual([[1], 1, false]);
  play.clock.advance(10_000);
  expect(await report('外挂')).toEqual([[1], 2, false]);
});
