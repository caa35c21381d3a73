/*
 * Opens the rankings the way a player does and checks the three sources they have: the own server,
 * all servers, and friends on the host. Each test starts a play of its own. The last one puts
 * another host in place of the real one and must give it back at the end.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { RankView } from '#features/ranks/rank-view';
import { host, useHost } from '#host/current';
import { Friend } from '#server/testing/friend';
import { type Play, startPlay } from '#tests/play/bench';
import { CommonRankItem } from '#ui/common/ranks/common-rank-item';
import { viewManage } from '#ui/views/view-manage';

/**
 * Looked up at each call, since the view exists only once its window has been opened.
 */
const podium = () => (viewManage.getViewByName('RankView') as RankView).gameNode.top_players;
const first = () => podium()[0]!.txt_name.text;
const listed = (play: Play) =>
  play
    .find('rank_view')!
    .getComponentsInChildren(CommonRankItem)
    .map(({ txt_rank }) => txt_rank.text);

test('the best of the own server and of all servers stand on the podium, also by career', async () => {
  const play = await startPlay();
  // On another server, so he may appear in the ranking of all servers but not in that of the
  // player's own.
  const far = new Friend(play, 'far', play.player.serverId - 1);
  // One stage ahead of the player: whoever leads shows which ranking is on the screen.
  Object.assign(far.player.info, { name: '远方', stageId: 99_999 });
  Object.assign(play.player.info, { name: '我', stageId: 99_998 });
  await play.tap('head_icon', 0.3);
  await play.tap('排行榜', 0.5);
  // The first three stand on the podium, so the list starts with the fourth.
  expect(listed(play)[0]).toBe('4');
  await play.tap('rank_view/关卡', 0.5);
  expect(first()).toBe('我');
  await play.tap('rank_view/试炼', 0.5);
  expect(podium()[0]!.hurt.text).toMatch(/^关卡：\d+-\d+$/);
  await play.tap('rank_view/跨服', 0.5);
  // Not kept across servers, so its toggle is hidden there.
  expect(play.find('rank_view/试炼')).toBeUndefined();
  await play.tap('rank_view/关卡', 0.5);
  expect([first(), podium()[0]!.serverName.node.active]).toEqual(['远方', true]);
  await play.tap('rank_view/职业', 0.3);
  await play.tap('rank_view/法师', 0.5);
  expect(podium().every(({ uid }) => uid !== play.player.id)).toBe(true);
  expect(podium()[0]!.hurt.text).toContain('战力：');
  // The tab of friends is there only when the host is WeChat.
  expect(play.find('rank_view/好友')).toBeUndefined();
});

test('a ranking that is refused when its window opens is not just empty', async () => {
  const play = await startPlay();
  const tips = vi.spyOn(viewManage, 'showTips');
  play.server.faults.plan('area.areaHandler.getToplist', { refuse: 500 });
  await play.tap('head_icon', 0.3);
  await play.tap('排行榜', 1);
  // One message and no more, for a single refused request.
  expect(tips.mock.calls).toEqual([['操作失败，请稍后再试']]);
});

test('the host draws the ranking of friends, once the player lets it know his name', async () => {
  const play = await startPlay();
  const browser = host;
  // Registered before the host is replaced, so later tests get the real one back even when this
  // one fails.
  onTestFinished(() => useHost(browser));
  const post = vi.fn();
  const settings = vi.fn(async () => ({ ok: true, value: { authSetting: { 'scope.userInfo': true } } }));
  const account = { settings, userInfo: async () => ({ ok: true, value: {} }) };
  // Must happen before the window opens, as `RankView` decides in `start` whether to show the tab
  // of friends.
  useHost({ ...browser, kind: 'wechat', account, friends: { post } } as unknown as typeof host);
  await play.tap('head_icon', 0.3);
  await play.tap('排行榜', 0.5);
  await play.tap('rank_view/好友', 0.3);
  await play.tap('rank_view/关卡', 0.1);
  await play.tap('rank_view/战力', 0.1);
  expect(post.mock.calls).toEqual([
    [{ command: 'viewport' }],
    [{ command: 'state_wxrank' }],
    [{ command: 'fight_wxrank' }],
  ]);
  const view = viewManage.getViewByName('RankView') as RankView;
  // Enabling the view again leads from the page of friends back to page 0, where the game draws
  // the ranking itself.
  view.node.active = false;
  view.node.active = true;
  expect([view.curPage, view.gameNode.node.active]).toEqual([0, true]);
});
