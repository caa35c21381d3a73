import { createContext, runInContext } from 'node:vm';
import type { ByteDanceApi, WeChatApi } from '#host/mini-game-api';

/** The object of a mini-game host, under its own name. */
export interface HostObject {
  wx?: WeChatApi;
  tt?: ByteDanceApi;
}

const FRAME = 1000 / 60;

/**
 * Runs a program as mini-game hosts do: besides their object there are the language, timers and a console, but nothing
 * of a browser, and no text can become code.
 */
export function runBare(code: string, host: HostObject) {
  const timers = new Set<ReturnType<typeof setTimeout>>();
  const keep = (timer: ReturnType<typeof setTimeout>) => {
    timers.add(timer);
    return timer;
  };
  const errors: unknown[][] = [];
  const globals: Record<string, unknown> = {
    ...host,
    console: { info() {}, log() {}, warn() {}, error: (...values: unknown[]) => void errors.push(values) },
    setTimeout: (callback: () => void, delay: number) => keep(setTimeout(callback, delay)),
    clearTimeout,
    setInterval: (callback: () => void, delay: number) => keep(setInterval(callback, delay)),
    clearInterval,
    requestAnimationFrame: (callback: (time: number) => void) =>
      keep(setTimeout(() => callback(performance.now()), FRAME)),
  };
  const context = createContext(globals, { codeGeneration: { strings: false, wasm: false } });
  runInContext(code, context, { filename: 'game.js' });
  return {
    globals,
    /** What the program has complained of. */
    errors,
    end() {
      for (const timer of timers) clearTimeout(timer);
    },
  };
}
