import type { ClockSource } from '#startup/clock';
import type { Timers } from '#startup/connection/timers';

/** The server's own time, in milliseconds since 1970, and its timers. */
export interface ServerClock extends Timers {
  now(): number;
}

interface Timer {
  readonly at: number;
  readonly callback: () => void;
}

/** The time of one machine; its timers stand still while it sleeps. */
class Timeline implements Timers {
  passed = 0;
  #timers: Timer[] = [];

  after(milliseconds: number, callback: () => void): () => void {
    const timer = { at: this.passed + Math.max(0, milliseconds), callback };
    this.#timers.push(timer);
    return () => {
      this.#timers = this.#timers.filter(other => other !== timer);
    };
  }

  get waiting(): number {
    return this.#timers.length;
  }

  /** Of two that are due together, the older one. */
  next(): Timer | undefined {
    let next: Timer | undefined;
    for (const timer of this.#timers) if (!next || timer.at < next.at) next = timer;
    return next;
  }

  run(timer: Timer): void {
    this.#timers = this.#timers.filter(other => other !== timer);
    timer.callback();
  }
}

/** Time by hand for a device and a server in one process. Only the device sleeps, and only its clock is ever wrong. */
export class HandClock {
  #device = new Timeline();
  #server = new Timeline();
  #deviceWall: number;
  #serverStart: number;

  constructor(start = Date.UTC(2025, 5, 2, 2)) {
    this.#deviceWall = start;
    this.#serverStart = start;
  }

  readonly device: ClockSource & Timers = {
    wall: () => this.#deviceWall,
    steady: () => this.#device.passed,
    after: (milliseconds, callback) => this.#device.after(milliseconds, callback),
  };

  readonly server: ServerClock = {
    now: () => this.#serverStart + this.#server.passed,
    after: (milliseconds, callback) => this.#server.after(milliseconds, callback),
  };

  /** Timers of the device that have not run yet. */
  get waiting(): number {
    return this.#device.waiting;
  }

  advance(milliseconds: number): void {
    this.#run(milliseconds, [this.#server, this.#device]);
  }

  /** The device sleeps; what reaches it meanwhile waits for its waking. */
  sleep(milliseconds: number): void {
    this.#run(milliseconds, [this.#server]);
  }

  setDeviceTime(time: number): void {
    this.#deviceWall = time;
  }

  setServerTime(time: number): void {
    this.#serverStart = time - this.#server.passed;
  }

  #run(milliseconds: number, awake: Timeline[]): void {
    let left = milliseconds;
    for (;;) {
      const [first] = awake
        .map(machine => ({ machine, timer: machine.next() }))
        .filter(entry => entry.timer !== undefined)
        .map(({ machine, timer }) => ({ machine, timer: timer!, wait: timer!.at - machine.passed }))
        .sort((a, b) => a.wait - b.wait);
      if (!first || first.wait > left) break;
      this.#pass(first.wait, awake);
      left -= first.wait;
      first.machine.run(first.timer);
    }
    this.#pass(left, awake);
  }

  #pass(milliseconds: number, awake: Timeline[]): void {
    for (const machine of awake) machine.passed += milliseconds;
    this.#deviceWall += milliseconds;
  }
}
