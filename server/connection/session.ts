/*
 * Runs the server's half of a pinus connection: handshake, acknowledgement, heart-beats, then
 * requests and pushes. Bytes come in through `receive`, which sorts frames by type; a request is
 * decoded, answered by the desk and encoded again. What goes out passes through `#transmit`, where
 * planned faults strike. Requests are taken only after the client has acknowledged the handshake.
 * However a session ends, it goes through `closed`, which tells the desk once.
 */
import { Message, Package, Protocol } from '#messages/pinus';
import { clientProtos, normalizeRoute, serverProtos } from '#messages/protos';
import { type PushName, type PushOf, pushes } from '#messages/pushes';
import { handlers, type RouteName } from '#messages/routes';
import type { ServerClock } from '../hand-clock';
import { onceDone } from '../journal';
import type { Player } from '../players';
import type { Random } from '../random';
import type { Fault, Faults } from './faults';

/** The server's end of a socket. */
export interface Link {
  send(data: Uint8Array): void;
  close(): void;
}

interface Desk {
  readonly clock: ServerClock;
  readonly random: Random;
  readonly faults: Faults;
  answer(session: Session, route: RouteName, body: object): object;
  left(session: Session): void;
}

/** Seconds. */
const HEARTBEAT = 10;
/** So many heart-beats without a word, and the client is gone. */
const PATIENCE = 3;

const WILD = [0, 1, 999_999, 2 ** 31, 2 ** 32 - 1] as const;

const routes = handlers.flatMap(({ name, routes }) => Object.keys(routes).map(method => `${name}.${method}`));
/**
 * Codes count from 1, routes first and pushes after them. The client learns them from `dict` in
 * the handshake, so both ends agree even when the order changes.
 */
const codes = new Map([...routes, ...Object.keys(pushes)].map((name, index) => [name, index + 1]));
const names = new Map([...codes].map(([name, code]) => [code, name]));

/**
 * Pushes have codes in the same table, but a client may not ask for one.
 */
function isRoute(name: string | undefined): name is RouteName {
  return name !== undefined && codes.has(name) && !Object.hasOwn(pushes, name);
}

const HANDSHAKE = encodeJson(Package.TYPE_HANDSHAKE, {
  code: 200,
  sys: { heartbeat: HEARTBEAT, dict: Object.fromEntries(codes) },
});

function encodeJson(type: number, record: object): Uint8Array {
  return Package.encode(type, Protocol.strencode(JSON.stringify(record)));
}

/** One connection, from its handshake to its end. */
export class Session {
  player: Player | undefined;
  token = '';

  #isReady = false;
  #isSilent = false;
  #isClosed = false;
  #isHeard = true;
  #stopWatch: () => void;

  constructor(
    private readonly link: Link,
    private readonly desk: Desk,
  ) {
    this.#stopWatch = this.#watch();
  }

  receive(data: Uint8Array): void {
    const frame = Package.decode(data);
    if (this.#isClosed) return;
    this.#isHeard = true;
    if (frame?.type === Package.TYPE_HANDSHAKE) this.#transmit(HANDSHAKE, this.desk.faults.take('handshake'));
    else if (frame?.type === Package.TYPE_HANDSHAKE_ACK) this.#begin();
    else if (frame?.type === Package.TYPE_HEARTBEAT) this.#beat();
    else if (frame?.type === Package.TYPE_DATA && frame.body && this.#isReady) this.#request(frame.body);
    else this.close();
  }

  /**
   * The body is encoded at once, so later changes to the object do not reach the client; only the
   * sending is left to `onceDone`.
   */
  push<N extends PushName>(name: N, body: PushOf<N>): void {
    const bytes = serverProtos[name]!.toBytes(body);
    const message = Message.encode(0, Message.TYPE_PUSH, true, codes.get(name), bytes);
    onceDone(() => this.#sendMessage(message));
  }

  kick(reason: string): void {
    this.#transmit(encodeJson(Package.TYPE_KICK, { reason }));
    this.close();
  }

  close(): void {
    if (this.#isClosed) return;
    // A silent connection keeps its socket open, though for the desk the session is over.
    if (!this.#isSilent) this.link.close();
    this.closed();
  }

  /** The client has gone. */
  closed(): void {
    if (this.#isClosed) return;
    // Set before the desk hears of it, so that nothing more is sent and a second call does
    // nothing.
    this.#isClosed = true;
    this.#stopWatch();
    this.desk.left(this);
  }

  #begin(): void {
    this.#isReady = true;
    this.#beat();
  }

  #beat(): void {
    this.#transmit(Package.encode(Package.TYPE_HEARTBEAT), this.desk.faults.take('heartbeat'));
  }

  #request(bytes: Uint8Array): void {
    const message = Message.decode(bytes);
    const route = typeof message?.route === 'number' ? names.get(message.route) : message?.route;
    const name = normalizeRoute(route ?? '');
    const decoded = isRoute(route) ? clientProtos[name]!.decode(message!.body) : undefined;
    if (!isRoute(route) || !decoded || 'error' in decoded) {
      this.close();
      return;
    }
    // Taken only after the request has proved readable, so a broken one uses up no planned fault.
    const fault = this.desk.faults.take(route, 'any request');
    const isRefused = typeof fault === 'object' && 'refuse' in fault;
    // A refusal never reaches the desk. With other faults the desk has done its work before the
    // answer is spoilt.
    const reply = isRefused ? { errorCode: fault.refuse } : this.desk.answer(this, route, decoded.value);
    if (message!.type !== Message.TYPE_REQUEST) return;
    const answer = serverProtos[name]!.toBytes(fault === 'wild' ? this.#wild(reply) : reply);
    this.#sendMessage(Message.encode(message!.id, Message.TYPE_RESPONSE, false, undefined, answer), fault);
  }

  #sendMessage(message: Uint8Array, fault?: Fault): void {
    this.#transmit(Package.encode(Package.TYPE_DATA, message), fault);
  }

  #transmit(data: Uint8Array, fault?: Fault): void {
    // Closing sets the flag that the check below reads, so the data is not sent either.
    if (fault === 'cut') this.close();
    if (fault === 'silence') this.#isSilent = true;
    if (fault === 'drop' || this.#isSilent || this.#isClosed) return;
    if (typeof fault === 'object' && 'delay' in fault) {
      // Sent later without a fault, but checked again: if the session has ended by then, nothing
      // goes out.
      this.desk.clock.after(fault.delay, () => this.#transmit(data));
      return;
    }
    this.link.send(fault === 'garble' ? this.#garbled(data) : data);
    if (fault === 'twice') this.link.send(data);
  }

  #garbled(data: Uint8Array): Uint8Array {
    const { random } = this.desk;
    // `map` makes a copy, which leaves the shared `HANDSHAKE` bytes intact for other sessions.
    return data.map(byte => (random.below(4) === 0 ? random.below(256) : byte));
  }

  /**
   * Rebuilds the answer with its numbers replaced; keys, strings and booleans stay. { id: 7, name:
   * 'a' } may become { id: 999999, name: 'a' }.
   */
  #wild<T>(value: T): T {
    const { random } = this.desk;
    if (typeof value === 'number') return random.pick(WILD) as T;
    if (Array.isArray(value)) return value.map(each => this.#wild(each)) as T;
    if (typeof value !== 'object' || value === null) return value;
    return Object.fromEntries(Object.entries(value).map(([key, each]) => [key, this.#wild(each)])) as T;
  }

  /**
   * Looks every 30 seconds whether anything was heard since the last look. A client that never
   * speaks passes the first look, as `#isHeard` starts out true, and is closed at 60 seconds.
   */
  #watch(): () => void {
    return this.desk.clock.after(HEARTBEAT * PATIENCE * 1000, () => {
      if (!this.#isHeard) this.close();
      else this.#stopWatch = this.#watch();
      this.#isHeard = false;
    });
  }
}
