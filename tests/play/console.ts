import { formatWithOptions } from 'node:util';
import { onTestFailed, onTestFinished, vi } from 'vitest';
import { nameAssetFaults } from '../game-bundles';

/** Errors that the program has logged and no test has looked at. */
export class ErrorLog {
  readonly all: string[] = [];
  /** A failed test shows them: they tell what the server has refused. */
  readonly #warnings: string[] = [];
  #unseen: string[] = [];

  /** What matches `expected` is part of the test. `PLAY_LOG=1` shows everything that the program tells. */
  constructor(readonly expected?: RegExp) {
    const spies = (['info', 'warn', 'error'] as const).map(level => {
      const print = console[level];
      return vi.spyOn(console, level).mockImplementation((...values) => {
        if (process.env.PLAY_LOG) print(...values);
        if (level === 'info') return;
        const text = formatWithOptions({ depth: 3 }, ...values);
        if (level === 'error') this.#note(text);
        else this.#warnings.push(text);
      });
    });
    onTestFinished(() => {
      for (const spy of spies) spy.mockRestore();
      this.check();
    });
    nameAssetFaults();
    onTestFailed(() => {
      if (this.#warnings.length > 0) console.warn(this.#warnings.join('\n'));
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
