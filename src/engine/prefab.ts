/*
 * Makes node trees in two ways: from prefab data with `instantiate`, and from a live subtree with
 * `copyNode`. Both first create all nodes and components and only then fill in the fields, since a
 * reference may lead to any place in the tree. `instantiate` finds its targets by number in a list
 * of nodes, `copyNode` by a map from each original to its copy. `copyValue` serves both, so that
 * plain arrays and objects are not shared between results.
 */
import { Asset } from './asset';
import { ClickBinding } from './click-binding';
import type { Component } from './component';
import { Node } from './node';
import type { AssetRef, ComponentData, NodeData, PrefabData, RefData } from './prefab-data';
import { RefSpec, refsOf } from './refs';
import { componentClass } from './registry';

type Fields = Record<string, unknown>;

/** A component whose fields are still as its class gave them. */
interface Unfilled {
  component: Component;
  data: ComponentData;
  asked: ReadonlyMap<string, RefSpec>;
}

/**
 * Weak keys let a node be collected although its origin is noted here.
 */
const origins = new WeakMap<Node, Prefab>();

/** What the node was made from, if it is the outermost one of a prefab. */
export const prefabOf = (node: Node): Prefab | undefined => origins.get(node);

/**
 * For values from prefab data, where there are no live originals to exchange for copies.
 */
const noCopies: ReadonlyMap<unknown, unknown> = new Map();

/** A subtree to make copies of. Its assets are loaded before it is handed out. */
export class Prefab extends Asset {
  constructor(
    readonly data: PrefabData,
    readonly assetOf: (ref: AssetRef) => Asset | null,
    uuid?: string,
  ) {
    super(data.name, uuid);
  }

  /**
   * Read from the data, so no copy has to be made to learn the size; 0 when the root states none.
   */
  get width(): number {
    return this.data.root.size?.[0] ?? 0;
  }

  get height(): number {
    return this.data.root.size?.[1] ?? 0;
  }
}

/**
 * Read while components are filled, so a change affects later copies only.
 */
let hasExamples = false;

/** Whether texts that code is to fill in begin with the examples of their markup, for pictures of views. */
export function showExamples(areShown: boolean): void {
  hasExamples = areShown;
}

/** A new subtree, not yet in the scene; all references are set. */
export function instantiate(prefab: Prefab): Node {
  const nodes: Node[] = [];
  const waiting: Unfilled[] = [];
  const root = build(prefab.data.root, nodes, waiting);
  for (const unfilled of waiting) fill(unfilled, nodes, prefab);
  origins.set(root, prefab);
  return root;
}

function build(data: NodeData, nodes: Node[], waiting: Unfilled[]): Node {
  const node = new Node(data.name);
  // Pushed before its children are built, so that the index in `nodes` equals the number that
  // references use: parents first, in tree order.
  nodes.push(node);
  place(node, data);
  for (const entry of data.components ?? []) {
    const type = componentClass(entry.type);
    if (!type) throw new Error(`${data.name} needs the unknown component ${entry.type}`);
    const component = node.createComponent(type);
    // The asked references are noted before any field is filled; `fill` later checks which of them
    // are still open.
    waiting.push({ component, data: entry, asked: refsOf(component) });
  }
  for (const child of data.children ?? []) node.addChild(build(child, nodes, waiting));
  return node;
}

function place(node: Node, data: NodeData): void {
  if (data.at) node.setPosition(data.at[0] ?? 0, data.at[1] ?? 0, data.at[2] ?? 0);
  if (typeof data.scale === 'number') node.setScale(data.scale);
  else if (data.scale) node.setScale(data.scale[0], data.scale[1]);
  if (data.angle || data.turn) node.setEulerAngles(0, data.turn ?? 0, data.angle ?? 0);
  if (data.flat) node.flat = true;
  if (data.size) node.setSize(data.size[0], data.size[1]);
  if (data.anchor) node.setAnchor(data.anchor[0], data.anchor[1]);
  // Compared with undefined because 0 is a meaningful opacity, while the usual value is 255.
  if (data.opacity !== undefined) node.opacity = data.opacity;
  if (data.layer) node.layer = data.layer;
  if (data.priority) node.priority = data.priority;
  if (data.childOrder) node.childOrder = data.childOrder;
  if (data.active === false) node.active = false;
}

function fill({ component, data, asked }: Unfilled, nodes: readonly Node[], prefab: Prefab): void {
  const fields = component as unknown as Fields;
  // `[3]` means node 3 itself, `[3, 1]` the second component of node 3. This relies on `build`
  // creating components in the order of the data.
  const target = ([node, index]: RefData) => {
    const found = nodes[node];
    return index === undefined ? found : found?.components[index];
  };
  for (const [name, value] of Object.entries(data.refs ?? {})) {
    fields[name] = isList(value) ? value.map(target) : target(value);
  }
  for (const [name, value] of Object.entries(data.assets ?? {})) {
    fields[name] = Array.isArray(value) ? value.map(prefab.assetOf) : prefab.assetOf(value);
  }
  for (const [name, clicks] of Object.entries(data.clicks ?? {})) {
    fields[name] = clicks.map(
      click => new ClickBinding(nodes[click.node] ?? null, click.component, click.method, click.data),
    );
  }
  for (const [name, spec] of asked) {
    // A field that still holds its `RefSpec` got nothing from the data. Only an optional one may
    // stay empty and becomes null; the others stop the making of the prefab.
    if (!(fields[name] instanceof RefSpec)) continue;
    if (spec.kind !== 'optional') throw new Error(`${prefab.name}: ${data.type} lacks its reference ${name}`);
    fields[name] = null;
  }
  // Last, because setters may need the references.
  for (const [name, value] of Object.entries(data.props ?? {})) {
    // Copied, as the data serves each instance: a list changed in one must not change in the next.
    fields[name] = copyValue(value, noCopies);
  }
  // After the props, so that the example replaces a text given there.
  if (hasExamples && data.example) fields.text = data.example;
}

/**
 * Tells by the first item: `[4, 1]` starts with a number and is one reference, `[[4], [5, 1]]`
 * starts with an array and is a list of two.
 */
const isList = (value: RefData | RefData[]): value is RefData[] => Array.isArray(value[0]);

/**
 * A copy of a live subtree, not yet in the scene: same names, sizes and ordinary component fields; references within
 * the subtree point into the copy, those that lead out of it stay.
 */
export function copyNode(source: Node): Node {
  const copies = new Map<unknown, unknown>();
  const root = copyTree(source, copies);
  // Runs once the map is complete, so a field may point to a component that comes later in the
  // tree. Nodes are left out because `copyTree` has already set them up.
  for (const [original, copy] of copies) {
    if (!(original instanceof Node)) copyFields(original as Fields, copy as Fields, copies);
  }
  return root;
}

function copyTree(source: Node, copies: Map<unknown, unknown>): Node {
  const copy = new Node(source.name);
  copies.set(source, copy);
  copy.position = source.position;
  copy.scale = source.scale;
  copy.eulerAngles = source.eulerAngles;
  copy.flat = source.flat;
  copy.setSize(source.width, source.height);
  copy.setAnchor(source.anchorX, source.anchorY);
  copy.opacity = source.opacity;
  copy.layer = source.layer;
  copy.priority = source.priority;
  copy.childOrder = source.childOrder;
  copy.active = source.active;
  for (const component of source.components) {
    // A component about to end gets no twin and no entry in the map.
    if (component.life.dying) continue;
    const twin = copy.createComponent(component.constructor as new () => Component);
    copies.set(component, twin);
  }
  for (const child of source.children) copy.addChild(copyTree(child, copies));
  return copy;
}

function copyFields(from: Fields, to: Fields, copies: Map<unknown, unknown>): void {
  for (const [name, value] of Object.entries(from)) {
    // `node` and `life` tie a component to its own place; taken over, they would tie the twin to
    // the source. Functions held as own fields are not carried over either.
    if (name === 'node' || name === 'life' || typeof value === 'function') continue;
    to[name] = copyValue(value, copies);
  }
  const copy = to as unknown as Component;
  copy.enabled = (from as unknown as Component).enabled;
  // Comes last, when the twin has its fields and its enabled state.
  copy.copied?.();
}

/**
 * Primitives return as they are, and an original with an entry in `copies` gives its copy. Arrays
 * and plain objects are rebuilt item by item, so references nested in them are exchanged too.
 */
function copyValue(value: unknown, copies: ReadonlyMap<unknown, unknown>): unknown {
  if (typeof value !== 'object' || value === null) return value;
  const known = copies.get(value);
  if (known) return known;
  if (Array.isArray(value)) return value.map(item => copyValue(item, copies));
  if (value instanceof ClickBinding) {
    // A target within the subtree becomes its copy; one outside it stays the same node.
    const target = (copies.get(value.target) as Node | undefined) ?? value.target;
    return new ClickBinding(target, value.component, value.method, value.data);
  }
  const prototype = Object.getPrototypeOf(value);
  // Instances of other classes are shared, not copied. This also keeps references to nodes and
  // components outside the subtree as they were.
  if (prototype !== Object.prototype && prototype !== null) return value;
  return Object.fromEntries(Object.entries(value).map(([key, item]) => [key, copyValue(item, copies)]));
}
