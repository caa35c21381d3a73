import type { Component } from '#engine/component';
import { slot } from './slot';

type Type = new () => Component;

const types = slot<true, Type>();

export function addOnHome(added: readonly Type[]): void {
  for (const type of added) types.set(type, true);
}

/** What lives as long as the home screen does. */
export const typesOnHome = (): Type[] => [...types.keys()];
