import type { RouteName } from '#messages/routes';

export type Fault =
  /** The answer is lost; what was asked for has been done. */
  | 'drop'
  | 'twice'
  | 'garble'
  /** Every number of the answer is far from what it can be. */
  | 'wild'
  /** The connection ends in place of the answer. */
  | 'cut'
  /** Nothing more is heard on this connection, which stays open. */
  | 'silence'
  | { delay: number }
  /** Nothing is done, and the answer carries this error code. */
  | { refuse: number };

/** `connect` is the opening of the socket. */
export type Place = 'connect' | 'handshake' | 'heartbeat' | `web/${string}` | RouteName | 'any request';

/** What networks and servers do, on demand. */
export class Faults {
  #planned: { place: Place; fault: Fault; times: number }[] = [];

  /** From now on, the next so many answers at this place go wrong. */
  plan(place: Place, fault: Fault, times = 1): void {
    this.#planned.push({ place, fault, times });
  }

  clear(): void {
    this.#planned = [];
  }

  take(...places: Place[]): Fault | undefined {
    const entry = this.#planned.find(planned => planned.times > 0 && places.includes(planned.place));
    if (!entry) return undefined;
    entry.times--;
    return entry.fault;
  }
}
