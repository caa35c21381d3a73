/*
 * Plays a person against a `GameServer` without the client's request layer: frames are encoded
 * here and handed straight to a session. The constructor goes through handshake, acknowledgement
 * and login in this order and then keeps a heartbeat going. What the session sends arrives in
 * `#receive`, which keeps the latest response for `ask` and gathers the pushes for `heard`.
 */
import { Message, Package, type PinusMessage, Protocol } from '#messages/pinus';
import type { PushName, PushOf } from '#messages/pushes';
import type { ReplyOf, RouteName } from '#messages/routes';
import { readHandshake } from '#startup/connection/handshake';
import { MessageCodec } from '#startup/connection/message-codec';
import type { Body } from '#startup/game-api';
import { RECOMMENDED } from '../areas';
import type { Session } from '../connection/session';
import type { Player } from '../players';
import type { InProcess } from './in-process';

/** Milliseconds; the server gives up on who says nothing for three times as long. */
const BEAT = 10_000;

/** Another person on the same server, for tests: no screen, only what he asks and is told. His answers come at once. */
export class Friend {
  readonly player: Player;
  readonly #codec = new MessageCodec();
  readonly #token: string;
  readonly #session: Session;
  #pushes: { name: string; body: object }[] = [];
  #reply: PinusMessage | undefined;
  #isHere = true;

  constructor({ server, clock }: Pick<InProcess, 'server' | 'clock'>, name: string, serverId = RECOMMENDED) {
    const { id: userId, token } = server.accounts.signIn(name, name)!;
    this.#token = token;
    this.#session = server.connect({ send: data => this.#receive(data), close: () => this.leave() });
    this.#session.receive(Package.encode(Package.TYPE_HANDSHAKE, Protocol.strencode('{}')));
    this.#session.receive(Package.encode(Package.TYPE_HANDSHAKE_ACK));
    this.ask('connector.loginHandler.login', { userId, token, serverId });
    // `ask` does not throw on a refusal, so a failed login shows only here, as a session without a
    // player.
    const { player } = this.#session;
    if (!player) throw new Error(`${name} could not log in`);
    this.player = player;
    const beat = () => {
      if (!this.#isHere) return;
      this.#session.receive(Package.encode(Package.TYPE_HEARTBEAT));
      // Each beat sets the next one, so they come only as the clock moves. After `leave` the next
      // beat finds `#isHere` false and the chain ends.
      clock.server.after(BEAT, beat);
    };
    beat();
  }

  /** What the server answers, also where it refuses. */
  readonly ask = <R extends RouteName>(route: R, body: Body<R>): ReplyOf<R> & { errorCode?: number } => {
    // Cleared first, so that the response to an earlier request cannot pass for this one's.
    this.#reply = undefined;
    // The same number does for all requests, because the response has to be there when `receive`
    // returns.
    this.#session.receive(Package.encode(Package.TYPE_DATA, this.#codec.encode(1, route, body, this.#token)));
    const reply = this.#reply && this.#codec.decode(route, this.#reply);
    if (!reply) throw new Error(`no answer to ${route}`);
    return reply as ReplyOf<R>;
  };

  /** All that he has been told by this name. */
  readonly heard = <N extends PushName>(name: N): PushOf<N>[] =>
    this.#pushes.filter(push => push.name === name).map(({ body }) => body as PushOf<N>);

  leave(): void {
    this.#isHere = false;
    this.#session.closed();
  }

  #receive(data: Uint8Array): void {
    const frame = Package.decode(data);
    if (!frame?.body) return;
    if (frame.type === Package.TYPE_HANDSHAKE)
      this.#codec.learn(readHandshake(Protocol.strdecode(frame.body))?.dict ?? []);
    if (frame.type !== Package.TYPE_DATA) return;
    const message = Message.decode(frame.body);
    // Kept undecoded: the route that decoding needs is known in `ask`.
    if (message?.type === Message.TYPE_RESPONSE) this.#reply = message;
    // Pushes without a name are dropped; one whose body decodes to nothing counts as an empty
    // object.
    const name = message && this.#codec.nameOf(message);
    if (message?.type === Message.TYPE_PUSH && name)
      this.#pushes.push({ name, body: this.#codec.decode(name, message) ?? {} });
  }
}
