/**
 * Notices answers that others have overtaken. Amounts in them are absolute, so whoever stores an older answer last shows
 * the player too much or too little; and which of the two the server has worked on first, nobody can see from here.
 */
export class AnswerOrder {
  /** By what answers have told of, the number of the newest request whose answer did. */
  readonly #newest = new Map<string | number, number>();

  /** True when the answer to a later request has told of the same things. */
  isOvertaken(request: number, route: string, answer: object): boolean {
    let isOvertaken = false;
    for (const thing of [handlerOf(route), ...itemsIn(answer)]) {
      const newest = this.#newest.get(thing) ?? 0;
      if (newest > request) isOvertaken = true;
      else this.#newest.set(thing, request);
    }
    return isOvertaken;
  }
}

/** The routes of one handler of the server change the same part of the player's state. */
const handlerOf = (route: string): string => route.slice(0, route.lastIndexOf('.'));

/** Items are given and taken by all handlers. */
function* itemsIn(value: unknown): Generator<number> {
  if (typeof value !== 'object' || value === null) return;
  if ('itemId' in value && typeof value.itemId === 'number') yield value.itemId;
  for (const part of Object.values(value)) yield* itemsIn(part);
}
