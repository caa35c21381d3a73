import { resources } from '#engine/bundles';
import type { Node } from '#engine/node';
import { Widget } from '#engine/ui/widget';
import type { Vec2 } from '#engine/vec3';
import { CCError } from '#startup/cc-log';
import { instanceOf } from '../prefab-manage';
import { setLayer } from './sprites';

const NAME = 'red_point';

/** How far the middle of a marker lies within the corner. */
const INSET = 10;

interface Mark {
  /** Without one, the upper right corner. */
  position: Readonly<Vec2> | undefined;
  scale: number;
  up: boolean;
}

/** What each node shall show, or null; its marker may still be on its way. */
const wanted = new WeakMap<Node, Mark | null>();
const loading = new WeakSet<Node>();

/** Marks a node with a red dot or, with `up`, an arrow for what can be upgraded. */
export function addRedPoint(
  node: Node | null | undefined,
  position?: Readonly<Vec2>,
  scale = 1,
  up = false,
): void {
  if (!node || node.ending) return;
  wanted.set(node, { position, scale, up });
  if (node.child(NAME)) show(node);
  else void load(node);
}

export function showRedPoint(
  node: Node | null | undefined,
  isShown: boolean,
  scale?: number,
  position?: Readonly<Vec2>,
  up?: boolean,
): void {
  if (isShown) addRedPoint(node, position, scale, up);
  else hideRedPoint(node);
}

/** The answer of a function, as it is: a dot, an arrow or nothing. */
export function showDot(node: Node | null | undefined, dot: boolean | 'up'): void {
  showRedPoint(node, dot !== false, undefined, undefined, dot === 'up');
}

export function hideRedPoint(node: Node | null | undefined): void {
  if (!node || !wanted.has(node)) return;
  wanted.set(node, null);
  show(node);
}

async function load(node: Node): Promise<void> {
  if (loading.has(node)) return;
  loading.add(node);
  const prefab = await resources.load('prefab', 'view/home/common/red_point');
  loading.delete(node);
  if (prefab instanceof Error) {
    CCError(prefab.message);
    return;
  }
  if (node.ending || node.child(NAME)) return;
  const marker = instanceOf(prefab);
  marker.name = NAME;
  node.addChild(marker);
  setLayer(marker, node);
  show(node);
}

function show(node: Node): void {
  const marker = node.child(NAME);
  const mark = wanted.get(node);
  if (!marker) return;
  marker.active = Boolean(mark);
  if (!mark) return;
  marker.setScale(mark.scale);
  place(marker, mark);
  const [dot, arrow] = [marker.child('red'), marker.child('up')];
  if (dot) dot.active = !mark.up;
  if (arrow) arrow.active = mark.up;
}

/** The corner is followed, as the node may yet be laid out. */
function place(marker: Node, { position, scale }: Mark): void {
  const corner = marker.getComponent(Widget) ?? marker.addComponent(Widget);
  corner.right = position ? null : (INSET - marker.width / 2) * scale;
  corner.top = position ? null : (INSET - marker.height / 2) * scale;
  if (position) marker.setPosition(position.x, position.y);
  else corner.updateAlignment();
}
