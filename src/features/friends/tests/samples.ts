/*
 * Supplies made-up friends so that the friend view can be drawn without asking a server for the
 * list.
 */
import type { Samples } from '#debug/samples';
import type { FriendView } from '#features/friends/friend-view';
import type { FriendEntry } from '#messages/records/friend';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';

/**
 * For i = 2 this gives id 502, level 12 + 74 = 86 and an absence of two days; only i = 5 is away
 * as well.
 */
const players = [
  '冒险者小星星',
  '云',
  '追风少年七号机',
  'Moonlight',
  '青柠',
  '一只小狐狸',
  '北斗',
  '晚星',
].map(
  (name, i): FriendEntry => ({
    showInfo: {
      id: 500 + i,
      name,
      level: 12 + 37 * i,
      head: String(1 + (i % 5)),
      role_type: 2 + 9 * (i % 3),
      serverId: 1,
      fightScore: String(98_765_432 >> (2 * i)),
    },
    offlineDt: i % 3 === 2 ? getSecond() - i * DAY : 0,
  }),
);

export default {
  'view/friendView': (view: FriendView) => {
    const { list } = view;
    list.init = async () => {
      // Two friends show waiting coins, two show sent ones and four show no mark.
      playerData.friendData.data = { list: players, getCoins: [500, 501], sendCoins: [502, 503] };
      list.initView();
    };
    view.init();
  },
} satisfies Samples;
