import { localTime } from '../clock';
import { after, limit } from './timers';

/** How long a server gets to prove itself after the device slept. */
const PROOF = 3000;

/** Notices a server that has gone without a word. All times are milliseconds. */
export class Heartbeat {
  /** 0 switches the heart-beat off. */
  heartbeatInterval = 0;
  heartbeatTimeout = 0;
  /** When traffic is due at the latest. */
  nextHeartbeatTimeout = 0;
  readonly gapThreshold = 100;

  #beat: (() => void) | undefined;
  #check: (() => void) | undefined;

  constructor(
    private readonly send: () => void,
    private readonly gone: () => void,
  ) {}

  /** Most servers beat first, others wait for us. */
  start(interval: number): void {
    this.stop();
    this.heartbeatInterval = interval;
    this.heartbeatTimeout = interval * 2;
    this.traffic();
    this.answered();
  }

  stop(): void {
    this.#beat?.();
    this.#check?.();
    this.#beat = undefined;
    this.#check = undefined;
    this.heartbeatInterval = 0;
    this.heartbeatTimeout = 0;
  }

  /** Whatever the server sends proves that it is there. */
  traffic(): void {
    if (this.heartbeatTimeout > 0) this.nextHeartbeatTimeout = localTime() + this.heartbeatTimeout;
  }

  answered(): void {
    if (this.heartbeatInterval === 0) return;
    this.#check?.();
    this.#check = undefined;
    this.#beat ??= after(this.heartbeatInterval, () => this.#ask(this.heartbeatTimeout));
  }

  /** After a sleep the socket may look open while the server has long dropped it. */
  wake(): void {
    if (this.heartbeatInterval === 0 || localTime() < this.nextHeartbeatTimeout) return;
    this.#beat?.();
    this.#ask(PROOF);
  }

  #ask(timeout: number): void {
    this.#beat = undefined;
    this.send();
    this.#expect(timeout);
  }

  #expect(timeout: number): void {
    this.nextHeartbeatTimeout = localTime() + timeout;
    this.#watch(timeout);
  }

  #watch(milliseconds: number): void {
    this.#check?.();
    this.#check = limit(milliseconds, () => {
      const left = this.nextHeartbeatTimeout - localTime();
      if (left > this.gapThreshold) this.#watch(left);
      else this.gone();
    });
  }
}
