/**
 * An unsigned 64-bit value: a plain number as long as that is exact, else its two 32-bit halves.
 * Unique keys of items are such values and must keep every bit.
 */
export type Uint64 = number | Halves;

interface Halves {
  readonly low: number;
  readonly high: number;
}

const HIGH = 2 ** 32;

export function isHalves(value: unknown): value is Halves {
  return (
    typeof value === 'object' &&
    value !== null &&
    Number.isInteger((value as Halves).low) &&
    Number.isInteger((value as Halves).high)
  );
}

/** Unsigned value of two halves, each read as 32 unsigned bits. */
function fromHalves(low: number, high: number): Uint64 {
  const value = (high >>> 0) * HIGH + (low >>> 0);
  return value <= Number.MAX_SAFE_INTEGER ? value : { low: low >>> 0, high: high >>> 0 };
}

/** A whole number, decimal text or halves as an unsigned 64-bit value; 0 for anything else. */
export function toUint64(value: unknown): Uint64 {
  if (isHalves(value)) return fromHalves(value.low, value.high);
  const bits = BigInt.asUintN(64, toBigInt(value));
  return fromHalves(Number(bits & 0xffffffffn), Number(bits >> 32n));
}

/** The nearest number; exact below 2^53. */
export function uint64ToNumber(value: Uint64): number {
  return typeof value === 'number' ? value : (value.high >>> 0) * HIGH + (value.low >>> 0);
}

/** The same of a key in JSON, where it may be a text. */
export const keyToNumber = (key: unknown): number => uint64ToNumber(toUint64(key));

export function uint64ToText(value: Uint64): string {
  if (typeof value === 'number') return String(value);
  return String((BigInt(value.high >>> 0) << 32n) | BigInt(value.low >>> 0));
}

function toBigInt(value: unknown): bigint {
  if (typeof value === 'string') return BigInt(/^\s*-?\d+/.exec(value)?.[0].trim() ?? 0);
  const number = Math.trunc(Number(value));
  return Number.isFinite(number) ? BigInt(number) : 0n;
}
