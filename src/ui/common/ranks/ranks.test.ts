/*
 * Checks the ranking views by the texts they write and the requests they send. Each test opens a
 * view or builds a node on a fresh UI stage, feeds it made-up entries, lets frames or seconds pass
 * where drawing waits for them, and compares the result. The tests of the detailed ranking share
 * openRanking, which supplies the callbacks that the view expects from its opener, and slotsOf,
 * which turns the list into readable strings.
 */
import { beforeEach, expect, test, vi } from 'vitest';
import type { RankEntry } from '#messages/records/player-show';
import { DRD } from '#state/drd';
import { ToplistType } from '#state/public-def/ranks';
import { put, putTables } from '#state/testing/stage';
import { builtNode, frames, seconds } from '#tests/ui-scene';
import { PLAYER, startUiStage, type UiStage } from '#tests/ui-stage';
import { CommonDRankItem } from './common-d-rank-item';
import type { CommonDRankView, TopList } from './common-d-rank-view';
import { CommonMiniRank, type DamageEntry } from './common-mini-rank';
import type { CommonRank } from './common-rank';
import { CommonRankItem } from './common-rank-item';
import { PlayerRankItem } from './player-rank-item';
import type { RewardBand } from './rank-reward-item';

let stage: UiStage;
beforeEach(async () => {
  stage = await startUiStage();
});

/**
 * Values fall by one for each place, so a number tells whose it is: place 1 has 999, place 5 has
 * 995.
 */
const player = (place: number): RankEntry => ({
  id: 200 + place,
  name: `第${place}`,
  head: '2',
  value: 1000 - place,
  serverName: '一区',
  guildName: `公会${place}`,
});

/** A ranking of so many; asking is answered at once. */
function openRanking(length: number, prepare: (view: CommonDRankView) => void = () => {}) {
  // Both positions are included. With 24 players, 20 to 29 gives the last four, 21 to 24; a start
  // beyond the end gives an empty list.
  const getTopList = vi.fn(
    async (_kind: number, first: number, last: number): Promise<TopList | null> => ({
      list: Array.from({ length: length - first }, (_, i) => player(first + i + 1)).slice(
        0,
        last - first + 1,
      ),
      selfRank: 0,
    }),
  );
  // Four bands of a single place each; the fifth, added below, covers places 5 to 10 and so tests
  // the written range.
  const bands = [1, 2, 3, 4].map((rank): RewardBand => ({ section: [rank, rank], reward: [[1002, rank]] }));
  const open = stage.open<CommonDRankView>(DRD.viewObject.commonDetailRankView, view => {
    view.getTopList = getTopList;
    view.getSelfScore = () => 77;
    view.getGuildScore = () => 88;
    view.getRankRewardRef = () => [[1002, 9]];
    view.getRewardRef = () => [...bands, { section: [5, 10], reward: [[1006, 1]] }];
    // Runs last, so that a test can replace or wrap the callbacks set above.
    prepare(view);
  });
  return { open, getTopList };
}

/**
 * A slot without a row in it yields null but still counts in the length. Rows that show a band
 * instead of a player read as "reward".
 */
const slotsOf = ({ rankSV }: CommonDRankView) =>
  rankSV.content.children.map(slot => {
    const row = slot.getComponentInChildren(CommonDRankItem);
    return row && `${row.txt_rank.text} ${row.playerNode.active ? row.txt_name.text : 'reward'}`;
  });

test('a ranking shows three on the podium, the rest below, and more page by page', async () => {
  const { open, getTopList } = openRanking(24);
  const view = await open;
  view.init(true);
  await frames(3);
  expect(view.playerRanks.map(({ txt_name }) => txt_name.text)).toEqual(['第1', '第2', '第3']);
  // The first page holds ten players: three go to the podium, seven to the list, which therefore
  // begins with place 4.
  expect([view.toggle.map(({ node }) => node.active), slotsOf(view).length, slotsOf(view)[0]]).toEqual([
    ...[[false, true, false, true], 7, '4 第4'],
  ]);
  expect([view.selfRank.txt_rank.text, view.selfRank.txt_score.text]).toEqual(['未上榜', '77']);

  // Scrolling twice before the answer arrives must not ask for the same page twice; the calls
  // compared below contain 10 to 19 once.
  view.scrollToBottom();
  view.scrollToBottom();
  await frames(3);
  for (let i = 0; i < 2; i++) {
    view.scrollToBottom();
    await frames(3);
  }
  // Four scrolls lead to just two more pages, as the third page already reached the end with
  // player 24.
  expect(getTopList.mock.calls).toEqual([
    [2, 0, 9],
    [2, 10, 19],
    [2, 20, 29],
  ]);
  // Of 24 players three are on the podium, which leaves 21 rows.
  view.rankSV.scrollToBottom();
  await frames(1);
  expect([slotsOf(view).length, slotsOf(view).at(-1)]).toEqual([21, '24 第24']);
});

test('reward tabs keep the podium and list the bands', async () => {
  const { open, getTopList } = openRanking(2, view => {
    // Only kind 2 has a reward for the own place, so tab 3 shows one and tab 4 does not.
    view.getRankRewardRef = kind => (kind === 2 ? [[1002, 9]] : undefined);
  });
  const view = await open;
  view.init();
  await frames(3);
  // Choosing the same tab twice, and a reward tab at all, must cause no further request: the one
  // from init remains the sole call.
  view.onClickToggle(null, '3');
  view.onClickToggle(null, '3');
  await frames(3);
  expect(getTopList.mock.calls).toEqual([[1, 0, 9]]);
  // Two guilds for three seats leave the last one vacant. Guild names show that this is kind 1.
  expect(view.playerRanks.map(({ txt_name }) => txt_name.text)).toEqual(['公会1', '公会2', '虚位以待']);
  expect(slotsOf(view).slice(0, 2)).toEqual(['1 reward', '2 reward']);
  view.rankSV.scrollToBottom();
  await frames(1);
  expect(slotsOf(view).at(-1)).toBe('5-10 reward');
  const hasReward = () => view.selfRank.itemNode.active;
  expect(hasReward()).toBe(true);
  view.onClickToggle(null, '4');
  await frames(3);
  expect(hasReward()).toBe(false);
});

test('a slow tab does not mix with the one chosen after it', async () => {
  // Holds the resolver of the pending request, so the test decides when the slow answer arrives.
  let answer = (_: TopList) => {};
  const { open, getTopList } = openRanking(8, view => {
    const quick = view.getTopList!;
    view.getTopList = (kind, first, last) =>
      kind === 2 ? quick(kind, first, last) : new Promise(resolve => (answer = resolve));
  });
  const view = await open;
  view.init();
  view.onClickToggle(null, '2');
  await frames(3);
  // The answer for the first tab comes after the second tab has been drawn. It must change
  // nothing: eight players minus three seats leave five rows, and the first seat keeps a player's
  // name, not 公会1.
  answer({ list: [player(1), player(2), player(3), player(4)] });
  await frames(3);
  expect([slotsOf(view).length, view.playerRanks[0]!.txt_name.text]).toEqual([5, '第1']);
  view.scrollToBottom();
  // The paging must belong to the chosen tab too, so the next request is for kind 2 from position
  // 10.
  expect(getTopList).toHaveBeenLastCalledWith(2, 10, 19);
});

test('what the opener forgot is named in the log', async () => {
  // Keeps the expected errors out of the test output and collects them for the comparison.
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  // Opened directly instead of through openRanking, so none of the callbacks is set.
  const view = await stage.open<CommonDRankView>(DRD.viewObject.commonDetailRankView);
  view.init();
  await frames(2);
  // Cuts off the prefix up to the first "] " and compares the bare messages, in their order.
  expect(errors.mock.calls.map(([line]) => String(line).split('] ')[1])).toEqual([
    ...['请添加排行信息接口', '请添加获取自己积分接口', '请添加获取公会积分接口', '请添加获取奖励配置接口'],
  ]);
  expect(view.selfRank.node.active).toBe(false);
  errors.mockRestore();
});

test('without a ranking all places are vacant, the own one too', async () => {
  const { open } = openRanking(14, view => {
    // Replaces the generated list, so the length of 14 has no effect here.
    view.getTopList = async () => null;
  });
  const view = await open;
  view.init(true);
  await frames(3);
  const { selfRank } = view;
  // A hidden node yields false instead of its text, so one comparison covers both visibility and
  // wording.
  expect([
    ...view.playerRanks.map(({ node, txt_name }) => node.active && txt_name.text),
    selfRank.node.active && selfRank.txt_rank.text,
  ]).toEqual(['虚位以待', '虚位以待', '虚位以待', '未上榜']);
});

test('a seat writes its value as the list wants it', async () => {
  put({ arenaData: { getGradeRef: (grade: number) => ({ name: `段${grade}`, picture: 'emoji/trophy' }) } });
  // The tables make the conversions easy to follow: stage 10001 becomes 1, and trial value 2 picks
  // the second entry, [1, 2], written as 1-2.
  putTables({
    sysLevel: { getLevelSort: (stage: number) => stage - 10_000 },
    sysCopy: { getCopyRefById: () => ({ copyLevelRefs: [{ index: [1, 1] }, { index: [1, 2] }] }) },
  });
  const seat = (await builtNode('view/home/common/player_rank_item')).getComponent(PlayerRankItem)!;
  const value = (entry: RankEntry, label?: string) => {
    seat.setData(0, { id: 5, ...entry }, label);
    // The star stands for a visible points icon.
    return `${seat.hurt.text}${seat.icon.active ? ' *' : ''}`;
  };
  // Without a label setData falls back to its default, 伤害:.
  expect(value({ value: 123_456 })).toBe('伤害:12.3万');
  expect(value({ value: 10_001 }, '关卡：')).toBe('关卡：1');
  expect(value({ value: 500 }, '积分')).toBe('500 *');
  expect(value({ valueStr: '3' }, '段位')).toBe('段3');
  expect(value({ value: 2 }, '试炼')).toBe('关卡：1-2');
  seat.setMainLineChapter(false);
  // With the conversion off, the same value is written unchanged.
  expect(value({ value: 10_001 }, '关卡：')).toBe('关卡：10001');
  seat.conditionTxt = '达到#{1}';
  const placeholder = (value: number) => {
    // The negative id makes this a placeholder: no name, no click, and a condition only for a
    // value above 0.
    seat.setData(1, { id: -1, value });
    return [seat.condition.text, seat.txt_name.text, seat.clicktype];
  };
  expect([placeholder(5000), placeholder(0)]).toEqual([
    ['达到5000', '', false],
    ['', '', false],
  ]);
});

test('a top list asks for its own kind', async () => {
  // Five players give three seats and two rows; the player's own entry is the fifth.
  stage.reply('area.areaHandler.getToplist', {
    list: [1, 2, 3, 4, 5].map(player),
    selfInfo: player(5),
    selfRank: 5,
  });
  putTables({ sysLevel: { getLevelSort: (stage: number) => stage - 900 } });
  const shown = async (type: ToplistType) => {
    const view = await stage.open<CommonRank>(DRD.viewObject.commonRank, view => {
      // Has to happen while opening, because the view sends its request on start.
      view.type = type;
    });
    await frames(2);
    const rows = view.scrollView.content.children.map(slot => slot.getComponentInChildren(CommonRankItem)!);
    const own = `${view.txt_rank.text} ${view.my_name.text}`;
    return [view.top_players[0]!.hurt.text, ...rows.map(row => row.txt_hurt.text), own];
  };
  expect(await shown(ToplistType.fightScore)).toEqual(['战力：999', '战力：996', '战力：995', '5 第5']);
  // Each value is converted exactly once: 999 - 900 gives 99. If the seat repeated the lookup, it
  // would show -801.
  expect(await shown(ToplistType.stage)).toEqual(['关卡：99', '关卡：96', '关卡：95', '5 第5']);
  // No reply is set up for this route in the test; errors are muted, and just the request is
  // compared.
  vi.spyOn(console, 'error').mockReturnValue();
  await stage.open<CommonRank>(DRD.viewObject.commonRank, view => {
    view.type = ToplistType.activity_type_37_rank;
    view.actId = 12;
  });
  await frames(1);
  expect(stage.requests.at(-1)).toEqual([
    'area.areaHandler.activityRankGet',
    { activityId: 12, startPos: 0, endPos: 99 },
  ]);
});

const damage = (id: number, totalDamage: number, rank = 0): DamageEntry => ({
  showInfo: { id, name: `玩家${id}` },
  totalDamage,
  rank,
});

test('the damage ranking follows the own hits in a fight', async () => {
  const rank = (await builtNode('view/home/common/com_mini_rank/com_mini_rank')).getComponent(
    CommonMiniRank,
  )!;
  const shown = () =>
    rank.miniRankSV.content.children.slice(0, 3).map(row => {
      // The first child of a row carries the name, the second the value. Trimming removes the
      // space that an empty value leaves behind.
      const [name, value] = row.children.map(child => child.components[0] as unknown as { text: string });
      return `${name!.text} ${value!.text}`.trim();
    });
  const players = [damage(1, 500), damage(PLAYER, 0), damage(3, 200)];
  // The own player is listed with damage 0 and is absent from the previous data.
  rank.init({ data: { players }, prevData: { players: [damage(1, 500, 1), damage(3, 200, 2)] } });
  // Nothing is drawn until time has passed, here 1.1 seconds.
  expect(rank.miniRankSV.content.children.length).toBe(0);
  seconds(1.1);
  expect([shown(), rank.wildBossSelfRank.text]).toEqual([
    ['1.玩家1 500', '2   虚位以待', '3.玩家3 200'],
    '暂无排名',
  ]);

  // With the second argument the rows change at once, and place 2 goes to 玩家3, as in the previous
  // data.
  rank.init(rank.miniRankData!, true);
  expect([shown()[1], rank.hasSelfRank()]).toEqual(['2.玩家3 200', false]);
  // 300 lies between 500 and 200, so the player enters at place 2 and 玩家3 moves down.
  rank.updateRankInBossFight(300);
  expect([shown(), rank.wildBossSelfRank.text]).toEqual([
    ['1.玩家1 500', '2.星野 300', '3.玩家3 200'],
    '我的排名：2',
  ]);
  // Hits add up: 300 + 200 ties with 玩家1, and the player goes ahead. The previous data must still
  // hold its two entries.
  rank.updateRankInBossFight(200);
  expect([shown()[0], rank.miniRankData!.prevData.players.length]).toEqual(['1.星野 500', 2]);
  const height = rank.miniRankSV.node.height;
  // The arrow enlarges the list to more than three times its height without changing the order.
  rank.onclickArrowHandler();
  expect([rank.miniRankSV.node.height > 3 * height, shown()[0]]).toEqual([true, '1.星野 500']);
});
