import { guarded } from '#engine/errors';
import type { HostError } from '#host/answer';
import { host } from '#host/current';
import type { Socket } from '#host/host';
import { Message, Package, type PinusMessage, Protocol } from '#messages/pinus';
import { CCLog, CCWarn } from '../cc-log';
import { readHandshake, readKick } from './handshake';
import { Heartbeat } from './heartbeat';
import { MessageCodec } from './message-codec';
import { type Overlays, ports } from './ports';
import { after } from './timers';

export const PinusEventCode = { EVENT_CONNECT: 0, EVENT_IO_ERROR: 1, EVENT_CLOSE: 2 } as const;
export type PinusEventCode = (typeof PinusEventCode)[keyof typeof PinusEventCode];

type Receiver = (body: Record<string, unknown>) => void;

/** Also the pace of attempts: one that fails early waits for it too. */
const CONNECT_TIME = 3000;
/** So much more for a network that is slow but may get through. */
const SLOW_TIME = 5000;
const HANDSHAKE_TIME = 6000;

/**
 * The one connection with a game server, from the start of the game to its restart. It comes back by itself; what was
 * under way when it broke is never answered, since each opening is a new session to the server.
 */
export class PinusSocket {
  socket: Socket | undefined;
  reqId = 0;
  readonly callbacks = new Map<number, Receiver>();
  readonly routeMap = new Map<number, string>();
  readonly codec = new MessageCodec();
  readonly handshakeBuffer = {
    sys: {
      type: 'js-websocket',
      version: '0.0.1',
      dictVersion: 0,
      protoVersion: this.codec.protobuf.version,
    },
    user: { gateToken: null },
  };

  eventCallback: ((code: PinusEventCode, error?: HostError) => void) | undefined;
  /** The server takes requests from now on; once for each opening. */
  readyCallback: (() => void) | undefined;
  pushCallback: ((name: string, push: { body: Record<string, unknown> }) => void) | undefined;
  /** Hears the server's reason, such as `session_repeat_login`; empty when it gives none. */
  kickCallback: ((reason: string) => void) | undefined;
  /** Runs at the next heart-beat of the server, once. */
  heartBeatCallback: (() => void) | undefined;

  reconnectUrl = '';
  reconnectAttempts = 0;
  readonly maxReconnectAttempts = 10;
  /** An attempt is under way, or the box is up. */
  isReconnect = false;
  /** The game is in the background. */
  isHide = false;
  /** For good, and with it the login. */
  isEnded = false;

  /** The reconnect box is up. */
  #isAsking = false;
  #awaitsHandshake = false;
  #connectTimer: (() => void) | undefined;
  #hostListeners = this.#listenToHost();
  #heartbeat = new Heartbeat(
    () => this.#send(Package.TYPE_HEARTBEAT),
    () => {
      CCWarn('heart-beat time-out');
      this.disconnect();
      this.tryReconnect();
    },
  );

  constructor(
    private readonly viewManage: Overlays,
    private readonly token: () => string,
  ) {}

  connect(url: string): void {
    if (this.isEnded) return;
    this.reconnectUrl = url;
    this.#drop();
    this.#nextAttemptIn(CONNECT_TIME);
    this.socket = host.network.connect(url, {
      open: () => this.#opened(),
      message: data => this.#received(data),
      error: error => {
        this.#endOverlay();
        CCWarn('game connection:', error);
        this.eventCallback?.(PinusEventCode.EVENT_IO_ERROR, error);
      },
      close: () => {
        this.#endOverlay();
        CCLog('game connection closed');
        this.#heartbeat.stop();
        this.eventCallback?.(PinusEventCode.EVENT_CLOSE);
      },
    });
  }

  /** Sends a notify when the id is 0. Throws when the route has no message or the body doesn't fit it. */
  sendMessage(id: number, route: string, body: object): boolean {
    if (!this.socket) {
      CCLog('网络异常:', route);
      return false;
    }
    if (this.socket.state !== 'open') {
      CCLog('the game connection is not open:', route);
      this.tryReconnect();
      return false;
    }
    this.#send(Package.TYPE_DATA, this.codec.encode(id, route, body, this.token()));
    return true;
  }

  request(route: string, body: object, callback: Receiver): number {
    const id = ++this.reqId;
    this.callbacks.set(id, callback);
    this.routeMap.set(id, route);
    try {
      this.sendMessage(id, route, body);
    } catch (error) {
      this.clearCallback(id);
      throw error;
    }
    return id;
  }

  clearCallback(id: number): void {
    this.callbacks.delete(id);
    this.routeMap.delete(id);
  }

  tryReconnect(): void {
    if (this.isEnded) return;
    const obstacle = this.#obstacle();
    if (obstacle) {
      CCLog('no reconnect:', obstacle);
      return;
    }
    if (!this.viewManage.valid) {
      CCLog('no reconnect: the scene ends');
      this.disconnect();
      return;
    }
    ports.sysError();
    this.isReconnect = true;
    this.viewManage.startShortLoad('网络链接中...');
    this.reconnectAttempts++;
    if (this.reconnectAttempts >= this.maxReconnectAttempts) this.showConnect();
    else this.connect(this.reconnectUrl);
  }

  /** Leaves it to the player when to go on. */
  showConnect(): void {
    ports.sysError();
    if (this.isHide || this.#isAsking) {
      CCLog('no reconnect box:', this.isHide ? 'in the background' : 'it is up');
      return;
    }
    const box = ports.showBox('网络链接异常', '重连', '退出');
    if (!box) {
      // Another box holds the screen: a lost connection must not wait for one that nobody sees.
      if (this.isReconnect) this.#nextAttemptIn(CONNECT_TIME);
      return;
    }
    this.viewManage.endShortLoad();
    this.#connectTimer?.();
    this.#isAsking = true;
    this.isReconnect = true;
    box.cbOk = () => {
      box.remove();
      this.#isAsking = false;
      this.reconnectAttempts = 0;
      this.isReconnect = false;
      this.isHide = false;
      this.disconnect();
      this.tryReconnect();
    };
  }

  disconnect(): void {
    if (this.isReconnect) CCLog('当前链接中,不主动断开连接');
    else this.#drop();
  }

  /** For good: nothing brings this connection back. */
  exit(): void {
    if (this.isEnded) return;
    this.isEnded = true;
    for (const unsubscribe of this.#hostListeners) unsubscribe();
    this.#connectTimer?.();
    this.#drop();
    this.callbacks.clear();
    this.routeMap.clear();
  }

  heartbeat(): void {
    const callback = this.heartBeatCallback;
    this.heartBeatCallback = undefined;
    if (callback) guarded('heart-beat callback', callback);
    this.#heartbeat.answered();
  }

  #obstacle(): string | undefined {
    if (this.isHide) return 'in the background';
    if (this.isReconnect) return 'under way already';
    return this.socket && this.socket.state !== 'closed' ? this.socket.state : undefined;
  }

  #drop(): void {
    this.#awaitsHandshake = false;
    this.socket?.close();
    this.socket = undefined;
    this.#heartbeat.stop();
  }

  #nextAttemptIn(milliseconds: number): void {
    this.#connectTimer?.();
    this.#connectTimer = after(milliseconds, () => {
      if (this.socket?.state === 'connecting' && milliseconds === CONNECT_TIME) {
        this.#nextAttemptIn(SLOW_TIME);
        return;
      }
      this.isReconnect = false;
      // A server that says nothing is as good as none.
      this.#drop();
      this.tryReconnect();
      this.#endOverlay();
    });
  }

  /** It stays from one attempt to the next: players would not see that nothing reaches the server. */
  #endOverlay(): void {
    if (!this.isReconnect) this.viewManage.endShortLoad();
  }

  #opened(): void {
    this.#nextAttemptIn(HANDSHAKE_TIME);
    this.callbacks.clear();
    this.routeMap.clear();
    this.eventCallback?.(PinusEventCode.EVENT_CONNECT);
    this.#awaitsHandshake = true;
    this.#send(Package.TYPE_HANDSHAKE, Protocol.strencode(JSON.stringify(this.handshakeBuffer)));
  }

  #send(type: number, body?: Uint8Array): void {
    this.socket?.send(Package.encode(type, body));
  }

  #received(data: Uint8Array): void {
    const frame = Package.decode(data);
    if (!frame) {
      CCWarn('a damaged package');
      return;
    }
    this.#heartbeat.traffic();
    const body = frame.body ?? new Uint8Array();
    if (frame.type === Package.TYPE_HANDSHAKE) this.#handshake(body);
    else if (frame.type === Package.TYPE_HEARTBEAT) this.heartbeat();
    else if (frame.type === Package.TYPE_DATA) this.#message(Message.decode(body));
    else if (frame.type === Package.TYPE_KICK) this.#kicked(body);
  }

  #handshake(body: Uint8Array): void {
    if (!this.#awaitsHandshake) return;
    const reply = readHandshake(Protocol.strdecode(body));
    if (!reply) {
      CCWarn('handshake failed');
      // The next attempt follows in its time.
      this.#drop();
      return;
    }
    this.#awaitsHandshake = false;
    this.codec.learn(reply.dict);
    this.#send(Package.TYPE_HANDSHAKE_ACK);
    this.#heartbeat.start(reply.heartbeat);
    // Only now the attempt has succeeded: a server that drops every connection at once must lead to the box too.
    this.#connectTimer?.();
    this.reconnectAttempts = 0;
    this.isReconnect = false;
    this.#endOverlay();
    this.readyCallback?.();
  }

  #message(message: PinusMessage | null): void {
    if (message?.type === Message.TYPE_PUSH) this.#push(message);
    else if (message?.type === Message.TYPE_RESPONSE) this.#response(message);
    else CCWarn('a damaged message');
  }

  #push(message: PinusMessage): void {
    const name = this.codec.nameOf(message);
    const body = name && this.codec.decode(name, message);
    if (body) this.pushCallback?.(name, { body });
  }

  #response(message: PinusMessage): void {
    const callback = this.callbacks.get(message.id);
    const route = this.routeMap.get(message.id);
    // Too late, or answered already.
    if (!callback || !route) return;
    const body = this.codec.decode(route, message);
    // One that can't be read counts as lost: the request's time-out reports it.
    if (!body) return;
    this.clearCallback(message.id);
    guarded(`reply of ${route}`, callback, body);
  }

  #kicked(body: Uint8Array): void {
    const reason = readKick(Protocol.strdecode(body));
    CCWarn('kicked by the server:', reason);
    this.exit();
    this.kickCallback?.(reason);
  }

  #listenToHost(): (() => void)[] {
    const { life, network, kind } = host;
    const onShow = life.onShow(() => {
      this.isHide = false;
      this.tryReconnect();
      this.#heartbeat.wake();
    });
    const onHide = life.onHide(() => {
      this.isHide = true;
    });
    // Browsers only guess, and a wrong guess would raise the box.
    if (kind !== 'wechat') return [onShow, onHide];
    const onChange = network.onChange(connected => {
      CCLog('network changed:', connected);
      if (connected) this.tryReconnect();
      else this.showConnect();
    });
    return [onShow, onHide, onChange];
  }
}
