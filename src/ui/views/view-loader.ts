import type { Bundle } from '#engine/bundles';
import type { Prefab } from '#engine/prefab';
import { CCError } from '#startup/cc-log';
import { instanceOf } from '#state/prefab-manage';
import type { ViewManage } from './view-manage';
import { ViewObject } from './view-object';

const keyOf = ({ name }: Bundle, path: string): string => `${name}/${path}`;

/** Makes views and keeps those that are used again. */
export class ViewLoader {
  /** All living views made here, by bundle and path. Covered and kept ones are out of the tree. */
  readonly #made = new Map<ViewObject, string>();

  constructor(readonly manager: ViewManage) {}

  /** Null when there is no such view, or no scene for it any more. */
  async load(bundle: Bundle, path: string): Promise<ViewObject | null> {
    const prefab = await bundle.load('prefab', path);
    if (prefab instanceof Error) {
      CCError('view:', prefab);
      return null;
    }
    if (!this.manager.valid) {
      bundle.release(prefab);
      return null;
    }
    const key = keyOf(bundle, path);
    return this.#kept(key) ?? this.#make(prefab, key);
  }

  isFrom(view: ViewObject, bundle: Bundle, path: string): boolean {
    return this.#made.get(view) === keyOf(bundle, path) && !view.node.ending;
  }

  /** Ends the closed views that wait to be opened again. */
  freeKept(): void {
    const covered = new Set([...this.#made.keys()].map(view => view.prev));
    for (const view of this.#made.keys()) {
      if (view.isInstance() && !view.node.parent && !covered.has(view)) view.node.destroy();
    }
  }

  /** Views out of the tree would outlive their scene. */
  freeAll(): void {
    for (const { node } of this.#made.keys()) node.destroy();
  }

  #make(prefab: Prefab, key: string): ViewObject | null {
    const node = instanceOf(prefab);
    const view = node.getComponent(ViewObject);
    if (!view) {
      CCError(`no view on ${key}`);
      node.destroy();
      return null;
    }
    view.viewManage = this.manager;
    this.#made.set(view, key);
    node.on('destroyed', () => this.#made.delete(view));
    return view;
  }

  #kept(key: string): ViewObject | null {
    for (const [view, made] of this.#made) {
      if (made !== key || !view.isInstance() || view.node.ending) continue;
      // The code that opened the view last has heard that it closed.
      if (!view.node.parent) view.setEventCallback(null);
      return view;
    }
    return null;
  }
}
