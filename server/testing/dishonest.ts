import { expect, it } from 'vitest';
import type { RouteName } from '#messages/routes';
import { ItemIdStatic } from '#state/public-def/items';
import { unlockAll } from '#tests/play/unlock';
import { Friend } from './friend';
import { startServerInProcess } from './in-process';

/** What no honest client asks for: the server refuses it, and nothing has changed. */
export function refusesAll(cases: [what: string, route: RouteName, body: object][]): void {
  it.each(cases)('who asks for %s gets nothing and pays nothing', (_, route, body) => {
    const { player, ask } = new Friend(startServerInProcess(), 'ann');
    unlockAll(player);
    Object.assign(player.items, {
      [ItemIdStatic.ItemIdSkillLvExp]: 1e6,
      31101: 1e3,
      32101: 1e3,
      10001: 1e3,
      10003: 1e6,
    });
    player.career.stamps = { 1: 1 };
    // Parts can be raised, the first one has open sockets.
    player.info.boxLevel = 3;
    player.upgrades[0]!.lv = 8;
    Object.assign(player.items, { 50101: 9, 50108: 9, 50201: 9, 1048: 9, 1050: 999, 1092: 9 });
    // What the time brings comes with whatever is asked first.
    ask('connector.playerHandler.getCycleRefresh', {});
    const before = structuredClone({ ...player });
    expect(ask(route, body as never).errorCode).toBeGreaterThan(0);
    expect(player).toEqual(before);
  });
}
