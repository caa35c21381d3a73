// What mini-game hosts have besides the language, once `fill-gaps.ts` has run: all that the game may use outside
// `painter/` and `browser.ts`. Only the check of types by `tsconfig.mini-games.json` reads this.
import type { Host } from './host';

export declare function browserHost(): Host;

declare global {
  type Timer = { readonly timer: unique symbol };
  function setTimeout(callback: (...nothing: never[]) => void, milliseconds?: number): Timer;
  function clearTimeout(timer: Timer | undefined): void;
  function setInterval(callback: () => void, milliseconds: number): Timer;
  const console: Record<'log' | 'info' | 'warn' | 'error', (...values: unknown[]) => void>;
  const performance: { now(): number };
  class TextDecoder {
    constructor(label?: string, options?: { fatal?: boolean; ignoreBOM?: boolean });
    decode(source?: ArrayBuffer | ArrayBufferView): string;
  }
  /** In Node alone. */
  var process: { env: Record<string, string | undefined> } | undefined;
}
