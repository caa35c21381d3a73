/*
 * Plays a client against a test server and checks what the game gets to see when replies,
 * connections or logins fail. A test plans faults for places such as a route, `connect` or
 * `handshake`, lets something meet them, and moves the clock by hand to just before and just after
 * a limit. A fault must be planned before the step that shall meet it. Many tests end in
 * `expectToGoOn`, which finds timers, listeners and callbacks left behind, so a recovery that only
 * looks right still fails there.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest';
import { game as engine } from '#engine/game';
import type { RouteName } from '#messages/routes';
import type { Fault, Place } from '#server/connection/faults';
import { startTestClient } from '#server/testing/test-client';
import { settings } from '#settings';
import { ErrorCodes } from './error-utils';
import { GameApiStatus, MsgCode, type Outcome, outcomeOf, replyOf } from './game-api';

const { OK, FAIL, TIME_OUT, ERROR } = MsgCode;
const ASK = 'connector.playerHandler.getCycleRefresh';
const CONNECTING = '网络链接中...';

type Game = ReturnType<typeof startTestClient>;

function playing(options?: Parameters<typeof startTestClient>[0]): Game {
  const game = startTestClient(options);
  game.start();
  // Exactly one login, answered OK, must be there once `start` returns. Tests that disturb the
  // first login therefore can't use this helper and start the client themselves.
  expect(game.logins.map(({ code }) => code)).toEqual([OK]);
  return game;
}

function press(game: Game): void {
  game.screen.box?.cbOk?.();
}

/** The game goes on as if nothing had been: nobody was asked, and nothing waits but the heart-beat. */
function expectToGoOn(game: Game): void {
  // Longer than any single wait of the socket (3, 5 and 6 s), so that a forgotten attempt or a
  // late second answer would show before the checks below.
  game.clock.advance(20_000);
  const codes = game.ask();
  game.clock.advance(10);
  expect(codes).toEqual([OK]);
  expect(game.logins).toHaveLength(1);
  expect(game.screen).toMatchObject({ box: undefined, overlay: '', restarts: 0 });
  expect(game.clock.waiting).toBe(1);
  // On WeChat the socket listens for show, hide and network change. More than three would mean
  // that an abandoned socket still listens and could reconnect by itself.
  expect(game.listeners.count).toBe(3);
  // The two maps are filled and emptied together; an entry left in either belongs to a request
  // that has ended without being cleared.
  expect(game.api.gameSocket?.callbacks.size).toBe(0);
  expect(game.api.gameSocket?.routeMap.size).toBe(0);
}

beforeEach(() => {
  for (const level of ['info', 'warn', 'error'] as const)
    vi.spyOn(console, level).mockImplementation(() => {});
  vi.spyOn(settings, 'hasGameMasters', 'get').mockReturnValue(true);
});
afterEach(() => {
  // Also takes back the spies that single tests set up, so that no counted call or replaced getter
  // reaches the next test.
  vi.restoreAllMocks();
});

describe('a request answers exactly once', () => {
  // The last number is the moment of the answer in milliseconds: nothing may come one millisecond
  // earlier. An undisturbed reply takes 2, so a delay of 3000 gives 3002. What is lost, unreadable
  // or cut off is answered at 3500; a cut doesn't shorten that, as the close event answers no
  // request.
  const cases: [what: string, place: Place, fault: Fault, expected: number[], after: number][] = [
    ['reply lost', ASK, 'drop', [TIME_OUT], 3500],
    ['reply late, but in time', ASK, { delay: 3000 }, [OK], 3002],
    ['reply too late', ASK, { delay: 5000 }, [TIME_OUT], 3500],
    ['reply doubled', ASK, 'twice', [OK], 2],
    ['reply garbled', ASK, 'garble', [TIME_OUT], 3500],
    ['refused', ASK, { refuse: 500 }, [ERROR], 2],
    ['cut in place of the reply', ASK, 'cut', [TIME_OUT], 3500],
    ['server silent', ASK, 'silence', [TIME_OUT], 3500],
  ];
  it.each(cases)('%s', (_what, place, fault, expected, after) => {
    const game = playing();
    game.server.faults.plan(place, fault);
    const codes = game.ask(true);
    expect(game.screen.overlay).toBe('net');
    game.clock.advance(after - 1);
    expect([codes, game.screen.overlay]).toEqual([[], 'net']);
    game.clock.advance(1);
    expect(codes).toEqual(expected);
    expectToGoOn(game);
    // Asked again after more than 20 s, because the reply delayed by 5000 arrives after its
    // time-out, and the doubled one twice: neither may call back a second time.
    expect(codes).toEqual(expected);
  });

  it('who follows requests waits also for what the answers lead to, but not for ever', async () => {
    const game = playing();
    // What is asked at the moment of the login's answer comes of that.
    await new Promise(setImmediate);
    game.clock.advance(1);
    await new Promise(setImmediate);
    // One delay for each of the three requests in the chain below, so that each answer takes a
    // round of the loop to come.
    game.server.faults.plan(ASK, { delay: 100 }, 3);
    const answers = game.api.followRequests();
    const ask = () => game.api.request(ASK, {});
    const over = vi.fn();
    void ask().then(ask).then(ask);
    void answers().then(over);
    const seen: number[] = [];
    for (let i = 0; i < 3; i++) {
      game.clock.advance(105);
      // Moving the clock delivers the answer, but the `then` that asks next runs only when the
      // promises get their turn; this gives it to them.
      await new Promise(setImmediate);
      game.clock.advance(1);
      await new Promise(setImmediate);
      seen.push(over.mock.calls.length);
    }
    // After the first answer the second request is under way, so the wait goes on. It ends with
    // the second answer, although that one leads to a third request: otherwise a chain of requests
    // could hold it up without end.
    expect(seen).toEqual([0, 1, 1]);
  });

  it.each<[fault: Fault | undefined, outcome: Outcome, hasReply: boolean]>([
    [undefined, 'done', true],
    [{ refuse: 500 }, 'refused', false],
    ['cut', 'unknown', false],
  ])('who waits hears the same, after the callback: %o is %s', async (fault, outcome, hasReply) => {
    const game = playing();
    if (fault) game.server.faults.plan(ASK, fault);
    const heard: unknown[] = [];
    const asked = game.api.request(ASK, {}, result => heard.push(result));
    // Enough for the slowest row: the cut connection yields its answer only at the time-out of
    // 3500.
    game.clock.advance(3500);
    expect(heard).toEqual([await asked]);
    expect([outcomeOf(await asked), !!replyOf(await asked)]).toEqual([outcome, hasReply]);
  });

  it('what never reached the server was not done', async () => {
    const game = startTestClient();
    // The client was never started, so there is no connection to send on. The outcome is `refused`
    // and not `unknown`: the caller can be sure that the server did nothing.
    const asked = game.api.request(ASK, {});
    game.clock.advance(10);
    expect(outcomeOf(await asked)).toBe('refused');
  });

  it('also several under way, of which only the first speaks for the old connection', () => {
    const game = playing();
    game.server.faults.plan('any request', 'silence');
    const first = game.ask();
    game.clock.advance(100);
    const second = game.ask();
    // Now it is 3550: the first request ran out at 3500, the second, asked at 100, has until 3600.
    game.clock.advance(3450);
    expect([first, second]).toEqual([[TIME_OUT], []]);
    game.server.faults.plan('any request', { delay: 100 });
    // Asked at 3550 and answered after 3650, so the time-out of the second request at 3600 falls
    // in between. If that one brought down the connection too, this reply would be lost with it.
    const onTheNewConnection = game.ask();
    game.clock.advance(110);
    expect([second, onTheNewConnection]).toEqual([[TIME_OUT], [OK]]);
    expectToGoOn(game);
  });

  it('the login has more time than the others', () => {
    const game = startTestClient();
    // Far beyond the 3500 that other requests get, so the login passes only with a longer limit of
    // its own.
    game.server.faults.plan('connector.loginHandler.login', { delay: 5900 });
    game.start();
    game.clock.advance(5900);
    expect(game.logins).toMatchObject([{ code: OK }]);
    expectToGoOn(game);
  });

  it('a login whose connection broke leaves the answer to the next one', () => {
    const game = startTestClient();
    game.server.faults.plan('connector.loginHandler.login', 'cut');
    game.start();
    // The list must hold this one entry: the login that was cut off may not report a failure
    // before the next one succeeds.
    expect(game.logins).toMatchObject([{ code: OK }]);
    expectToGoOn(game);
  });

  it('a device that slept in between gives the reply another moment', () => {
    const game = playing();
    const codes = game.ask();
    // The time-out was due at 3500 and is 596.5 s late when the device wakes. The reply that comes
    // within the next 10 ms must still win over it.
    game.clock.sleep(600_000);
    game.clock.advance(10);
    expect(codes).toEqual([OK]);
    expectToGoOn(game);
  });
});

describe('an answer that another has overtaken', () => {
  const COIN = 1002;
  type Ask = (game: Game) => void;
  const sell: Ask = game => {
    const { equips } = game.server.players.list[0]!;
    // The server's list grows with each sale that is asked for, so two in a row, before the clock
    // moves, sell different ids.
    const id = 900 + equips.length;
    equips.push({ id, equip_id: 101, quality: 1, level: 1, slot: 0 });
    game.api.request('connector.equipHandler.equipSell', { idList: `[${id}]` });
  };
  const kill: Ask = game =>
    game.api.request('connector.mainlineHandler.killMonster', { qualitys: { 1: 1 }, autoSell: 0 });
  const open: Ask = game => game.api.request('connector.mainlineHandler.useBox', { amount: 1 });
  const note: Ask = game => game.api.request('connector.playerHandler.guideSetData', { type: 3, id: 1 });

  // The slow place answers 500 ms late, so what is asked after it overtakes it. The last column
  // counts the returns that must follow: one even when several overtake, none when the two answers
  // have nothing in common, and none in the last row, where the slow request is also the last one
  // asked.
  it.each<[by: string, slow: Place, asks: Ask[], logins: number]>([
    ['one of the same handler', 'connector.mainlineHandler.killMonster', [kill, open], 1],
    ['one with the same item', 'connector.mainlineHandler.killMonster', [kill, sell], 1],
    ['several', 'connector.mainlineHandler.killMonster', [kill, sell, sell, open], 1],
    ['one about something else', 'connector.playerHandler.guideSetData', [note, sell], 0],
    ['none', 'connector.equipHandler.equipSell', [kill, sell], 0],
  ])('makes the client catch up, unseen: %s', (_by, slow, asks, logins) => {
    const game = playing();
    const amounts: unknown[] = [];
    game.api.onReturn(({ bagItems }) =>
      amounts.push(bagItems?.find(({ itemId }) => itemId === COIN)?.amount),
    );
    game.server.faults.plan(slow, { delay: 500 });
    for (const ask of asks) ask(game);
    for (let i = 0; i < 50; i++) {
      game.clock.advance(100);
      // Looked at every 100 ms for 5 s, since an overlay or a `SysError` in passing would be gone
      // at the end.
      expect(game.screen).toMatchObject({ overlay: '', sysErrors: 0 });
    }
    // Each return must carry the amount that the server holds in the end; the one from the
    // overtaken answer would be out of date.
    expect(amounts).toEqual(Array(logins).fill(game.server.players.list[0]!.items[COIN]));
    expectToGoOn(game);
  });

  it('tells that the client has caught up once all has come that was asked for', async () => {
    const game = playing();
    const caughtUp = vi.fn();
    let arrive = () => {};
    game.api.onReturn(
      () =>
        new Promise<void>(resolve => {
          arrive = resolve;
        }),
    );
    // A listener that throws is logged, but may neither keep the other listeners from their turn
    // nor hold up the news that the client has caught up.
    game.api.onReturn(() => {
      throw new Error('a fault of one feature');
    });
    game.api.onCaughtUp(caughtUp);
    const errors = vi.spyOn(console, 'error').mockReturnValue();
    game.api.catchUp();
    game.clock.advance(1000);
    await Promise.resolve();
    // One error is logged, and nothing is told yet: the promise of the first listener is still
    // open.
    expect([errors.mock.calls.length, caughtUp.mock.calls.length]).toEqual([1, 0]);
    arrive();
    await vi.waitFor(() => expect(caughtUp).toHaveBeenCalledOnce());
  });

  it('waits for what is under way, holds back what comes then, and rests between two times', () => {
    const game = playing();
    const returns = vi.fn();
    game.api.onReturn(returns);
    const overtake = () => {
      // The delay holds for one request only: the first of the two waits 100 ms and the second
      // passes it, which makes a catch-up due.
      game.server.faults.plan(ASK, { delay: 100 });
      const codes = [game.ask(), game.ask()];
      game.clock.advance(200);
      return codes;
    };
    overtake();
    game.server.faults.plan(ASK, { delay: 2000 });
    const slow = game.ask();
    game.clock.advance(1900);
    // The catch-up is due since before this request was sent, but starting it now would cost the
    // request its answer. It begins only after the reply at about 2000.
    expect([slow, returns.mock.calls.length]).toEqual([[], 0]);
    game.clock.advance(500);
    expect([slow, returns.mock.calls.length]).toEqual([[OK], 1]);

    overtake();
    game.clock.advance(5000);
    // About 5.6 s after the first return the second is still held back; 5 s later it has come.
    // Without this rest, answers that keep overtaking each other would make the client log in
    // again and again.
    expect(returns).toHaveBeenCalledTimes(1);
    game.clock.advance(5000);
    expect(returns).toHaveBeenCalledTimes(2);
    game.api.catchUp();
    game.server.faults.plan('connect', { delay: 500 });
    const isThere = () => game.server.sessionOf(game.server.players.list[0]!) !== undefined;
    // Catching up ends the session and logs in anew. Small steps find the moment when the old
    // session is gone; if it stayed, this loop would not end.
    while (isThere()) game.clock.advance(10);
    const held = game.ask();
    game.clock.advance(100);
    // The new connection takes 500 ms to open. A request made in this gap must neither fail nor go
    // out before the login, but wait for it.
    expect(held).toEqual([]);
    game.clock.advance(600);
    expect(held).toEqual([OK]);
    expectToGoOn(game);
  });
});

describe('a lost connection comes back unseen', () => {
  it.each<[what: string, lose: (game: Game) => void]>([
    ['cut while nothing is under way', game => game.server.dropAll()],
    ['server silent between two heart-beats', game => game.server.faults.plan('heartbeat', 'silence')],
    ['heart-beat lost', game => game.server.faults.plan('heartbeat', 'drop')],
    ['heart-beat doubled', game => game.server.faults.plan('heartbeat', 'twice', 3)],
    [
      'server that never sends a heart-beat',
      game => {
        game.server.faults.plan('heartbeat', 'drop', 2);
        game.server.dropAll();
        game.clock.advance(30_100);
        // One for the cut and one for the heart-beat that ran out on the new connection.
        expect(game.screen.sysErrors).toBe(2);
      },
    ],
    [
      'heart-beats lost while requests are answered',
      game => {
        game.server.faults.plan('heartbeat', 'drop', 2);
        game.server.dropAll();
        game.clock.advance(25_000);
        // Any package that can be read counts as a sign of life. This reply at 25 s keeps the
        // connection, which would otherwise be given up by 30.1 s as in the case before.
        game.ask();
        game.clock.advance(10_000);
        expect(game.screen.sysErrors).toBe(1);
      },
    ],
    [
      'server that leaves the first heart-beat to us',
      game => {
        game.server.faults.plan('heartbeat', 'drop');
        game.server.dropAll();
        game.clock.advance(60_000);
        expect(game.screen.sysErrors).toBe(1);
      },
    ],
    [
      'cut again during the handshake',
      game => {
        // Two failed attempts stay well below the nine after which the box comes up, so the player
        // must not notice them.
        game.server.faults.plan('handshake', 'cut', 2);
        game.server.dropAll();
      },
    ],
    [
      'handshake garbled, lost and refused',
      game => {
        game.server.faults.plan('handshake', 'garble');
        game.server.faults.plan('handshake', 'drop');
        game.server.dropAll();
      },
    ],
    [
      'login lost after the reconnect',
      game => {
        game.server.faults.plan('connector.loginHandler.login', 'drop');
        game.server.dropAll();
      },
    ],
    ['ten minutes of sleep', game => game.clock.sleep(600_000)],
    [
      'ten minutes in the background',
      game => {
        game.hide();
        game.clock.sleep(600_000);
        game.show();
      },
    ],
    [
      'dead without a word while in the background',
      game => {
        game.server.faults.plan('heartbeat', 'silence');
        game.clock.advance(11_000);
        game.hide();
        game.clock.sleep(600_000);
        game.show();
        // On show the socket still claims to be open, so `tryReconnect` does nothing. It is the
        // woken heart-beat that has to find out, within these 3.1 s, that nobody is there.
        game.clock.advance(3100);
        expect(game.screen.sysErrors).toBe(1);
      },
    ],
  ])('%s', (_what, lose) => {
    const game = playing();
    lose(game);
    game.clock.advance(40_000);
    expectToGoOn(game);
  });

  it('covers the screen meanwhile', () => {
    const game = playing();
    // Less than the 3 s after which an attempt is looked at again, so the first one gets through
    // and `SysError` is raised only once.
    game.server.faults.plan('connect', { delay: 2000 });
    game.server.dropAll();
    game.clock.advance(1000);
    expect(game.screen).toMatchObject({ overlay: CONNECTING, sysErrors: 1 });
    game.clock.advance(1010);
    expectToGoOn(game);
  });

  it.each<[Place, milliseconds: number]>([
    ['connect', 1000],
    ['connector.loginHandler.login', 1000],
    ['connector.loginHandler.login', 5000],
  ])('holds requests back until the player is logged in again, when %s takes %i ms', (place, delay) => {
    const game = playing();
    game.server.faults.plan(place, { delay });
    game.server.dropAll();
    game.clock.advance(10);
    const codes = game.ask();
    game.clock.advance(delay - 100);
    // In the last row the request has waited about 4.9 s by now, more than the 3.5 s that an
    // answer may take. Its time must therefore run from the sending, not from the asking.
    expect(codes).toEqual([]);
    game.clock.advance(200);
    expect(codes).toEqual([OK]);
    expectToGoOn(game);
  });

  it('what shall be done once is not asked again after the login that it has waited for', async () => {
    const game = playing();
    game.server.faults.plan('connect', { delay: 100 });
    game.server.faults.plan(ASK, { delay: 1000 });
    const ask = async () => (await game.api.requestOnce(ASK, {})).code;
    game.server.dropAll();
    game.clock.advance(10);
    const first = ask();
    game.clock.advance(500);
    const second = ask();
    game.clock.advance(1000);
    // The second is asked while the reply to the first is under way. It hears `TIME_OUT` after a
    // second at most, long before 3500, so it was turned away and not sent: for the caller its
    // outcome stays open.
    expect(await Promise.all([first, second])).toEqual([OK, TIME_OUT]);
  });

  it('once for a lost answer, whatever is asked meanwhile', () => {
    const game = playing();
    game.server.faults.plan(ASK, 'drop');
    game.server.faults.plan('connect', { delay: 1000 });
    const lost = game.ask();
    game.clock.advance(3600);
    // The time-out at 3500 has started a reconnect that takes 1 s. This request falls into it and
    // must wait for the login instead of starting another one.
    const next = game.ask();
    game.clock.advance(10_000);
    expect([lost, next, game.screen.sysErrors]).toEqual([[TIME_OUT], [OK], 1]);
    expectToGoOn(game);
  });

  it('a device clock that is wrong or jumps changes nothing', () => {
    const game = playing();
    for (const hours of [5, -20, 48]) {
      const codes = game.ask();
      // Reckoned from the server's clock each time, so the jumps don't add up. The clock jumps
      // while the request is under way, and the minute after it takes in several heart-beats:
      // neither may be measured by the device's time of day.
      game.clock.setDeviceTime(game.clock.server.now() + hours * 3_600_000);
      game.clock.advance(60_000);
      expect(codes).toEqual([OK]);
    }
    expect(game.screen.sysErrors).toBe(0);
    expectToGoOn(game);
  });
});

describe('a server that stays away', () => {
  // The seconds are nine attempts of equal length. A failed `connect` waits out its 3 s (27); a
  // silent one gets 5 s more (72); once the connection is open, the handshake has 6 s, whether it
  // is cut or never answered (54).
  it.each<[place: Place, fault: Fault, secondsToBox: number]>([
    ['connect', 'cut', 27],
    ['connect', 'silence', 72],
    ['handshake', 'cut', 54],
    ['handshake', 'silence', 54],
  ])('%s %s: the player is asked after nine attempts, and again after nine more', (place, fault, seconds) => {
    const game = playing();
    const connect = vi.spyOn(game.server.faults, 'take');
    // The server asks for a fault at each connect, planned or not, so counting these calls counts
    // the attempts in the handshake rows as well.
    const attempts = () => connect.mock.calls.filter(([at]) => at === 'connect').length;
    // Nine for the attempts before the first box and nine for those before the second; the next
    // one after that succeeds.
    game.server.faults.plan(place, fault, 18);
    game.server.dropAll();

    for (let i = 1; i < seconds; i++) {
      game.clock.advance(1000);
      expect(game.screen).toMatchObject({ box: undefined, overlay: CONNECTING });
    }
    game.clock.advance(900);
    game.clock.advance(200);
    expect(game.screen).toMatchObject({
      overlay: '',
      box: { text: '网络链接异常', buttons: ['重连', '退出'] },
    });
    expect(attempts()).toBe(9);
    game.clock.advance(600_000);
    // With the box up no timer may go on trying: ten minutes later the count is the same.
    expect(attempts()).toBe(9);

    // The button sets the count of attempts back to 0. If it didn't, the next try would lead
    // straight to the box again.
    press(game);
    game.clock.advance(seconds * 1000 + 100);
    expect(attempts()).toBe(18);
    press(game);
    game.clock.advance(100);
    expectToGoOn(game);
  });

  it('does not wait for a box that another one keeps from showing', () => {
    const game = playing();
    game.screen.box = { text: 'other', buttons: [], remove() {} };
    // Nine are used up before the box is due, three after the player has pressed it. The last of
    // these is over about 9 s after the press, within the 20 s that `expectToGoOn` waits.
    game.server.faults.plan('connect', 'cut', 12);
    game.server.dropAll();
    game.clock.advance(60_000);
    game.screen.box = undefined;
    // While the other box is up, the socket tries every 3 s to show its own, so it must be there
    // by now.
    game.clock.advance(10_000);
    press(game);
    game.clock.advance(100);
    expectToGoOn(game);
  });

  it('is left alone while the game is in the background', () => {
    const game = playing();
    game.hide();
    game.server.dropAll();
    game.clock.advance(600_000);
    // Hidden, the socket gives up before it raises `SysError` or covers the screen, and attempts
    // are not counted. On show it clears that state first and then reconnects at once.
    expect(game.screen).toMatchObject({ box: undefined, overlay: '', sysErrors: 0 });
    game.show();
    game.clock.advance(10);
    expectToGoOn(game);
  });

  it('a host that reports the network gone asks at once; a browser is not believed', () => {
    const wechat = playing();
    wechat.server.faults.plan('connect', 'cut');
    wechat.server.dropAll();
    wechat.clock.advance(10);
    // The first attempt has failed and waits for its 3 s to pass. The report puts the box up right
    // away and calls that timer off.
    wechat.tellNetwork(false);
    const { sysErrors } = wechat.screen;
    wechat.clock.advance(60_000);
    wechat.tellNetwork(true);
    // With the box up, good news from the network doesn't start an attempt either: it is left to
    // the player, and pressing the button connects at once.
    expect(wechat.screen.sysErrors).toBe(sysErrors);
    expect(wechat.screen.box?.text).toBe('网络链接异常');
    press(wechat);
    wechat.clock.advance(10);
    expectToGoOn(wechat);

    const browser = playing({ kind: 'browser' });
    // In a browser the socket doesn't listen for network changes at all, so this report reaches
    // nobody.
    browser.tellNetwork(false);
    expect(browser.screen.box).toBeUndefined();
  });
});

describe('a login that is no longer valid', () => {
  const restartsAfterTheBox = (game: Game, text: string) => {
    expect(game.screen).toMatchObject({ restarts: 0, box: { text, buttons: ['确定'] } });
    const refused = game.ask();
    game.clock.advance(30_000);
    expect(refused).toEqual([FAIL]);
    // The connection has ended for good before the player presses anything: a timer or listener
    // left now could bring it back behind the box, and the restart would meet it.
    expect(game.clock.waiting).toBe(0);
    expect(game.listeners.count).toBe(0);
    press(game);
    expect(game.screen).toMatchObject({ restarts: 1, box: undefined });
  };

  it.each([
    [503, '版本更新,请重新登陆'],
    [504, '连接服务器时出现问题，请重新登录'],
    [510, '您的账号已在其他设备登录'],
  ])('error %i hands the refusal over and restarts', (refuse, text) => {
    const game = playing();
    game.server.faults.plan(ASK, { refuse });
    const codes = game.ask();
    game.clock.advance(10);
    // The caller gets its answer although the login is lost, so that whoever waits for this
    // request isn't left hanging until the restart.
    expect(codes).toEqual([ERROR]);
    expect(game.screen.sysErrors).toBe(1);
    restartsAfterTheBox(game, text);
  });

  // `constructor` stands for a reason that the client has no text for. Every plain object inherits
  // a member of that name, so a careless look-up would find a function instead of falling back to
  // the general text.
  it.each([
    ['session_repeat_login', '您的账号已在其他设备登录'],
    ['constructor', '连接服务器时出现问题，请重新登录'],
    ['', '连接服务器时出现问题，请重新登录'],
  ])('who is thrown out for "%s" does not come back by himself', (reason, text) => {
    const game = playing();
    const [player] = game.server.players.list;
    game.server.sessionOf(player!)?.kick(reason);
    game.clock.advance(10);
    expect(game.api.apiStatus).toBe(GameApiStatus.tick);
    restartsAfterTheBox(game, text);
  });

  it('a token that ran out while the connection was away', () => {
    const game = playing();
    // A new login to the account makes the token that the client still holds worthless. The client
    // notices only when it comes back by itself and logs in with the old one.
    game.server.accounts.signIn('tester', 'secret');
    game.server.dropAll();
    game.clock.advance(10);
    restartsAfterTheBox(game, '连接服务器时出现问题，请重新登录');
  });
});

// A base that ends in a colon takes the port directly and ignores the host; in the first row the
// host becomes a path, with the port behind it.
it.each([
  ['wss://game.example.com', 's7', 'wss://game.example.com/s7/'],
  ['wss://game.example.com', '', 'wss://game.example.com/game_server/'],
  ['ws://10.0.0.5:', 's7', 'ws://10.0.0.5:'],
])('reaches area "%s" "%s" at %s and its port', (base, host, url) => {
  const game = startTestClient();
  game.ports.getWsSocketUrl = () => base;
  game.api.init({ serverId: 1, host, connPort: 3010 }, () => {});
  // `connect` stores the address before it opens anything, so the clock need not move.
  expect(game.api.gameSocket?.reconnectUrl).toBe(`${url}3010`);
});

it('fifty restarts leave nothing behind', () => {
  const game = playing();
  game.server.faults.plan(ASK, 'drop', 50);
  const codes: number[][] = [];
  for (let i = 0; i < 50; i++) {
    codes.push(game.ask(true));
    // Every other round ends the connection beforehand, so that `start` has to cope with a socket
    // that has ended as well as with one whose request is still under way.
    if (i % 2 === 0) game.api.gameSocket?.exit();
    game.start();
  }
  // Each start has added a login, while `expectToGoOn` wants a single one.
  game.logins.length = 1;
  game.clock.advance(10_000);
  game.server.faults.clear();
  expectToGoOn(game);
  // Requests of an abandoned connection stay without an answer: their callbacks belong to a game
  // that has been restarted.
  expect(codes.flat()).toEqual([]);
});

it('explains the few refusals that concern every feature, after the caller', () => {
  const game = playing();
  for (const refuse of [563, 564, 565]) game.server.faults.plan(ASK, { refuse });
  for (let i = 0; i < 3; i++) game.ask();
  game.clock.advance(10);
  // 565 is refused as well but has no common text, so it is left to the caller.
  expect(game.screen.tips).toEqual(['好友数量已达上限', '对方好友数量已达上限']);
});

it('after a tap, tells of a refusal or a lost answer that nobody else explains', () => {
  const game = playing();
  const ask = (isTapped: boolean, own?: string, refuse: number = ErrorCodes.fail, fault?: Fault) => {
    game.server.faults.plan(ASK, fault ?? { refuse });
    engine.lastTap = isTapped ? engine.frame : -1;
    void game.api.request(ASK, {}, () => own && game.ports.showTips(own));
    // A lost answer is known only at 3500, a refusal after 2 ms; both waits leave some time for
    // the text to appear.
    game.clock.advance(fault ? 3700 : 200);
    // Takes the texts out, so that each call returns only its own.
    return game.screen.tips.splice(0);
  };
  expect(ask(false)).toEqual([]);
  expect(ask(true)).toEqual(['操作失败，请稍后再试']);
  expect(ask(true, '对手已变化')).toEqual(['对手已变化']);
  // This code tells the caller something it may act on, so the general text would hide that nobody
  // has handled it.
  expect(ask(true, undefined, ErrorCodes.red_packet_gone)).toEqual([]);
  for (const isTapped of [false, true]) {
    const tips = ask(isTapped, undefined, undefined, 'drop');
    // Without a tap the player hasn't asked for anything and is told nothing; the lost answer is
    // then not marked as a lost tap either.
    expect([tips, game.api.hasLostTap]).toEqual([isTapped ? ['网络不稳定，请稍候'] : [], isTapped]);
  }
});

// Bodies that change on their way through the encoding: an unknown field is left out, half of a
// surrogate pair has no valid UTF-8, and 2 ** 32 + 1 doesn't fit into 32 bits. Signing them as the
// caller wrote them would give another signature than the server reckons.
it.each<[RouteName, object]>([
  ['connector.equipHandler.skinSortSet', { typeToSort: {} }],
  ['connector.equipHandler.skinSortSet', { typeToSort: null }],
  ['connector.equipHandler.autoSetting', { qualityMin: -1, attr_1: [-1, 2], attr_2: [], extend: '\ud83d' }],
  ['connector.equipHandler.openBox', { amount: 2 ** 32 + 1, unknown: 'x' }],
  ['connector.soulSpiritHandler.swapSeat', { slot1: -1, slot2: 4 }],
  ['connector.wingHandler.onWingReset', { primaryKey: { low: 1, high: 2 ** 31 } }],
  ['cross.crossFishingHandler.exchangeRoomEvent', { id: 7, fishInfo: {} }],
])('what is signed is what the server reads: %s %o', (route, body) => {
  const game = playing();
  const reply = game.answer(route, body);
  expect(reply).toBeDefined();
  // The server may refuse such a request for other reasons; only a signature that doesn't match
  // counts here.
  expect(reply!.errorCode).not.toBe(ErrorCodes.sign_error);
});

it('a body that does not fit is an error of the caller, and leaves no trace', () => {
  const game = playing();
  const callback = vi.fn();
  const body = { type: '3', id: 1 } as never;
  const ask = () => game.api.request('connector.playerHandler.guideSetData', body, callback, true);
  // Thrown to the caller at once and not handed to the callback. The id was entered before the
  // encoding failed, so it has to be cleared again.
  expect(ask).toThrow('type: integer expected');
  expect(() => game.api.request('connector.loginHandler.quickLogin', {}, callback)).toThrow(
    'not such route connectorloginHandlerquickLogin',
  );
  // Also while the next connection opens, and requests are held back until the login.
  game.server.faults.plan('connect', { delay: 500 });
  game.server.dropAll();
  game.clock.advance(100);
  // A held request isn't encoded for sending yet, but the error must still come now, while the
  // caller can be found in the stack.
  expect(ask).toThrow('type: integer expected');
  expectToGoOn(game);
  expect(callback).not.toHaveBeenCalled();
});

it('pushes reach their listeners, also on later connections', () => {
  const game = playing();
  const ids: unknown[] = [];
  game.api.onPush('onRechargeUnGet', body => ids.push(body.ids));
  const [player] = game.server.players.list;
  for (const id of [1, 2]) {
    // Looked up anew each time, since the session ends with its connection. The listener was added
    // only once and must hear the second push over the next connection.
    game.server.sessionOf(player!)?.push('onRechargeUnGet', { ids: [`${id}`] });
    game.clock.advance(10);
    game.server.dropAll();
    game.clock.advance(10);
  }
  expect(ids).toEqual([['1'], ['2']]);
});
