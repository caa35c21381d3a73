import { Change, markChanged } from './changes';
import type { Component, Reshaped } from './component';
import { Emitter } from './emitter';
import { life } from './life';
import { type RefTarget, refsOf } from './refs';
import { Transform } from './transform';
import type { Rect, Vec2, Vec3 } from './vec3';

/** Events of a node and what comes with them. Features add their own by declaration merging. */
export interface NodeEvents {
  'size-changed': [];
  'children-changed': [];
  destroyed: [];
}

/** In which order the children of a node are drawn and touched, the last on top. */
export type ChildOrder = 'tree' | 'priority' | 'depth';

/**
 * A place in the tree, with a size, an opacity, children and components. Names are not unique. Nodes can be taken out
 * of the tree and put back; `destroy` ends them with the frame.
 */
export class Node extends Transform {
  /** Changes not yet drawn; see `changes.ts`. */
  changes: number = Change.all;
  /** The number by which the painter knows the node; 0 while it has no picture. */
  drawnAs = 0;
  /** Any number; the game notes here what belongs to which picture. Drawing follows the tree, not this. */
  layer = 0;
  #parent: Node | null = null;
  #children: Node[] = [];
  #components: Component[] = [];
  #events: Emitter<NodeEvents> | null = null;
  #active = true;
  #inScene = false;
  #activeInScene = false;
  #opacity = 255;
  #priority = 0;
  #childOrder: ChildOrder = 'tree';
  #valid = true;
  #dying = false;

  constructor(public name = 'node') {
    super();
  }

  /** False from the end of the frame in which the node was destroyed. */
  get valid(): boolean {
    return this.#valid;
  }

  /** Destroyed, or below a node that is, while the frame lasts; and for ever after it. */
  get ending(): boolean {
    for (let node: Node | null = this; node; node = node.#parent) if (node.#dying) return true;
    return !this.#valid;
  }

  get parent(): Node | null {
    return this.#parent;
  }

  set parent(next: Node | null) {
    if (next) next.addChild(this);
    else this.removeFromParent();
  }

  get children(): readonly Node[] {
    return this.#children;
  }

  get components(): readonly Component[] {
    return this.#components;
  }

  // Active and shown

  get active(): boolean {
    return this.#active;
  }

  set active(value: boolean) {
    if (value === this.#active) return;
    this.#active = value;
    this.changed(Change.active);
    this.#refreshActive();
    this.#parent?.emit('children-changed');
    if (this.#parent) this.#parent.#tellReshaped('children');
  }

  /** Active, as are all ancestors up to the scene. */
  get activeInScene(): boolean {
    return this.#activeInScene;
  }

  /** 0 to 255, multiplied with that of the ancestors. A node of opacity 0 still lives and takes touches. */
  get opacity(): number {
    return this.#opacity;
  }

  set opacity(value: number) {
    const next = Math.min(255, Math.max(0, value));
    if (next === this.#opacity) return;
    this.#opacity = next;
    this.changed(Change.opacity);
  }

  // Tree

  addChild(child: Node): void {
    this.insertChild(child, this.#children.length);
  }

  insertChild(child: Node, index: number): void {
    if (!this.#valid || !child.#valid || child.#dying) return;
    for (let node: Node | null = this; node; node = node.#parent) {
      if (node === child) throw new Error(`${child.name} cannot become a child of itself`);
    }
    if (child.#parent === this) {
      child.siblingIndex = index;
      return;
    }
    child.#leaveParent();
    child.#parent = this;
    this.#children.splice(index, 0, child);
    this.#childrenChanged();
    child.#refreshActive();
    child.#tellReshaped('parent');
  }

  /** The node stays valid and can return. */
  removeFromParent(): void {
    if (!this.#parent) return;
    this.#leaveParent();
    this.#parent = null;
    this.#refreshActive();
  }

  destroyAllChildren(): void {
    for (const child of [...this.#children]) child.destroy();
  }

  get siblingIndex(): number {
    return this.#parent ? this.#parent.#children.indexOf(this) : 0;
  }

  set siblingIndex(index: number) {
    if (!this.#parent) return;
    const siblings = this.#parent.#children;
    const from = siblings.indexOf(this);
    if (from < 0 || from === index) return;
    siblings.splice(from, 1);
    siblings.splice(index < 0 ? siblings.length : index, 0, this);
    this.#parent.#childrenChanged();
  }

  child(name: string): Node | null {
    return this.#children.find(child => child.name === name) ?? null;
  }

  /** By names joined with "/", from this node down. */
  find(path: string): Node | null {
    let node: Node | null = this;
    for (const name of path.split('/')) node = node?.child(name) ?? null;
    return node;
  }

  /** Rank among siblings whose parent orders them by priority. */
  get priority(): number {
    return this.#priority;
  }

  set priority(value: number) {
    if (value === this.#priority) return;
    this.#priority = value;
    this.changed(Change.place);
  }

  get childOrder(): ChildOrder {
    return this.#childOrder;
  }

  set childOrder(value: ChildOrder) {
    if (value === this.#childOrder) return;
    this.#childOrder = value;
    this.changed(Change.children);
  }

  /** Children from the lowest to the topmost picture. */
  get drawOrder(): readonly Node[] {
    if (this.#childOrder === 'tree') return this.#children;
    const rank = this.#childOrder === 'depth' ? (node: Node) => node.z : (node: Node) => node.#priority;
    return [...this.#children].sort((a, b) => rank(a) - rank(b));
  }

  // Components

  /** `fields` fills the references and settings that a prefab would. */
  addComponent<T extends Component>(type: new () => T, fields?: Partial<T>): T {
    const component = this.createComponent(type);
    for (const [name, spec] of refsOf(component)) {
      if (fields && name in fields) continue;
      if (spec.kind === 'one') throw new Error(`${type.name} on ${this.name} lacks its reference ${name}`);
      (component as Record<string, unknown>)[name] = spec.kind === 'list' ? [] : null;
    }
    Object.assign(component, fields);
    life.refresh(component);
    return component;
  }

  /** For callers that fill the references afterwards, before the node enters the scene. */
  createComponent<T extends Component>(type: new () => T): T {
    const component = new type();
    (component as { node: Node }).node = this;
    this.#components.push(component);
    this.changed(Change.look);
    return component;
  }

  forgetComponent(component: Component): void {
    this.#components = this.#components.filter(other => other !== component);
    this.changed(Change.look);
  }

  /** The first of the class or of a class derived from it. */
  getComponent<T extends Component>(type: RefTarget<T>): T | null {
    for (const component of this.#components) if (component instanceof type) return component;
    return null;
  }

  getComponents<T extends Component>(type: RefTarget<T>): T[] {
    return this.#components.filter((component): component is T => component instanceof type);
  }

  /** Of this node and all below it, in tree order. */
  getComponentsInChildren<T extends Component>(type: RefTarget<T>): T[] {
    const found: T[] = [];
    this.walk(node => {
      for (const component of node.#components) if (component instanceof type) found.push(component);
    });
    return found;
  }

  getComponentInChildren<T extends Component>(type: RefTarget<T>): T | null {
    let found = this.getComponent(type);
    for (let i = 0; !found && i < this.#children.length; i++) {
      found = this.#children[i]!.getComponentInChildren(type);
    }
    return found;
  }

  /** Calls back for this node and all below it, parents first. */
  walk(visit: (node: Node) => void): void {
    visit(this);
    for (const child of this.#children) child.walk(visit);
  }

  // Events

  on<K extends keyof NodeEvents>(type: K, listener: (...args: NodeEvents[K]) => void, owner?: object): void {
    this.#events ??= new Emitter();
    this.#events.on(type, listener, owner);
  }

  once<K extends keyof NodeEvents>(
    type: K,
    listener: (...args: NodeEvents[K]) => void,
    owner?: object,
  ): void {
    this.#events ??= new Emitter();
    this.#events.once(type, listener, owner);
  }

  /** Without a listener, all listeners of the type go. */
  off<K extends keyof NodeEvents>(
    type: K,
    listener?: (...args: NodeEvents[K]) => void,
    owner?: object,
  ): void {
    this.#events?.off(type, listener, owner);
  }

  hasListener(type: keyof NodeEvents): boolean {
    return this.#events?.has(type) ?? false;
  }

  emit<K extends keyof NodeEvents>(type: K, ...args: NodeEvents[K]): void {
    this.#events?.emit(type, ...args);
  }

  // End

  /**
   * Leaves the picture at once and ends with the frame. Until then the node counts as valid and its parent, name and
   * place can be read.
   */
  destroy(): void {
    if (!this.#valid || this.#dying) return;
    this.#dying = true;
    this.#leaveParent();
    life.destroyNode(this);
  }

  /** Called at the end of the frame, after the components have ended. */
  end(): void {
    this.#valid = false;
    this.#inScene = false;
    this.#activeInScene = false;
    this.#parent = null;
    this.#children = [];
    this.#components = [];
    this.emit('destroyed');
    this.#events = null;
  }

  /** The scene alone is in the scene without a parent. */
  protected enterScene(): void {
    this.#inScene = true;
    this.#refreshActive();
  }

  protected override changed(change: number): void {
    markChanged(this, change);
    if (!(change & Change.size)) return;
    this.emit('size-changed');
    this.#tellReshaped('node');
    if (this.#parent) this.#parent.#tellReshaped('children');
    for (const child of this.#children) child.#tellReshaped('parent');
  }

  #tellReshaped(what: Reshaped): void {
    for (const component of this.#components) component.reshaped?.(what);
  }

  #leaveParent(): void {
    const parent = this.#parent;
    if (!parent) return;
    const index = parent.#children.indexOf(this);
    if (index < 0) return;
    parent.#children.splice(index, 1);
    parent.#childrenChanged();
  }

  #childrenChanged(): void {
    this.changed(Change.children);
    this.emit('children-changed');
    this.#tellReshaped('children');
  }

  #refreshActive(): void {
    const touched: Node[] = [];
    this.#collectActive(touched);
    if (touched.length > 0) life.refreshTree(touched);
  }

  #collectActive(touched: Node[]): void {
    const active = this.#active && (this.#parent ? this.#parent.#activeInScene : this.#inScene);
    if (active === this.#activeInScene) return;
    this.#activeInScene = active;
    touched.push(this);
    for (const child of this.#children) child.#collectActive(touched);
  }
}

export type { Rect, Vec2, Vec3 };
