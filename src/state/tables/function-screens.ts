import { resources } from '#engine/bundles';
import { DRD } from '../drd';
import { type OpenedView, ports } from '../ports';
import { Slot } from '../slots/slot';

const { viewObject } = DRD;
/** A key of the list of views, or a path. */
type Screen = keyof typeof viewObject | `view/${string}`;

export type Opener = (argument?: unknown) => void;

/** Functions whose screen is one view that fills itself. */
const views = new Slot<Screen>();
export const functionToPrefab: ReadonlyMap<number, Screen> = views;

const openers = new Slot<Opener>();

/** What a function leads to, where the row of the function does not say it. */
export function onGoHome(functionId: number, screen: Screen | Opener): void {
  if (typeof screen === 'string') views.set(functionId, screen);
  else openers.set(functionId, screen);
}

/** While a function opens its screen: the same one that is open already then makes way for it. */
export let isLeading = false;

/** For openers that ask the server first, only around what opens the screen in the end. */
export function lead<T>(open: () => T): T {
  isLeading = true;
  try {
    return open();
  } finally {
    isLeading = false;
  }
}

export function openView<View extends OpenedView>(path: string, fill?: (view: View) => void): void {
  ports.viewManage.open<string, View>(path, fill);
}

/** The view that a function leads to, if it is one alone. `prefab` is a view key or a path. */
export function viewOf(functionId: number, prefab: string): string {
  const view = views.get(functionId) ?? prefab;
  return view in viewObject ? viewObject[view as keyof typeof viewObject] : view;
}

/** False if its feature has been taken out, and for functions that only switch something on. */
export function hasScreen(functionId: number, prefab: string): boolean {
  return openers.has(functionId) || resources.has('prefab', viewOf(functionId, prefab));
}

export const openerOf = (functionId: number): Opener | undefined => openers.get(functionId);
