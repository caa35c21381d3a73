import type { Component } from './component';
import { guarded } from './errors';
import type { Node } from './node';

/** Looked up when it is to run: single components may have replaced their own. */
export function methodOf(component: Component, name: string): ((...args: unknown[]) => unknown) | undefined {
  const method = (component as unknown as Record<string, unknown>)[name];
  return typeof method === 'function' ? method.bind(component) : undefined;
}

/** On each component of the node that has such a method. */
export function callMethods(node: Node, name: string, ...args: unknown[]): void {
  for (const component of [...node.components]) {
    const method = methodOf(component, name);
    if (method) guarded(name, method, ...args);
  }
}
