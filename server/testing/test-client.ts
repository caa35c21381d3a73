/*
 * Sets up the client's own request layer, `GameApi`, against an in-process server and replaces
 * what surrounds it: host, clock, timers and ports. What the client would show goes into `screen`,
 * the results of logins into `logins` and the number of running subscriptions into `listeners`,
 * where tests can read them. Nobody is logged in until a test calls `start`, and answers come only
 * as the clock moves.
 */
import { browserHost } from '#host/browser';
import { useHost } from '#host/current';
import { signal } from '#host/signal';
import type { ReplyOf, RouteName } from '#messages/routes';
import { setAway, useClock } from '#startup/clock';
import { type Ports, type SystemBox, usePorts } from '#startup/connection/ports';
import { useTimers } from '#startup/connection/timers';
import { type Body, GameApi, type LoginReply, type Result } from '#startup/game-api';
import { RECOMMENDED } from '../areas';
import { startServerInProcess } from './in-process';

interface Box extends SystemBox {
  text: string;
  buttons: (string | undefined)[];
}

/** A request layer with a person who logs in, and everything around it in sight: server, network, clock and screen. */
export function startTestClient({ kind = 'wechat' as 'wechat' | 'browser', account = 'tester' } = {}) {
  const inProcess = startServerInProcess();
  const { server, clock } = inProcess;
  const screen = {
    box: undefined as Box | undefined,
    overlay: '',
    tips: [] as string[],
    restarts: 0,
    sysErrors: 0,
  };
  // These do nothing until `signal` hands over the real ones, so `hide`, `show` and `tellNetwork`
  // can be called even then.
  const emit = { show: (_: object) => {}, hide: () => {}, network: (_: boolean) => {} };
  const listeners = { count: 0 };

  // Wraps a subscription to count it: up when a handler is added, down when it is stopped. Two
  // handlers of which one has stopped leave 1, so a test sees what was not given back.
  const counted =
    <T>(listen: (handler: (value: T) => void) => () => void) =>
    (handler: (value: T) => void) => {
      const stop = listen(handler);
      listeners.count++;
      return () => {
        listeners.count--;
        stop();
      };
    };
  const host = browserHost();
  useHost({
    ...host,
    kind,
    network: {
      ...inProcess.network,
      onChange: counted(signal<boolean>(network => Object.assign(emit, { network }))),
    },
    life: {
      ...host.life,
      onShow: counted(signal<object>(show => Object.assign(emit, { show }))),
      onHide: counted(signal(hide => Object.assign(emit, { hide }))),
    },
  });
  useClock(clock.device);
  useTimers(clock.device);

  const user = server.accounts.signIn(account, 'secret');
  const ports: Ports = {
    getUserData: () => user,
    getWsSocketUrl: () => 'ws://127.0.0.1/game_server/',
    showTips: text => screen.tips.push(text),
    // A getter, so that it gives the number at the time of reading and not that of the setup.
    get tipsShown() {
      return screen.tips.length;
    },
    showBox(text, ...buttons) {
      // One box at a time: a further one gets null, and the first stays until its `remove`.
      if (screen.box) return null;
      screen.box = {
        text,
        buttons,
        remove() {
          screen.box = undefined;
        },
      };
      return screen.box;
    },
    sysError: () => screen.sysErrors++,
    restart: () => screen.restarts++,
  };
  usePorts(ports);

  const api = new GameApi();
  api.viewManage = {
    valid: true,
    // Without a caption the overlay is empty, which looks the same as none.
    startShortLoad: (caption = '') => {
      screen.overlay = caption;
    },
    netLoad: () => {
      screen.overlay = 'net';
    },
    endShortLoad: () => {
      screen.overlay = '';
    },
  };
  const logins: Result<LoginReply>[] = [];

  return {
    ...inProcess,
    api,
    ports,
    screen,
    listeners,
    logins,
    hide() {
      // Set before the event goes out, so that handlers which look at it find the new state.
      setAway(true);
      emit.hide();
    },
    show() {
      setAway(false);
      emit.show({});
    },
    tellNetwork: (isConnected: boolean) => emit.network(isConnected),
    start() {
      const area = { serverId: RECOMMENDED, connPort: 3010 };
      api.init(area, () => api.loginGame(result => logins.push(result)));
      // Connection, handshake and login need several trips of 1 ms each, which pass only here.
      // With a planned delay of 500 ms the login would still be open on return.
      clock.advance(20);
    },
    /** What the server answers, also where it refuses. */
    answer<R extends RouteName>(route: R, body: Body<R>): ReplyOf<R> | undefined {
      // Stays undefined when no answer comes in the time below, which tells silence from a refusal
      // with its `errorCode`.
      let reply: ReplyOf<R> | undefined;
      api.request<R>(route, body, ({ data }) => {
        reply = data;
      });
      clock.advance(10);
      return reply;
    },
    /** Whether the server does it. */
    accepts<R extends RouteName>(route: R, body: Body<R>): boolean {
      const reply: { errorCode?: number } | undefined = this.answer(route, body);
      return reply !== undefined && !reply.errorCode;
    },
    /** Asks for something harmless and gives the codes of its answers as they come. */
    ask(overlay = false): number[] {
      // Returned at once, still empty; it fills when the test moves the clock.
      const codes: number[] = [];
      api.request('connector.playerHandler.getCycleRefresh', {}, ({ code }) => codes.push(code), overlay);
      return codes;
    },
  };
}
