import { posix } from 'node:path';
import { createContext, runInContext } from 'node:vm';
import type { ByteDanceApi, WeChatApi } from '#host/mini-game-api';
import { OLD_ENGINE } from '#tests/hosts/old-engine';

/** The object of a mini-game host, under its own name. */
export interface HostObject {
  wx?: WeChatApi;
  tt?: ByteDanceApi;
}

const FRAME = 1000 / 60;

/**
 * Runs programs as mini-game hosts do: besides their object there are the language, `require`, timers and a console, but
 * nothing of a browser, and no text can become code.
 */
export function bareContext(files: ReadonlyMap<string, Buffer>, host: HostObject) {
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
  runInContext(OLD_ENGINE, context);
  const modules = new Map<string, { exports: unknown }>();
  /** Each script runs once; what it exports is there for those that ask later. */
  const run = (path: string): unknown => {
    const known = modules.get(path);
    if (known) return known.exports;
    const code = files.get(path);
    if (!code) throw new Error(`no script ${path}`);
    const module = { exports: {} };
    modules.set(path, module);
    const script = `(function (require, module, exports) {${code}\n})`;
    const require = (other: string) => run(posix.join(posix.dirname(path), other));
    runInContext(script, context, { filename: path })(require, module, module.exports);
    return module.exports;
  };
  return {
    run,
    globals,
    /** What the program has complained of. */
    errors,
    end() {
      for (const timer of timers) clearTimeout(timer);
    },
  };
}
