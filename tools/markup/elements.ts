/*
 * Gathers the elements from the modules in `kit`, where an exported object with `build` counts as
 * one and its export name is the tag.
 */
import type { ElementType } from './element';

const files = import.meta.glob<Record<string, ElementType>>('./kit/*.ts', { eager: true });

const isElement = (entry: [string, unknown]): entry is [string, ElementType] =>
  typeof entry[1] === 'object' && entry[1] !== null && 'build' in entry[1];

/** By their tags. */
export const elements: Record<string, ElementType | undefined> = Object.fromEntries(
  Object.values(files).flatMap(file => Object.entries(file).filter(isElement)),
);
