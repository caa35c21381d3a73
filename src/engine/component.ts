import { LifeState, life } from './life';
import type { Node } from './node';
import type { RefTarget } from './refs';
import { FOREVER, scheduler } from './scheduler';

/** `children`: they have come, gone, changed their order or their sizes. */
export type Reshaped = 'node' | 'parent' | 'children';

/**
 * Behaviour on a node. The hooks are looked up at each call, so a single instance may replace its own. State that a
 * copy of the node shall have belongs into ordinary fields; `#private` fields start afresh in a copy.
 */
export abstract class Component {
  static readonly isComponent = true;

  /** Set before any hook runs. */
  readonly node!: Node;
  readonly life = new LifeState(this);

  #enabled = true;

  get enabled(): boolean {
    return this.#enabled;
  }

  set enabled(value: boolean) {
    if (value === this.#enabled) return;
    this.#enabled = value;
    life.refresh(this);
  }

  /** False once the component or its node has been destroyed. */
  get valid(): boolean {
    return !this.life.destroyed;
  }

  /** Once, when the node is first active in the scene; all references are set. */
  onLoad?(): void;
  onEnable?(): void;
  /** Once, before the first `update`. */
  start?(): void;
  update?(dt: number): void;
  /** Clips and particles go on here: after every `update`, before shapes are tested for contacts. */
  animate?(dt: number): void;
  lateUpdate?(dt: number): void;
  onDisable?(): void;
  /** The size or anchor of the node or of its parent has changed, or its children have; also while inactive. */
  reshaped?(what: Reshaped): void;
  /** Only after an `onLoad`. */
  onDestroy?(): void;
  /** At the end in any case, for references that were taken before any `onLoad`. */
  dispose?(): void;
  /** The component is a copy and has just got its fields. */
  copied?(): void;

  getComponent<T extends Component>(type: RefTarget<T>): T | null {
    return this.node.getComponent(type);
  }

  /** Removes the component alone at the end of the frame; the node stays. */
  destroy(): void {
    life.destroyComponent(this);
  }

  /** A delay of 0 means the next frame. Runs also while the node is inactive; asking again replaces the timer. */
  scheduleOnce(callback: () => void, delay = 0): void {
    if (this.valid) scheduler.add(this, callback, delay);
  }

  /** First after `delay`, then every `interval` seconds: `repeats` + 1 calls in all. */
  schedule(callback: () => void, interval: number, repeats = FOREVER, delay = interval): void {
    if (this.valid) scheduler.add(this, callback, delay, interval, repeats);
  }

  unschedule(callback: () => void): void {
    scheduler.cancel(this, callback);
  }

  unscheduleAll(): void {
    scheduler.cancelAll(this);
  }
}
