/*
 * Checks how the connection test chooses an area: by the latest role, else by the recommendation,
 * else none.
 */
import { expect, test } from 'vitest';
import type { AreaList } from '#state/player-data';
import { NetTest } from './net-test';

const areas = [5, 7, 9].map(serverId => ({ serverId, name: '', host: '', connPort: 0 }));
const role = (serverId: number, time: number) => ({ serverId, time, lv: 1 });

// In the first row server 7 has the later time, 200 against 100, and so wins over the recommended
// 9.
test.each<[what: string, roles: AreaList['roles'], recommend: number, serverId: number | undefined]>([
  ['where the player was last', [role(5, 100), role(7, 200)], 9, 7],
  ['where new players go', [], 9, 9],
  ['nowhere, as the area is unknown', [], 8, undefined],
])('the test connects to %s', (_what, roles, recommend, serverId) => {
  const list = { areas, roles, recommend, connPort: 3010 };
  expect(new NetTest().findRecommend(list)?.serverId).toBe(serverId);
});
