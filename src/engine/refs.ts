/** What a component asks its prefab for. `abstract` allows base classes. */
export type RefTarget<T> = abstract new (...args: never[]) => T;

/** Stands in a component's field until the prefab fills it. */
export class RefSpec {
  constructor(
    readonly target: RefTarget<unknown>,
    readonly kind: 'one' | 'optional' | 'list',
  ) {}
}

/** A node or component that the markup must supply under the field's name; filled before any method runs. */
export function ref<T>(target: RefTarget<T>): T {
  return new RefSpec(target, 'one') as T;
}

/** As `ref`, but the markup may leave it out. */
export function optional<T>(target: RefTarget<T>): T | null {
  return new RefSpec(target, 'optional') as T | null;
}

/** All that the markup names so, in document order; at least one. */
export function refs<T>(target: RefTarget<T>): T[] {
  return new RefSpec(target, 'list') as unknown as T[];
}

const asked = new Map<unknown, ReadonlyMap<string, RefSpec>>();

/** What a new component waits for, by field name: the same for all of its class. */
export function refsOf(fresh: object): ReadonlyMap<string, RefSpec> {
  let specs = asked.get(fresh.constructor);
  if (!specs) {
    specs = new Map(Object.entries(fresh).filter(([, value]) => value instanceof RefSpec));
    asked.set(fresh.constructor, specs);
  }
  return specs;
}
