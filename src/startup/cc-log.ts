import { formatLog } from './c-util';

export function CCLog(message: unknown, ...values: unknown[]): void {
  console.info(`info ${formatLog()} ${asText(message)}`, ...values);
}

export function CCWarn(message: unknown, ...values: unknown[]): void {
  console.warn(`warn ${formatLog()} ${asText(message)}`, ...values);
}

export function CCError(message: unknown, ...values: unknown[]): void {
  console.error(`error ${formatLog()} ${asText(message)}`, ...values);
}

/** Switched off: the calls mark what is worth seeing while their feature is worked on. */
export function CCDebug(_message: unknown, ..._values: unknown[]): void {}

/** Logging must not fail, not even on a record that refuses to become a text. */
function asText(message: unknown): string {
  try {
    return String(message);
  } catch {
    return Object.prototype.toString.call(message);
  }
}
