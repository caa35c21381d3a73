import { type Fields, string, uint32 } from './fields';

/**
 * Closes every request: the client's clock in milliseconds modulo 1,000,000 and the signature of the
 * whole record. The connection fills both in.
 */
export const stamp = { _time: uint32(98), _sign: string(99) };

/** Closes every reply: without an `errorCode`, or with 0, the request succeeded. */
export const status = { errorCode: uint32(98), errorMsg: string(99) };

type NoFields = Record<never, never>;

export interface Route<Q extends Fields = Fields, P extends Fields = Fields> {
  readonly request: Q;
  readonly reply: P;
}

/**
 * What a route takes and what it answers. Numbers of request fields are the server's; a reply is ours to
 * extend with the next free number.
 */
export function route<Q extends Fields = NoFields, P extends Fields = NoFields>(
  request = {} as Q,
  reply = {} as P,
): Route<Q, P> {
  return { request, reply };
}

export interface Handler<N extends string = string, R extends Record<string, Route> = Record<string, Route>> {
  readonly name: N;
  readonly routes: R;
}

export function handler<const N extends string, R extends Record<string, Route>>(
  name: N,
  routes: R,
): Handler<N, R> {
  return { name, routes };
}
