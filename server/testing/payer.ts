import { expect, it } from 'vitest';
import type { RouteName } from '#messages/routes';
import { dayNumber } from '#startup/game-calendar';
import { Friend } from './friend';
import { startServerInProcess } from './in-process';

/** Somebody who has paid so much on each of the last days, today among them. */
export function startPaying(...payments: number[]) {
  const process = startServerInProcess();
  const friend = new Friend(process, 'ann');
  const today = dayNumber(process.server.now);
  friend.player.info.level = 20;
  friend.player.payments = Object.fromEntries(
    payments.map((yuan, i) => [today + 1 - payments.length + i, yuan]),
  );
  return friend;
}

/** Who asks for these things gets nothing. */
export function refusesToPayers(cases: [what: string, route: RouteName, body: object][]): void {
  it.each(cases)('who asks for %s gets nothing', (_, route, body) => {
    const { ask, player } = startPaying(6, 0, 6, 6);
    ask('connector.shopHandler.orderGiftInfo', {});
    const before = structuredClone(player.items);
    expect(ask(route, body as never).errorCode).toBeGreaterThan(0);
    expect(player.items).toEqual(before);
  });
}
