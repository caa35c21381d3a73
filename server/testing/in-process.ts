/*
 * Carries sockets and web requests between a client and a `GameServer` in one process. What goes
 * to the server is scheduled on the server's side of the hand clock, what comes back on the
 * device's side, so both arrive only as a test moves the time. Each new socket or web request
 * first takes a planned fault from `server.faults` and acts it out, such as a delay, a cut or
 * silence.
 */
import type { Answer } from '#host/answer';
import type { HttpReply, HttpRequest, Network } from '#host/host';
import { guardedSocket } from '#host/socket';
import type { Session } from '../connection/session';
import { answerWeb } from '../connection/web-routes';
import { HandClock } from '../hand-clock';
import { GameServer } from '../server';
import { nextTime } from '../time-of-day';

/** Milliseconds on the way between device and server. */
const LATENCY = 1;

export interface InProcess {
  readonly server: GameServer;
  readonly clock: HandClock;
  /** For the host of the client; time passes on it only with the clock. */
  readonly network: Network;
}

/** Server and client in one process: the same bytes as over a wire, and time by hand. */
export function startServerInProcess({ seed, at }: { seed?: number; at?: string } = {}): InProcess {
  const clock = new HandClock();
  // `nextTime` counts in seconds and the clock in milliseconds.
  if (at) clock.setServerTime(nextTime(at, clock.server.now() / 1000) * 1000);
  const server = new GameServer({ seed, clock: clock.server, passwordCost: 2 });
  return { server, clock, network: networkTo(server, clock) };
}

function networkTo(server: GameServer, { device, server: there }: HandClock): Network {
  const { faults } = server;

  const connect: Network['connect'] = (_url, events) =>
    guardedSocket(events, client => {
      const fault = faults.take('connect');
      const delay = typeof fault === 'object' && 'delay' in fault ? fault.delay : LATENCY;
      const link = {
        // A copy, so that the sender can use its buffer again while the bytes are on their way.
        send: (data: Uint8Array) => device.after(LATENCY, () => client.message(data.slice())),
        close: () => device.after(LATENCY, client.close),
      };
      // Undefined until the server has taken the connection, and for good after `cut` or
      // `silence`; what the client sends in that state reaches nobody.
      let session: Session | undefined;
      let stopOpening = () => {};
      if (fault === 'cut') device.after(LATENCY, () => client.error({ errMsg: 'connection refused' }));
      else if (fault !== 'silence') {
        // With a delay of 500 the server has its session at 500 ms and the client hears of it at
        // 501.
        stopOpening = there.after(delay, () => {
          session = server.connect(link);
          device.after(LATENCY, client.open);
        });
      }
      return {
        send(data) {
          const bytes = data.slice();
          there.after(LATENCY, () => session?.receive(bytes));
        },
        close() {
          // A socket closed before it has opened must not leave a session behind on the server.
          stopOpening();
          there.after(LATENCY, () => session?.closed());
        },
      };
    });

  const post = ({ url, body = '{}', timeout = 60_000 }: HttpRequest): Promise<Answer<HttpReply<string>>> =>
    new Promise(resolve => {
      const stopTimer = device.after(timeout, () =>
        resolve({ ok: false, error: { errMsg: 'timeout', timedOut: true } }),
      );
      const answer = (reply: Answer<HttpReply<string>>) =>
        device.after(LATENCY, () => {
          // Stopped on arrival, not on sending: a reply still on its way can lose to the timeout.
          // The promise then keeps the timeout, though the server has done what was asked.
          stopTimer();
          resolve(reply);
        });
      const route = url.slice(url.lastIndexOf('/') + 1);
      const fault = faults.take(`web/${route}`);
      const delay = typeof fault === 'object' && 'delay' in fault ? fault.delay : LATENCY;
      there.after(delay, () => {
        // The server does not handle the request, and only the timeout ends the wait; after `cut`
        // the client learns of it at once instead.
        if (fault === 'drop' || fault === 'silence') return;
        if (fault === 'cut') {
          answer({ ok: false, error: { errMsg: 'connection reset' } });
          return;
        }
        const isRefused = typeof fault === 'object' && 'refuse' in fault;
        const reply = isRefused
          ? { code: fault.refuse, msg: 'refused' }
          : answerWeb(server, route, JSON.parse(body));
        const text = JSON.stringify(reply);
        // A refusal, too, comes with status 200, its code in the body. `garble` takes away the
        // first character, so that an object is no longer valid JSON, but the server has handled
        // the request all the same.
        answer({ ok: true, value: { status: 200, body: fault === 'garble' ? text.slice(1) : text } });
      });
    });

  return {
    connect,
    request: post,
    requestBytes: () => Promise.resolve({ ok: false, error: { errMsg: 'the server has no files' } }),
    type: () => 'wifi',
    onChange: () => () => {},
  };
}
