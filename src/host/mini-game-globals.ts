import { steadyClock } from './steady-clock';
import { Utf8Decoder } from './utf8-decoder';

/**
 * What libraries expect of every place and mini-game hosts lack. Comes before all other imports: libraries look around
 * as soon as they are loaded.
 */
const missing: Record<string, () => unknown> = {
  navigator: () => ({ userAgent: '' }),
  performance: () => ({ now: steadyClock() }),
  TextDecoder: () => Utf8Decoder,
};

for (const [name, make] of Object.entries(missing)) {
  if (!(name in globalThis)) Object.defineProperty(globalThis, name, { value: make(), configurable: true });
}
