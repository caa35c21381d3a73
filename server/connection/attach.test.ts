/*
 * Tests the attached game server from outside, over real HTTP and WebSocket connections on a local
 * port. `listen` starts a server on the save file of the test's own folder, and `play` takes a
 * real `GameApi` through both logins. Because the file outlives a server, a test can stop one and
 * start the next on the same players. Sockets are closed before their server is stopped.
 */
import { mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { WebSocket } from 'ws';
import { browserHost } from '#host/browser';
import { useHost } from '#host/current';
import { Package, Protocol } from '#messages/pinus';
import { settings } from '#settings';
import { usePorts } from '#startup/connection/ports';
import { GameApi, type LoginReply, MsgCode, type Result } from '#startup/game-api';
import { startAttached } from './attach';

let folder: string;
/**
 * A function, because `folder` gets its value only in `beforeEach`.
 */
const path = () => join(folder, 'players.json');

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'game-server-'));
  // Node's tests run without a browser, so the class from `ws` takes the place of the global that
  // client code uses.
  vi.stubGlobal('WebSocket', WebSocket);
  for (const level of ['info', 'warn'] as const) vi.spyOn(console, level).mockImplementation(() => {});
});
afterEach(() => {
  rmSync(folder, { recursive: true });
  // Stubbed globals need a call of their own: `restoreAllMocks` does not bring them back.
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

async function listen() {
  const game = startAttached(path());
  const http = createServer(game.answer).on('upgrade', game.upgrade);
  // Port 0 lets the system pick a free one, which is known only once the server listens.
  await new Promise<void>(resolve => http.listen(0, '127.0.0.1', resolve));
  const address = `127.0.0.1:${(http.address() as AddressInfo).port}`;
  const post = (route: string, body: string, headers = {}) =>
    fetch(`http://${address}/${route}`, { method: 'POST', body, headers });
  const stop = () => {
    game.close();
    http.close();
  };
  return { address, post, stop };
}

/** Over a real socket, from the platform login to the game login. */
async function play(
  server: Awaited<ReturnType<typeof listen>>,
  account = 'tester',
): Promise<[GameApi, Result<LoginReply>]> {
  const reply = await server.post('login', JSON.stringify({ param1: account, param2: 'pass-word' }));
  const { data: user } = await reply.json();
  useHost(browserHost());
  const nothing = () => undefined;
  usePorts({
    getUserData: () => user,
    getWsSocketUrl: () => `ws://${server.address}/game_server/`,
    showTips: nothing,
    tipsShown: 0,
    showBox: () => null,
    sysError: nothing,
    restart: nothing,
  });
  const api = new GameApi();
  api.viewManage = { valid: true, startShortLoad() {}, endShortLoad() {}, netLoad() {} };
  // Area 24 is the newest in `areas`, and its status is OK, unlike 3, 5 and 9. 3010 is
  // `CONNECT_PORT`. The game login is sent only from the callback of `init`.
  const login = await new Promise<Result<LoginReply>>(resolve =>
    api.init({ serverId: 24, connPort: 3010 }, () => api.loginGame(resolve)),
  );
  return [api, login];
}

it('keeps the players over a restart, and starts afresh beside a damaged file', async () => {
  const first = await listen();
  const [api, login] = await play(first);
  expect(login).toMatchObject({ code: MsgCode.OK, data: { guideData: '{}' } });
  await new Promise(resolve =>
    api.request('connector.playerHandler.guideSetData', { type: 3, id: 12 }, resolve),
  );
  api.gameSocket?.exit();
  // The next server starts without any wait, so the players have to be on disk when `stop`
  // returns.
  first.stop();

  const second = await listen();
  const [again, known] = await play(second);
  // What was sent as type 3 and id 12 comes back as key and value.
  expect(known).toMatchObject({ code: MsgCode.OK, data: { guideData: '{"3":12}' } });
  again.gameSocket?.exit();
  second.stop();

  const saved = readFileSync(path(), 'utf8');
  expect(saved).not.toContain('pass-word');
  // The first 100 characters are JSON that breaks off midway, so it cannot be parsed.
  writeFileSync(path(), saved.slice(0, 100));
  const third = await listen();
  const [anew, fresh] = await play(third);
  expect(fresh).toMatchObject({ code: MsgCode.OK, data: { guideData: '{}' } });
  // The damaged file is kept under another name, with its content unchanged, while the same
  // account starts as a new player.
  expect(readFileSync(`${path()}.damaged`, 'utf8')).toHaveLength(100);
  anew.gameSocket?.exit();
  third.stop();
});

it('lets two devices play together', async () => {
  const server = await listen();
  const players: GameApi[] = [];
  // One after the other, since each `play` sets the host and ports anew, along with the user data
  // that the login reads.
  for (const account of ['ann', 'bob']) players.push((await play(server, account))[0]);
  const seen: unknown[] = [];
  // Listening starts before anybody enters, so that no push is missed.
  players[0]!.onPush('onWaitRoomEnter', ({ info }) => seen.push(info?.id));
  for (const api of players) await api.ask('area.areaHandler.waitRoomEnter', {});
  const { list = [] } = (await players[0]!.ask('area.areaHandler.waitRoomEnter', {})) ?? {};
  // Four are in the room although only two devices entered. The first player gets a single push,
  // about the one who stands last in the list.
  expect([list.length, seen]).toEqual([4, [list.at(-1)!.id]]);
  for (const api of players) api.gameSocket?.exit();
  server.stop();
});

it('shows what players accept at the start', async () => {
  const server = await listen();
  for (const page of [settings.pages.userAgreement, settings.pages.privacy]) {
    // The server answers without the `/web_server` prefix, so only what follows it is asked for.
    const [, name] = page.split('/web_server');
    const reply = await fetch(`http://${server.address}${name}`);
    expect([reply.status, reply.headers.get('content-type')]).toEqual([200, 'text/html; charset=utf-8']);
    expect(await reply.text()).toMatch(/<a href="\/".*返回游戏/);
  }
  server.stop();
});

it('turns away pages from elsewhere and bodies that are no records', async () => {
  const server = await listen();
  const status = async (body: string, origin?: string) =>
    (await server.post('login', body, origin ? { origin } : {})).status;
  expect(await status('{}', 'http://localhost:5173')).toBe(200);
  expect(await status('{}', 'https://elsewhere.example')).toBe(403);
  expect(await status('no record')).toBe(400);
  expect(await status('null')).toBe(400);
  // Valid JSON, but turning this `param1` into text throws, as its `toString` is no function. It
  // has to end as a 400 too.
  expect(await status('{"param1":{"toString":1}}')).toBe(400);
  // Browsers let a page open sockets to other origins, so the server itself has to check the
  // origin at the upgrade, as it does for posts.
  const socket = new WebSocket(`ws://${server.address}/game_server/3010`, {
    origin: 'https://elsewhere.example',
  });
  expect(
    await new Promise(resolve =>
      socket.on('open', () => resolve('open')).on('error', () => resolve('refused')),
    ),
  ).toBe('refused');
  server.stop();
});

it('cuts off a client that asks and never reads', async () => {
  const server = await listen();
  const socket = new WebSocket(`ws://${server.address}/game_server/3010`);
  await new Promise(resolve => socket.on('open', resolve));
  // Set up before the flood, so that the close cannot be missed.
  const closed = new Promise(resolve => socket.on('close', resolve));
  // From here on nothing is read, and the answers pile up on the server's side.
  socket.pause();
  // The answer to each is some 50 kB long.
  const shake = Package.encode(Package.TYPE_HANDSHAKE, Protocol.strencode('{}'));
  // A thousand answers of 50 kB make some 50 MB, far more than the socket buffers usually take.
  for (let i = 0; i < 1000; i++) socket.send(shake);
  await new Promise(resolve => setTimeout(resolve, 300));
  // While paused, the client would not notice the end of the connection; it has to read on to get
  // its `close` event.
  socket.resume();
  // 1006 stands for a connection that ended without a close frame: it was cut, not closed by
  // agreement.
  expect(await closed).toBe(1006);
  server.stop();
});
