/**
 * Notices answers that others have overtaken. Amounts in them are absolute, so a feature that stores an older answer
 * last shows the player too much or too little; and which of the two the server did first can't be seen from here.
 */
export class AnswerOrder {
  /** By what answers and pushes have told of, the number of the newest request that may have caused them. */
  readonly #newest = new Map<string | number, number>();
  #newestSent = 0;
  #newestAnswered = 0;

  sent(request: number): void {
    this.#newestSent = request;
  }

  /** Any request under way may have caused it. */
  pushed(body: object): void {
    for (const thing of thingsIn(body)) this.#newest.set(thing, this.#newestSent);
  }

  /** True when something later than the request has told of the same things. */
  isOvertaken(request: number, route: string, answer: object): boolean {
    // As long as answers keep their order, a push is older than the answer that follows it.
    const isLate = this.#newestAnswered > request;
    this.#newestAnswered = Math.max(this.#newestAnswered, request);
    let isOvertaken = false;
    for (const thing of [handlerOf(route), ...thingsIn(answer)]) {
      const newest = this.#newest.get(thing) ?? 0;
      if (newest <= request) this.#newest.set(thing, request);
      else if (isLate) isOvertaken = true;
    }
    return isOvertaken;
  }
}

/** The routes of one handler of the server change the same part of the player's state. */
const handlerOf = (route: string): string => route.slice(0, route.lastIndexOf('.'));

/** Items are given and taken by all handlers, and what any of them does can bring tasks forward. */
function* thingsIn(value: unknown): Generator<string | number> {
  if (typeof value !== 'object' || value === null) return;
  if ('itemId' in value && typeof value.itemId === 'number') yield value.itemId;
  if ('taskStatus' in value) for (const id of Object.keys(value.taskStatus ?? {})) yield `task ${id}`;
  for (const part of Object.values(value)) yield* thingsIn(part);
}
