/*
 * Checks which area a start picks from the player's stored choice and the recommendation, and how
 * roles are matched with areas. Both tests share one small list, in which area 2 is full and the
 * role on 8 has no area.
 */
import { expect, test } from 'vitest';
import { storage } from '#engine/storage';
import type { Area, AreaList } from '#state/player-data';
import { CHOSEN_SERVER, findRoleAreas, hasNoRoom, isClosed, readAreaList } from './areas';
import { Main } from './main';

const area = (serverId: number, status = 0): Area => ({
  serverId,
  status,
  name: `${serverId}服`,
  connPort: 0,
});
const list = (recommend = 3): AreaList => ({
  areas: [area(3), area(2, 3), area(1)],
  roles: [
    { serverId: 1, lv: 5, time: 100 },
    { serverId: 3, lv: 9, time: 300 },
    { serverId: 8, lv: 2, time: 900 },
  ],
  recommend,
  connPort: 4000,
});

// Columns are the stored choice, the recommended id, then the expected id and port. Port 4000
// comes with the list and belongs to the recommended area alone; others get 3010. A choice that
// the list lacks, such as 77, falls back to the recommended area, and the last row finds neither.
test.each<[chosen: string, recommend: number, serverId?: number, connPort?: number]>([
  ['', 3, 3, 4000],
  ['0', 3, 3, 4000],
  ['nonsense', 3, 3, 4000],
  ['1', 3, 1, 3010],
  ['3', 3, 3, 4000],
  ['77', 3, 3, 4000],
  ['1', 77, 1, 3010],
  ['', 77],
])(
  'after the choice "%s", with %i recommended, the game starts in %s',
  (chosen, recommend, serverId, connPort) => {
    storage.set(CHOSEN_SERVER, chosen);
    const found = new Main().findRecommend(list(recommend));
    expect([found?.serverId, found?.connPort]).toEqual([serverId, connPort]);
    // The choice is used up by one start, whether it could be followed or not.
    expect(storage.get(CHOSEN_SERVER)).toBeNull();
  },
);

test('roles come with their areas, the last login first', () => {
  // By time the order is 8, 3, 1, and 8 drops out because its area is not in the list.
  const roles = findRoleAreas(list());
  expect(roles.map(({ serverId, lv, connPort }) => [serverId, lv, connPort])).toEqual([
    [3, 9, 4000],
    [1, 5, 3010],
  ]);
  // All three are asked as full areas; only 2 has no role of the player.
  expect([1, 2, 3].map(id => hasNoRoom(area(id, 3), roles))).toEqual([false, true, false]);
  expect(findRoleAreas(readAreaList({ areas: [area(1)] }))).toEqual([]);
  expect([0, 1, 2, 3].map(status => isClosed(area(1, status)))).toEqual([false, true, true, false]);
});
