import { afterEach, beforeEach, vi } from 'vitest';

/** In each test of the file time passes by hand alone, and what the program tells is not printed. */
export function useFakeTime(now?: Date): void {
  beforeEach(() => {
    vi.useFakeTimers(now && { now });
    for (const level of ['info', 'warn', 'error'] as const) {
      vi.spyOn(console, level).mockImplementation(() => {});
    }
  });
  afterEach(() => {
    vi.useRealTimers();
    vi.restoreAllMocks();
  });
}

/** Longer than any limit. */
export const settle = () => vi.advanceTimersByTimeAsync(1_300_000);
