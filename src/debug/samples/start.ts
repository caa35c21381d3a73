/*
 * Supplies a long list of game servers to the server selection and the matching view. The areas
 * are made once, when the module loads, and both samples use them; the role list is made anew at
 * each opening.
 */
import { AreaStatus } from '#startup/web-server/enums';
import { type Area, playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import type { MatchServer } from '#ui/start/match-server';
import type { Samples } from '../samples';

const names = ['勇者广场', '灯塔海角', '永恒星辉与月光之城', '蔷薇庄园'];

/**
 * Numbers run downwards: index 0 is server 124 and index 123 is server 1. Names repeat after four,
 * and every fifth area from index 2 on is full, starting with server 122.
 */
const areas = Array.from(
  { length: 124 },
  (_, i): Area => ({
    serverId: 124 - i,
    name: `${124 - i}服 ${names[i % names.length]}`,
    status: i % 5 === 2 ? AreaStatus.Full : AreaStatus.OK,
    connPort: 3010,
  }),
);

export default {
  'view/selectServerView': () => {
    // In milliseconds, because the role times below are too, hence getSecond() * 1000.
    const hour = 3600 * 1000;
    // The indexes match those of areas. Index 2 gives server 122, a full one, with level 1200 and
    // a time 60 hours ago; index 60 gives server 64, level 69 and 75 days.
    const roles = [0, 2, 3, 60].map(i => ({
      serverId: 124 - i,
      lv: i === 2 ? 1200 : 9 + i,
      time: getSecond() * 1000 - i * 30 * hour,
    }));
    playerData.currentAreaList = { areas, roles, recommend: 124, connPort: 3010 };
  },
  'view/matchServer': (view: MatchServer) => {
    view.serverList = areas.slice(0, 16).map(({ name }) => ({ name, state: 1 }));
  },
} satisfies Samples;
