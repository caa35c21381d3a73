/*
 * Finds out what a component class offers by making one instance and looking at its fields and
 * prototypes. `classInfo` gets the class from the registry and keeps the result of `inspect` for
 * the next question.
 */
import { Component } from '#engine/component';
import { type RefSpec, refsOf } from '#engine/refs';
import { componentClass } from '#engine/registry';

/** What markup can ask of a component class. */
export interface ClassInfo {
  name: string;
  type: new () => Component;
  refs: ReadonlyMap<string, RefSpec>;
  methods: string[];
  /** Fields that an attribute can set, with their values in a new component. */
  settings: Map<string, string | number | boolean>;
}

/**
 * Kept with the class it was made from, so a name that is registered anew with another class is
 * inspected again.
 */
const known = new Map<string, { type: new () => Component; info: ClassInfo }>();

export function classInfo(name: string): ClassInfo | undefined {
  const type = componentClass(name);
  if (!type) return undefined;
  const before = known.get(name);
  if (before?.type === type) return before.info;
  const info = inspect(name, type);
  known.set(name, { type, info });
  return info;
}

function inspect(name: string, type: new () => Component): ClassInfo {
  const example = new type();
  const methods = new Set<string>();
  const settings = new Map<string, string | number | boolean>();
  const note = (field: string, read: () => unknown) => {
    // Objects, null and undefined are neither methods nor settings and are dropped.
    const value = read();
    if (typeof value === 'function') methods.add(field);
    else if (['string', 'number', 'boolean'].includes(typeof value)) settings.set(field, value as string);
  };
  for (const [field, value] of Object.entries(example)) note(field, () => value);
  for (const prototype of prototypesOf(example)) {
    // Descriptors let accessors be told apart without running them.
    for (const [field, { value, set, get }] of Object.entries(Object.getOwnPropertyDescriptors(prototype))) {
      // It is a function too, and would otherwise be listed as a method.
      if (field === 'constructor') continue;
      if (typeof value === 'function') methods.add(field);
      else if (get && set) note(field, () => valueWithoutNode(() => get.call(example)));
    }
  }
  return { name, type, refs: refsOf(example), methods: [...methods], settings };
}

/** Those of the game's own classes. */
function prototypesOf(example: Component): object[] {
  const prototypes: object[] = [];
  let prototype = Object.getPrototypeOf(example);
  // Stops before the base class, so markup cannot name the methods that only `Component` has.
  while (prototype && prototype !== Component.prototype) {
    prototypes.push(prototype);
    prototype = Object.getPrototypeOf(prototype);
  }
  return prototypes;
}

/** A property that reads from its node cannot be set by an attribute. */
function valueWithoutNode(read: () => unknown): unknown {
  try {
    return read();
  } catch {
    // Has none of the types that `note` keeps, so the property is left out.
    return undefined;
  }
}
