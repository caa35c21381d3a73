import type { World } from './feature';
import type { ServerClock } from './hand-clock';

/** What happens later, with data that can be kept as JSON. By then it may no longer be wanted: it looks for itself. */
export interface Timer<T> {
  readonly name: string;
  run(world: World, data: T): void;
}

/** A timer that has been set. */
export interface Waiting {
  /** Milliseconds since 1970. */
  at: number;
  name: string;
  data: unknown;
}

/** Milliseconds between two looks at the clock at most: that of a machine can be set. */
const LOOK = 60_000;

const timers = new Map<string, Timer<never>>();

export function timer<T>(name: string, run: Timer<T>['run']): Timer<T> {
  if (timers.has(name)) throw new Error(`there are two timers ${name}`);
  const made = { name, run };
  timers.set(name, made);
  return made;
}

/** All timers of a server. They end with it, and go on with the next one that has its data. */
export class Timers {
  #stop = () => {};
  #isClosed = false;

  constructor(
    private readonly clock: ServerClock,
    readonly waiting: Waiting[],
    private readonly run: (name: string, run: (world: World) => void) => void,
  ) {
    this.#await();
  }

  after<T>(seconds: number, { name }: Timer<T>, data: T): void {
    this.waiting.push({ at: this.clock.now() + seconds * 1000, name, data });
    this.waiting.sort((a, b) => a.at - b.at);
    this.#await();
  }

  /** When the first of them is due. */
  get next(): number | undefined {
    return this.waiting[0]?.at;
  }

  close(): void {
    this.#isClosed = true;
    this.#stop();
  }

  #await(): void {
    this.#stop();
    const [next] = this.waiting;
    if (!next || this.#isClosed) return;
    // Part of a millisecond can be too little to move the clock: the timer would never be due.
    const left = Math.ceil(next.at - this.clock.now());
    this.#stop = this.clock.after(Math.min(left, LOOK), () => this.runDue());
  }

  runDue(): void {
    const now = this.clock.now();
    // What they set in turn is for the next time.
    const due = this.waiting.filter(({ at }) => at <= now);
    this.waiting.splice(0, due.length);
    for (const { name, data } of due) {
      const known = timers.get(name);
      if (known) this.run(name, world => known.run(world, data as never));
    }
    this.#await();
  }
}
