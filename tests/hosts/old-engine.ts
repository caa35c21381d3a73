/** A script that takes away what the engine of iOS 15 lacks, and what some hosts leave out. */
export const OLD_ENGINE = `{
  const numbers = Object.getPrototypeOf(Uint8Array.prototype);
  const newer = ['at', 'findLast', 'findLastIndex', 'toReversed', 'toSorted', 'toSpliced', 'with'];
  for (const type of [Array.prototype, numbers, String.prototype]) for (const name of newer) delete type[name];
  delete Object.hasOwn;
  delete globalThis.Intl;
}`;
