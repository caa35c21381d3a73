/*
 * Drives a server from outside and checks what comes back. The first test hands web requests
 * straight to `answerWeb`; the others go through a test client whose clock moves by hand, so hours
 * pass at once. Logins, reconnects and random bytes all meet the same `GameServer`, and what it
 * stores is seen through a spy on `memory`.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { Package, Protocol } from '#messages/pinus';
import { genSignParams } from '#startup/c-util';
import { MsgCode } from '#startup/game-api';
import { answerWeb } from './connection/web-routes';
import { Random } from './random';
import { GameServer } from './server';
import { memory } from './storage';
import { startTestClient } from './testing/test-client';

// `console.error` stays loud, since the server reports the exceptions it catches there. The last
// test replaces it itself, to count the calls.
beforeEach(() => {
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => {
  vi.restoreAllMocks();
});

it('knows a person by name and password, and his requests by their signature', () => {
  const server = new GameServer();
  const login = (param1?: string, param2?: string) => answerWeb(server, 'login', { param1, param2 });
  const user = login('ann', 'secret').data as { id: number; token: string };
  expect([login('ann', 'other').code, login('', '').code, login('bob', 'other').code]).toEqual([
    501, 501, 200,
  ]);

  const signed = (id: number, token: string) => {
    const body = { id, time: 5, platform_id: 0 };
    return { ...body, sign: genSignParams(token, body) };
  };
  // Id 99 has no account and so no token to compare with; it has to end in the same 401 as a wrong
  // signature.
  for (const route of ['check', 'list', 'loginNotice']) {
    expect(answerWeb(server, route, signed(user.id, user.token)).code).toBe(200);
    expect(answerWeb(server, route, signed(user.id, 'guessed')).code).toBe(401);
    expect(answerWeb(server, route, signed(99, '')).code).toBe(401);
  }
});

it('lists the roles of the player among the areas, and lets him in where it is open', () => {
  const game = startTestClient();
  game.start();
  const [player] = game.server.players.list;
  const body = { id: player!.userId, time: 5 };
  const account = game.server.accounts.find(player!.userId)!;
  const { data } = answerWeb(game.server, 'list', { ...body, sign: genSignParams(account.token, body) });
  expect(data).toMatchObject({ recommend: 24, connPort: 3010, roles: [{ serverId: 24, lv: 1 }] });

  // The answer comes by callback, so the clock must move before `codes` is read.
  const enter = (serverId: number) => {
    game.api.areaData = { serverId, connPort: 3010 };
    const codes: (number | undefined)[] = [];
    game.api.loginGame(({ code, data }) => codes.push(code, data?.errorCode));
    game.clock.advance(10);
    return codes;
  };
  expect(enter(23)).toEqual([MsgCode.OK, undefined]);
  expect(enter(5)).toEqual([MsgCode.ERROR, 506]);
});

it('knows since when a role is there', () => {
  const game = startTestClient();
  // `now` is a getter: taken out here, it stays at the second of the first login.
  const { now } = game.server;
  game.start();
  game.clock.advance(3_600_000);
  game.start();
  expect(game.logins.map(({ data }) => data?.playerInfo?.createDt)).toEqual([now, now]);
});

it('keeps the time at which a player left, as his income counts from it', () => {
  const save = vi.spyOn(memory, 'save');
  const game = startTestClient();
  game.start();
  game.clock.advance(5000);
  // Forgets the saves of the login, so `lastCall` has to come from after the exit.
  save.mockClear();
  game.api.gameSocket?.exit();
  game.clock.advance(5000);
  // The exit at T reaches the server at T + 1. The clock now shows T + 5000, and 4999 less is T +
  // 1.
  expect(save.mock.lastCall?.[0].players[0]).toMatchObject({ leftTime: game.clock.server.now() - 4999 });
});

it('answers the start-up after the login', () => {
  const game = startTestClient();
  game.start();
  const ids = [game.server.players.list[0]!.id, 1];
  // `Date.UTC` counts months from 0: this is 1 June 2025, 16:00 UTC, which is midnight at UTC+8.
  expect(ids.map(playerId => game.answer('area.areaHandler.enterArea', { playerId }))).toMatchObject([
    { areaName: '24服 勇者广场', openDtMill: Date.UTC(2025, 5, 1, 16) / 1000 },
    { errorCode: 502 },
  ]);
});

it('survives whatever a client sends', () => {
  const errors = vi.spyOn(console, 'error').mockImplementation(() => {});
  const game = startTestClient();
  const random = new Random(11);
  const shake = Package.encode(Package.TYPE_HANDSHAKE, Protocol.strencode('{}'));
  for (let i = 0; i < 5000; i++) {
    const session = game.server.connect({ send() {}, close() {} });
    session.receive(shake);
    session.receive(Package.encode(Package.TYPE_HANDSHAKE_ACK));
    // The limit is drawn anew for each byte, so about half are below 8 and small values turn up
    // far more often than in even noise.
    const body = Uint8Array.from({ length: random.below(30) }, () => random.below(random.pick([8, 256])));
    session.receive(Package.encode(Package.TYPE_DATA, body));
    session.closed();
  }
  game.start();
  expect(game.logins).toMatchObject([{ code: MsgCode.OK }]);
  // `answer` turns exceptions into replies and logs them, so a fault would show here and not as a
  // throw.
  expect(errors).not.toHaveBeenCalled();
});
