import { Emitter } from '#engine/emitter';
import { guarded } from '#engine/errors';
import { game } from '#engine/game';
import type { Socket } from '#host/host';
import { GameRoute, type UnsentRoute } from '#messages/game-route';
import type { PushName, PushOf } from '#messages/pushes';
import type { ReplyOf, RequestOf, RouteName } from '#messages/routes';
import { addressOf } from './admission';
import { AnswerOrder } from './answer-order';
import { CCLog, CCWarn } from './cc-log';
import { localTime, syncServerClock } from './clock';
import { PinusEventCode, PinusSocket } from './connection/pinus-socket';
import { type Overlays, ports } from './connection/ports';
import { after, limit } from './connection/timers';
import { ErrorCodes, ErrorUtils, isLostLogin, isUnexplained, showErrorTips } from './error-utils';
import { Inquiry } from './inquiry';

export const MsgCode = { OK: 0, FAIL: -1, TIME_OUT: -2, ERROR: -3 } as const;
export type MsgCode = (typeof MsgCode)[keyof typeof MsgCode];

/** `tick`: thrown out by the server; `close`: only a restart helps. */
export const GameApiStatus = { init: 0, ok: 1, tick: 2, close: 3 } as const;
export type GameApiStatus = (typeof GameApiStatus)[keyof typeof GameApiStatus];

export type Result<Reply> =
  | { code: typeof MsgCode.OK; data: Reply; msg?: undefined }
  /** The server refused; its reply tells why in `errorCode`. */
  | { code: typeof MsgCode.ERROR; data: Reply; msg?: undefined }
  /** The server may or may not have done what was asked. */
  | { code: typeof MsgCode.TIME_OUT; data?: undefined; msg: string }
  /** The request did not reach the server. */
  | { code: typeof MsgCode.FAIL; data?: undefined; msg: string };

export type ResultOf<R extends RouteName> = Result<ReplyOf<R>>;

export type Callback<R extends RouteName> = (result: ResultOf<R>) => void;

/**
 * What became of a request. `unknown`: no answer came, but the server may have done what was asked. What it has done
 * comes with the next login, so say neither that it failed nor that it worked, and undo nothing.
 */
export type Outcome = 'done' | 'refused' | 'unknown';

export function outcomeOf({ code }: { code: number }): Outcome {
  if (code === MsgCode.OK) return 'done';
  return code === MsgCode.TIME_OUT ? 'unknown' : 'refused';
}

/** What a request has brought; nothing if it was refused or not answered: `replyOf(await gameApi.boxApi.upgrade())`. */
export const replyOf = <T>(result: Result<T>): T | undefined =>
  result.code === MsgCode.OK ? result.data : undefined;

export type Body<R extends RouteName> = Omit<RequestOf<R>, '_time' | '_sign'>;

export type LoginReply = ReplyOf<'connector.loginHandler.login'>;

/** As far as the game login needs it. */
export interface AreaData {
  serverId: number;
  host?: string;
  connPort: number;
}

const LOGIN = GameRoute.connector_loginHandler_login;
const LOGIN_TIME = 6000;
const REPLY_TIME = 3500;

/** Milliseconds that the caller has to show a tip of its own about a refusal, which says more than the general one. */
const OWN_WORDS = 100;

/** Until the client catches up, so that what belongs together comes together; and from one time to the next. */
const CATCH_UP_DELAY = 300;
const CATCH_UP_PAUSE = 10_000;

/** What the player is told where the server has said why he must log in again. */
const loginAgain: Partial<Record<number, string>> = {
  [ErrorCodes.session_not_login]: '版本更新,请重新登陆',
  [ErrorCodes.session_repeat_login]: '您的账号已在其他设备登录',
};

/** As much as every reply can hold. */
interface Refusal {
  errorCode?: number;
  errorMsg?: string;
}

/** Hears what becomes of a request, whatever the answer says. */
export interface Asking {
  /** The answer is here, and features begin to act on it. */
  answered(): void;
  /** They have, and all is stored. */
  stored(): void;
}

type Pushes = { [N in PushName]: [body: PushOf<N>] };

/** The one door to the game server. Features add their request wrappers to this interface and to the instance. */
export class GameApi {
  viewManage!: Overlays;
  gameSocket: PinusSocket | undefined;
  url = 'ws://127.0.0.1/game_server/';
  id = 0;
  token = '';
  gateToken = '';
  areaData: AreaData | undefined;
  readCallback: (() => void) | undefined;
  apiStatus: GameApiStatus = GameApiStatus.init;
  /** How many requests the server has refused since the game has begun. Who has expected it takes it off again. */
  refusals = 0;
  /** It has refused something that features have asked for after the last unseen login. */
  hasRefusedReturn = false;
  /** The last unseen login tells what a tap has done whose answer was lost, and nobody has told the player of it. */
  hasLostTap = false;

  /** Called with each request. */
  asking: (() => Asking | undefined) | undefined;

  #pushes = new Emitter<Pushes>();
  #returns: ((login: LoginReply) => unknown)[] = [];
  #caughtUp: (() => void)[] = [];
  /** The present session with the server has a player. */
  #isLoggedIn = false;
  #logins = 0;
  /** Sends what was asked for since the connection began to open; the login comes first. */
  #held: (() => void)[] = [];
  /** Takes in all requests until it has been closed. */
  #inquiry: Inquiry | undefined;
  /** An answer has just arrived, and what is asked now is asked because of it. */
  #followUps: { inquiry: Inquiry | undefined } | undefined;
  /** Requests after taps that are still to be answered. Those sent before a login never will be. */
  #tapped = new Set<{ frame: number }>();
  /** Requests that the network overlay waits for. */
  #covered = new Set<object>();
  #answers = new AnswerOrder();
  readonly #askedOnce = new Map<string, { answer: Promise<unknown>; isHeld: boolean }>();
  /** The next time that the client may catch up, and what calls off a planned one. */
  #nextCatchUp = 0;
  #stopCatchUp: (() => void) | undefined;

  /** The callback runs when the server waits for the game login: again after a broken connection, until one succeeded. */
  init(area: AreaData, ready: () => void): void {
    this.apiStatus = GameApiStatus.init;
    this.refusals = 0;
    this.#nextCatchUp = 0;
    this.areaData = area;
    this.readCallback = ready;
    const user = ports.getUserData();
    this.id = user?.id ?? 0;
    this.token = user?.token ?? '';
    this.url = addressOf(area);
    this.initGameSocket(area.connPort);
  }

  initGameSocket(port: number): void {
    this.gameSocket?.exit();
    this.#isLoggedIn = false;
    this.#logins++;
    this.#held = [];
    this.#covered.clear();
    this.#tapped.clear();
    this.#askedOnce.clear();
    this.#answers = new AnswerOrder();
    this.#stopCatchUp?.();
    this.#stopCatchUp = undefined;
    const socket = new PinusSocket(this.viewManage, () => this.gateToken || this.token);
    this.gameSocket = socket;
    socket.eventCallback = code => {
      this.#isLoggedIn = false;
      if (code === PinusEventCode.EVENT_CLOSE) socket.tryReconnect();
    };
    socket.readyCallback = () => this.#ready();
    socket.pushCallback = (name, { body }) => {
      this.#answers.pushed(body);
      this.#pushes.emit(name as PushName, body);
    };
    socket.kickCallback = reason => {
      ports.sysError();
      this.restartGame(reason === 'session_repeat_login' ? loginAgain[ErrorCodes[reason]] : undefined);
      this.apiStatus = GameApiStatus.tick;
    };
    socket.connect(`${this.url}${port}`);
  }

  /** When the connection breaks before the answer, the login on the next one takes its place: only that calls back. */
  loginGame(callback: (result: Result<LoginReply>) => void): void {
    const login = ++this.#logins;
    const body = { userId: this.id, token: this.token, serverId: this.areaData?.serverId ?? 0 };
    this.request(LOGIN, body, result => {
      if (login !== this.#logins) return;
      if (result.code === MsgCode.OK) {
        this.apiStatus = GameApiStatus.ok;
        this.#isLoggedIn = true;
        // It tells what was done of all that was sent before.
        for (const [what, { isHeld }] of this.#askedOnce) if (!isHeld) this.#askedOnce.delete(what);
      }
      callback(result);
      if (this.#isLoggedIn) for (const send of this.#held.splice(0)) guarded('held request', send);
    });
  }

  /**
   * Answers exactly once, unless the login ends before: to the callback, and then by the promise, which is never
   * rejected. Throws at once when the route has no message or the body doesn't fit it.
   */
  request<R extends RouteName>(
    route: R,
    body: Body<R>,
    callback?: (result: ResultOf<R>) => void,
    overlay?: boolean,
  ): Promise<ResultOf<R>>;
  request(
    route: UnsentRoute,
    body: object,
    callback?: (result: Result<Refusal>) => void,
    overlay?: boolean,
  ): Promise<Result<Refusal>>;
  request(
    route: string,
    body: object,
    callback?: (result: Result<never>) => void,
    overlay = false,
  ): Promise<Result<never>> {
    let settle!: (result: Result<never>) => void;
    const answered = new Promise<Result<never>>(resolve => {
      settle = resolve;
    });
    const followUps = this.#followUps;
    const inquiry = followUps ? followUps.inquiry : this.#inquiry;
    inquiry?.begin();
    const asking = this.asking?.();
    this.#send(
      route,
      body,
      result => {
        void this.#answered(inquiry, !followUps, asking);
        settle(result);
        callback?.(result);
      },
      overlay,
    );
    return answered;
  }

  #send(route: string, body: object, callback: (result: Result<never>) => void, overlay: boolean): void {
    const isLogin = route === LOGIN || route === GameRoute.connector_loginHandler_quickLogin;
    if (!isLogin && this.filter(callback)) return;
    const socket = this.gameSocket;
    const isHeld = !isLogin && socket && !(this.#isLoggedIn && socket.socket?.state === 'open');
    // Later, its caller could no longer be told that the body doesn't fit.
    if (isHeld) socket.codec.protobuf.encode(route, body);
    const endOverlay = overlay ? this.#cover() : () => {};
    // After a tap, the player waits to be told something.
    const tap =
      !isLogin && game.lastTap >= game.frame ? { frame: game.frame, told: ports.tipsShown } : undefined;
    const tell = (show: () => void) => {
      after(OWN_WORDS, () => {
        if (ports.tipsShown === tap?.told) show();
      });
    };
    let id = 0;
    let sentOn: Socket | undefined;
    let stopTimer = () => {};

    const tooLate = () => {
      socket?.clearCallback(id);
      endOverlay();
      // The view that asked has gone with the login, and so has the state that its callback would read.
      if (socket?.isEnded) return;
      guarded(`time-out of ${route}`, callback, { code: MsgCode.TIME_OUT, msg: 'time out' });
      if (tap && this.#tapped.has(tap)) tell(() => ports.showTips('网络不稳定，请稍候'));
      const present = socket?.socket;
      // One that has opened meanwhile has done nothing wrong.
      if (present === sentOn || present?.state !== 'open') socket?.disconnect();
      socket?.tryReconnect();
    };
    const send = () => {
      sentOn = socket?.socket;
      stopTimer = limit(route === LOGIN ? LOGIN_TIME : REPLY_TIME, tooLate);
      try {
        id = socket?.request(route, body, receive) ?? 0;
        if (tap) this.#tapped.add(tap);
        this.#answers.sent(id);
      } catch (error) {
        stopTimer();
        endOverlay();
        throw error;
      }
    };
    const receive = (reply: Refusal) => {
      if (tap) this.#tapped.delete(tap);
      stopTimer();
      endOverlay();
      const data = reply as never;
      if (!reply.errorCode) {
        if (this.#answers.isOvertaken(id, route, reply)) {
          CCLog('overtaken:', route);
          this.catchUp();
        }
        callback({ code: MsgCode.OK, data });
        return;
      }
      this.refusals++;
      // The body of a login holds the player's token.
      CCWarn('服务器返回错误', reply, route, isLogin ? '' : body);
      if (isLostLogin(reply.errorCode)) {
        ports.sysError();
        this.restartGame(loginAgain[reply.errorCode]);
      }
      guarded(`refusal of ${route}`, callback, { code: MsgCode.ERROR, data });
      ErrorUtils.showErrorTips(reply.errorCode);
      if (tap && isUnexplained(reply.errorCode)) tell(() => showErrorTips(reply.errorCode));
    };

    if (isHeld) {
      this.#held.push(send);
      socket.tryReconnect();
    } else send();
  }

  /**
   * Gives what waits for the answers to all that is asked from now on until it is called, and to what is asked next
   * because of them. What comes of that may go on for ever. What others ask because of earlier answers doesn't count.
   */
  followRequests(): () => Promise<void> {
    const inquiry = new Inquiry();
    inquiry.begin();
    this.#inquiry = inquiry;
    return () => {
      if (this.#inquiry === inquiry) this.#inquiry = undefined;
      inquiry.end();
      return inquiry.over;
    };
  }

  async #answered(inquiry: Inquiry | undefined, isFirst: boolean, asking?: Asking): Promise<void> {
    const followUps = { inquiry: isFirst ? inquiry : undefined };
    this.#followUps = followUps;
    asking?.answered();
    // Until all code that awaited the answer has gone on, also in nested functions. Where a test moves the clock, timers
    // run before any of it.
    await undefined;
    await new Promise<void>(resolve => after(0, resolve));
    if (this.#followUps === followUps) this.#followUps = undefined;
    inquiry?.end();
    asking?.stored();
  }

  /** The reply, or nothing when the server refuses or does not answer: then the log knows why. */
  async ask<R extends RouteName>(
    route: R,
    body: Body<R>,
    overlay = false,
    callback?: Callback<R>,
  ): Promise<ReplyOf<R> | undefined> {
    return logged(route, await this.request<R>(route, body, callback, overlay));
  }

  /**
   * For what costs or brings the player something. He may close the view, open it anew and tap again before the answer:
   * then nothing more is asked, and after that answer the outcome of the second tap is `unknown`.
   */
  async requestOnce<R extends RouteName>(
    route: R,
    body: Body<R>,
    callback?: Callback<R>,
  ): Promise<ResultOf<R>> {
    const what = `${route} ${JSON.stringify(body)}`;
    const asked = this.#askedOnce.get(what);
    if (asked) {
      await asked.answer;
      const result = { code: MsgCode.TIME_OUT, msg: 'asked before' };
      callback?.(result);
      return result;
    }
    const { length } = this.#held;
    const answer = this.request<R>(route, body, callback);
    const entry = { answer, isHeld: this.#held.length > length };
    this.#askedOnce.set(what, entry);
    const result = await answer;
    if (this.#askedOnce.get(what) === entry) this.#askedOnce.delete(what);
    return result;
  }

  /** The same for callers that need only the reply. */
  async askOnce<R extends RouteName>(route: R, body: Body<R>): Promise<ReplyOf<R> | undefined> {
    return logged(route, await this.requestOnce<R>(route, body));
  }

  /** True for a request that has no player to act for; its callback hears so. */
  filter(callback: (result: Result<never>) => void): boolean {
    if (this.apiStatus === GameApiStatus.ok) return false;
    // Later, so that a caller who tries again at once doesn't stop the game.
    after(0, () => guarded('refused request', callback, { code: MsgCode.FAIL, msg: 'not logged in' }));
    return true;
  }

  /** Waits for the player: two devices with one account would else throw each other out for ever. */
  restartGame(reason = '连接服务器时出现问题，请重新登录'): void {
    if (this.apiStatus >= GameApiStatus.tick) return;
    this.apiStatus = GameApiStatus.close;
    this.gameSocket?.exit();
    const box = ports.showBox(reason, '确定');
    if (!box) {
      ports.restart();
      return;
    }
    box.cbOk = () => {
      box.remove();
      ports.restart();
    };
  }

  /** The listener hears every push of that name, on this connection and all later ones. */
  onPush<N extends PushName>(name: N, listener: (body: PushOf<N>) => void): void {
    this.#pushes.on(name, listener as (...args: Pushes[N]) => void);
  }

  /**
   * The listener hears each unseen login. Replies may have been lost with the old connection: what they would have told
   * stands in this one. A listener that has to ask for more returns the promise of it.
   */
  onReturn(listener: (login: LoginReply) => unknown): void {
    this.#returns.push(listener);
  }

  /** The listener hears when all those of `onReturn` are done: now the client knows again what the server does. */
  onCaughtUp(listener: () => void): void {
    this.#caughtUp.push(listener);
  }

  /**
   * For code that finds that the client no longer knows what the server does. In the next quiet moment a new
   * connection takes the place of this one, unseen; its login brings everything anew, as after a broken one. On this
   * connection, a second login could be taken for one from another device.
   */
  catchUp(): void {
    this.#stopCatchUp ??= after(Math.max(CATCH_UP_DELAY, this.#nextCatchUp - localTime()), () => {
      this.#stopCatchUp = undefined;
      const { gameSocket: socket } = this;
      // Otherwise a login is on its way already.
      if (socket?.socket?.state !== 'open' || !this.#isLoggedIn) return;
      if (socket.callbacks.size > 0) {
        this.catchUp();
        return;
      }
      this.#nextCatchUp = localTime() + CATCH_UP_PAUSE;
      this.#isLoggedIn = false;
      socket.connect(socket.reconnectUrl);
    });
  }

  /** Requests are under way, or wait for the connection; with a frame, such that a tap in it has sent. */
  isAsking = (tapFrame?: number): boolean => {
    if (tapFrame !== undefined) return [...this.#tapped].some(({ frame }) => frame === tapFrame);
    return this.#held.length > 0 || !!this.gameSocket?.callbacks.size;
  };

  /** A new connection is a new session. In the middle of the game the player is logged in again unseen. */
  #ready(): void {
    // These need the overlay that the connection has just ended.
    if (this.#covered.size > 0) this.viewManage.netLoad();
    if (this.apiStatus === GameApiStatus.init) {
      this.readCallback?.();
      return;
    }
    this.loginGame(result => {
      if (result.code === MsgCode.ERROR) this.restartGame();
      if (result.code !== MsgCode.OK) return;
      const now = result.data.curServerTime;
      // A device that slept has lost the server's time.
      if (now) syncServerClock(now);
      void this.#return(result.data);
    });
  }

  async #return(reply: LoginReply): Promise<void> {
    const login = this.#logins;
    const before = this.refusals;
    this.hasLostTap = this.#tapped.size > 0;
    this.#tapped.clear();
    const ends = this.#returns.map(
      listener =>
        new Promise<void>(resolve => {
          guarded('return', async () => {
            try {
              await listener(reply);
            } finally {
              resolve();
            }
          });
        }),
    );
    await Promise.all(ends);
    this.hasRefusedReturn = this.refusals > before;
    // The connection may have broken once more.
    if (login === this.#logins) for (const listener of this.#caughtUp) guarded('caught up', listener);
  }

  #cover(): () => void {
    const view = this.viewManage;
    const request = {};
    this.#covered.add(request);
    view.netLoad();
    return () => {
      if (this.#covered.delete(request) && this.#covered.size === 0) view.endShortLoad();
    };
  }
}

function logged<R extends RouteName>(route: R, result: ResultOf<R>): ReplyOf<R> | undefined {
  if (result.code !== MsgCode.OK) CCWarn(`${route}:`, result.msg ?? result.data);
  return replyOf(result);
}

export const gameApi = new GameApi();

/** The values of these fields of a request, in this order. */
export type ValuesOf<R extends RouteName, Names extends readonly (keyof Body<R>)[]> = {
  [I in keyof Names]: Required<Body<R>>[Names[I]];
};

export const bodyOf = <R extends RouteName>(names: readonly (keyof Body<R>)[], values: readonly unknown[]) =>
  Object.fromEntries(names.map((name, index) => [name, values[index]])) as Body<R>;

/**
 * A function that sends a request. It takes the fields named here, in this order, and at the end, if you like, a
 * callback: `setPetId = requestTo(GameRoute.…, 'id', 'iPos')` is called as `setPetId(7, 1, result => …)`.
 */
export const requestTo =
  <R extends RouteName, Names extends (keyof Body<R>)[]>(route: R, ...names: Names) =>
  (...args: [...values: ValuesOf<R, Names>, done?: Callback<R>]): Promise<ResultOf<R>> =>
    gameApi.request<R>(route, bodyOf<R>(names, args), args[names.length] as Callback<R> | undefined);

/**
 * The same for callers that need only the reply, as `gameApi.ask` gives it: nothing if refused or not answered. A
 * callback hears the whole result here, too.
 */
export const askFor =
  <R extends RouteName, Names extends (keyof Body<R>)[]>(route: R, ...names: Names) =>
  (...args: [...values: ValuesOf<R, Names>, done?: Callback<R>]): Promise<ReplyOf<R> | undefined> =>
    gameApi.ask<R>(route, bodyOf<R>(names, args), false, args[names.length] as Callback<R> | undefined);

/** As `requestTo`, for what costs or brings the player something. */
export const requestOnce =
  <R extends RouteName, Names extends (keyof Body<R>)[]>(route: R, ...names: Names) =>
  (...args: [...values: ValuesOf<R, Names>, done?: Callback<R>]): Promise<ResultOf<R>> =>
    gameApi.requestOnce<R>(route, bodyOf<R>(names, args), args[names.length] as Callback<R> | undefined);

/** As `askFor`, for the same. */
export const askOnce =
  <R extends RouteName, Names extends (keyof Body<R>)[]>(route: R, ...names: Names) =>
  (...args: ValuesOf<R, Names>): Promise<ReplyOf<R> | undefined> =>
    gameApi.askOnce<R>(route, bodyOf<R>(names, args));
