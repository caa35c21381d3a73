/*
 * Fills the views of rankings with made-up players and rewards. The detailed view has its look-ups
 * replaced before it is shown, the small parts get their data directly, and two views need
 * nothing. The same 24 entries serve both the long list and the short one.
 */
import { pairs } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { Node } from '#engine/node';
import type { RankEntry } from '#messages/records/player-show';
import type { CommonDRankView } from '#ui/common/ranks/common-d-rank-view';
import { CommonMiniRank } from '#ui/common/ranks/common-mini-rank';
import { RankRewardItem } from '#ui/common/ranks/rank-reward-item';

const names = ['冒险者小星星', '云', '半糖主义', '追风少年七', 'Moonlight', '青柠', '一只小狐狸'];

/**
 * Values fall by 1,234,567 a place, from 98,765,432 to 70,370,391, so the entries are already in
 * order.
 */
const entries = Array.from(
  { length: 24 },
  (_, i): RankEntry => ({
    id: 500 + i,
    name: names[i % names.length],
    head: String(1 + (i % 5)),
    role_type: 2 + 9 * (i % 3),
    value: 98_765_432 - i * 1_234_567,
    serverId: 1,
    serverName: '星野一区',
    guildName: names[(i + 3) % names.length],
  }),
);

const bands = [
  { section: [4, 10], reward: pairs },
  { section: [11, 50], reward: pairs.slice(0, 3) },
  { section: [51, 1000], reward: pairs.slice(0, 2) },
] as const;

export default {
  'view/commonDetailRankView': (view: CommonDRankView) => {
    // `last` is included while `slice` stops before its end, hence the one more: 0 to 9 gives ten
    // entries. A place of 128 puts the player outside the list.
    view.getTopList = async (_, first, last) => ({ list: entries.slice(first, last + 1), selfRank: 128 });
    view.getSelfScore = () => 12_345;
    view.getGuildScore = () => 1_234_567;
    view.getRankRewardRef = () => pairs;
    view.getRewardRef = () => bands;
    return view.show().then(() => view.init());
  },
  // Fill themselves.
  'view/commonRank': () => {},
  'view/rank/rank_view': () => {},
  'view/home/common/rank_reward_item': (node: Node) =>
    node.getComponent(RankRewardItem)!.setData(3, bands[1]),
  'view/home/common/com_mini_rank/com_mini_rank': (node: Node) => {
    const players = entries
      .slice(0, 8)
      .map((showInfo, rank) => ({ showInfo, rank, totalDamage: showInfo.value ?? 0 }));
    // The same block serves as new and as previous data.
    const block = { players };
    node.getComponent(CommonMiniRank)!.init({ data: block, prevData: block }, true);
  },
} satisfies Samples;
