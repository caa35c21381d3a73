const slots: Map<unknown, unknown>[] = [];

/** What features add to: by numbers of the tables, by names, or in lists. */
export class Slot<Value, Added = Readonly<Record<number, Value>>, Key = number> extends Map<Key, Value> {
  readonly #keep: Keep<Value, Key>;

  /** `keep` makes the value from what is added and what stands there before. Without it, what came last counts. */
  constructor(keep: Keep<Value, Key> = part => part) {
    super();
    this.#keep = keep;
    slots.push(this);
  }

  add(added: Added): void {
    const isList = Array.isArray(added);
    for (const [name, part] of Object.entries(added as object)) {
      const key = (isList ? this.size : Number.isNaN(Number(name)) ? name : Number(name)) as Key;
      this.set(key, this.#keep(part as never, this.get(key), key));
    }
  }
}

type Keep<Value, Key> = (part: never, before: Value | undefined, key: Key) => Value;

/** For places where several features have something. */
export const all = <Part>(part: Part, before: readonly Part[] = []): Part[] => [...before, part];

/** For tests: brings all slots back to what stands in them now. */
export function keepSlots(): () => void {
  const kept = slots.map(added => [...added]);
  return () => {
    for (const [i, added] of slots.entries()) {
      added.clear();
      for (const [id, value] of kept[i]!) added.set(id, value);
    }
  };
}
