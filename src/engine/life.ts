import type { Component } from './component';
import { endListening } from './emitter';
import { guarded } from './errors';
import type { Node } from './node';
import { scheduler } from './scheduler';

/** How far a component has come; kept on the component, written here alone. */
export class LifeState {
  loaded = false;
  active = false;
  started = false;
  /** Ends with the frame. */
  dying = false;
  destroyed = false;

  constructor(readonly component: Component) {}
}

/**
 * Calls the hooks of components as their nodes enter and leave the scene. `update` lists hold only components that
 * have such a hook, so that a still tree costs nothing.
 */
class Life {
  #starting: Component[] = [];
  #updating = new Set<LifeState>();
  #animating = new Set<LifeState>();
  #lateUpdating = new Set<LifeState>();
  #dyingNodes: Node[] = [];
  #dyingComponents: Component[] = [];

  /** The nodes of a subtree have become active or inactive: all `onLoad` first, then all `onEnable`. */
  refreshTree(nodes: readonly Node[]): void {
    for (const node of nodes) for (const component of [...node.components]) this.#load(component);
    for (const node of nodes) for (const component of [...node.components]) this.refresh(component);
  }

  /** A component has been added, switched on or off, or its node has changed. */
  refresh(component: Component): void {
    const state = component.life;
    if (state.destroyed) return;
    this.#load(component);
    const active = state.loaded && component.enabled && component.node.activeInScene;
    if (active === state.active) return;
    state.active = active;
    if (active) this.#activate(component, state);
    else this.#deactivate(component, state);
  }

  start(): void {
    while (this.#starting.length > 0) {
      const batch = this.#starting;
      this.#starting = [];
      for (const component of batch) {
        const state = component.life;
        if (state.started || !state.active) continue;
        state.started = true;
        if (component.start) guarded('start', () => component.start?.());
      }
    }
  }

  update(dt: number): void {
    this.#run(this.#updating, 'update', component => component.update?.(dt));
  }

  animate(dt: number): void {
    this.#run(this.#animating, 'animate', component => component.animate?.(dt));
  }

  lateUpdate(dt: number): void {
    this.#run(this.#lateUpdating, 'lateUpdate', component => component.lateUpdate?.(dt));
  }

  destroyNode(node: Node): void {
    this.#dyingNodes.push(node);
  }

  destroyComponent(component: Component): void {
    if (component.life.dying) return;
    component.life.dying = true;
    this.#dyingComponents.push(component);
  }

  /** End of the frame: what has been destroyed loses its hooks and timers and becomes invalid. */
  bury(): void {
    while (this.#dyingNodes.length > 0 || this.#dyingComponents.length > 0) {
      const components = this.#dyingComponents;
      const nodes = this.#dyingNodes;
      this.#dyingComponents = [];
      this.#dyingNodes = [];
      for (const component of components) {
        this.#end(component);
        component.node.forgetComponent(component);
      }
      for (const node of nodes) this.#buryNode(node);
    }
  }

  /** How many components are updated each frame; for tests that look for what is left behind. */
  get updatingCount(): number {
    return this.#updating.size + this.#animating.size + this.#lateUpdating.size;
  }

  #buryNode(node: Node): void {
    if (!node.valid) return;
    // Hooks may still add to the node.
    while (node.children.some(child => child.valid) || node.components.some(({ valid }) => valid)) {
      for (const child of [...node.children]) this.#buryNode(child);
      for (const component of [...node.components]) this.#end(component);
    }
    node.end();
  }

  #end(component: Component): void {
    const state = component.life;
    if (state.destroyed) return;
    const { loaded } = state;
    // Its own hooks cannot wake it again.
    state.dying = true;
    state.loaded = false;
    if (state.active) {
      state.active = false;
      this.#deactivate(component, state);
    }
    endListening(component);
    if (loaded && component.onDestroy) guarded('onDestroy', () => component.onDestroy?.());
    if (component.dispose) guarded('dispose', () => component.dispose?.());
    scheduler.cancelAll(component);
    state.destroyed = true;
  }

  #load(component: Component): void {
    const state = component.life;
    if (state.loaded || state.dying || state.destroyed || !component.node.activeInScene) return;
    state.loaded = true;
    if (component.onLoad) guarded('onLoad', () => component.onLoad?.());
  }

  #activate(component: Component, state: LifeState): void {
    if (!state.started) this.#starting.push(component);
    if (component.update) this.#updating.add(state);
    if (component.animate) this.#animating.add(state);
    if (component.lateUpdate) this.#lateUpdating.add(state);
    if (component.onEnable) guarded('onEnable', () => component.onEnable?.());
  }

  #deactivate(component: Component, state: LifeState): void {
    this.#updating.delete(state);
    this.#animating.delete(state);
    this.#lateUpdating.delete(state);
    if (component.onDisable) guarded('onDisable', () => component.onDisable?.());
  }

  #run(states: Set<LifeState>, where: string, hook: (component: Component) => void): void {
    // A copy: what is switched off and on meanwhile goes to the end of the set, and would have its turn once more.
    for (const state of [...states]) if (state.started && state.active) guarded(where, hook, state.component);
  }
}

export const life = new Life();
