import type { Component } from './component';

type ComponentClass = new () => Component;

const classes = new Map<string, ComponentClass>();
const names = new Map<ComponentClass, string>();

/**
 * Makes component classes known under their export names, by which prefabs, click bindings and frame marks find
 * them. Names outlive the minifier only here, so nothing may rely on `class.name`.
 */
export function registerComponents(exports: Record<string, unknown>): void {
  for (const [name, value] of Object.entries(exports)) {
    if (!isComponentClass(value)) continue;
    const known = classes.get(name);
    if (known && known !== value) throw new Error(`two components are called ${name}`);
    classes.set(name, value);
    names.set(value, name);
  }
}

/** For tests, whose own classes go with them. */
export function keepOnlyComponents(known: readonly string[]): void {
  for (const [name, value] of classes) {
    if (known.includes(name)) continue;
    classes.delete(name);
    names.delete(value);
  }
}

export function componentClass(name: string): ComponentClass | undefined {
  return classes.get(name);
}

export function componentName(component: Component): string {
  return names.get(component.constructor as ComponentClass) ?? component.constructor.name;
}

export function componentNames(): string[] {
  return [...classes.keys()];
}

function isComponentClass(value: unknown): value is ComponentClass {
  return typeof value === 'function' && 'isComponent' in value && value.isComponent === true;
}
