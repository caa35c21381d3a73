import { formatWithOptions } from 'node:util';
import { onTestFinished, vi } from 'vitest';

/** Errors that the program has logged and no test has looked at. */
export class ErrorLog {
  readonly all: string[] = [];
  #unseen: string[] = [];

  /** What matches `expected` is part of the test. `PLAY_LOG=1` shows everything that the program tells. */
  constructor(readonly expected?: RegExp) {
    const spies = (['info', 'warn', 'error'] as const).map(level => {
      const print = console[level];
      return vi.spyOn(console, level).mockImplementation((...values) => {
        if (process.env.PLAY_LOG) print(...values);
        if (level === 'error') this.#note(formatWithOptions({ depth: 3 }, ...values));
      });
    });
    onTestFinished(() => {
      for (const spy of spies) spy.mockRestore();
      this.check();
    });
  }

  check(): void {
    const unseen = this.#unseen.splice(0);
    if (unseen.length > 0) throw new Error(`the program reported:\n${unseen.join('\n')}`);
  }

  #note(error: string): void {
    this.all.push(error);
    if (!this.expected?.test(error)) this.#unseen.push(error);
  }
}
