import { steadyClock } from './steady-clock';
import { Utf8Decoder } from './utf8-decoder';

/**
 * What the program and its libraries expect of every place, and some lack. Comes before all other imports: libraries look
 * around as soon as they are loaded. `tsconfig.mini-games.json` tells the check of types what there is afterwards.
 */
function fill(place: object, missing: Record<string, unknown>): void {
  for (const name of Object.keys(missing)) {
    if (name in place) continue;
    Object.defineProperty(place, name, { value: missing[name], configurable: true, writable: true });
  }
}

// Mini-game hosts have no page.
fill(globalThis, {
  navigator: { userAgent: '' },
  // Made only where it is missing, as it keeps running.
  get performance() {
    return { now: steadyClock() };
  },
  TextDecoder: Utf8Decoder,
  Intl: {},
});

// The engine of iOS 15 lacks the newer methods.
type List = unknown[];
const methods = {
  at(this: List, index: number) {
    return this[index < 0 ? this.length + index : index];
  },
  findLast(this: List, isWanted: (member: unknown, index: number, list: List) => unknown) {
    return this[this.findLastIndex(isWanted)];
  },
  findLastIndex(this: List, isWanted: (member: unknown, index: number, list: List) => unknown) {
    let index = this.length - 1;
    while (index >= 0 && !isWanted(this[index], index, this)) index--;
    return index;
  },
  toReversed(this: List) {
    return this.slice().reverse();
  },
  toSorted(this: List, compare?: (a: unknown, b: unknown) => number) {
    return this.slice().sort(compare);
  },
  toSpliced(this: List, ...change: [start: number, deleted: number, ...added: List]) {
    const copy = this.slice();
    copy.splice(...change);
    return copy;
  },
  with(this: List, index: number, member: unknown) {
    const copy = this.slice();
    copy[index < 0 ? this.length + index : index] = member;
    return copy;
  },
};
const numbers = Object.getPrototypeOf(Uint8Array.prototype);
for (const list of [Array.prototype, numbers]) fill(list, methods);
fill(Object, {
  hasOwn: (object: object, key: PropertyKey) => Object.getOwnPropertyDescriptor(object, key) !== undefined,
});
