import { expect } from 'vitest';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import type { Play } from '#tests/play/bench';

/** The connection is away for some seconds, in which a run must not go on; `clock` tells how far it is. */
export async function expectStandstill(play: Play, clock: () => number): Promise<void> {
  play.server.faults.plan('any request', 'cut');
  play.server.faults.plan('connect', { delay: 3000 });
  void gameApi.ask(GameRoute.connector_playerHandler_taskData, {});
  await play.run(0.5);
  const before = clock();
  await play.run(1);
  expect(clock(), 'it waits').toBe(before);
  await play.until(() => clock() !== before, 'it goes on once the connection is back', 30);
}
