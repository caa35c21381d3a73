import { application } from './application';
import { cameraOf, rootOf } from './field/camera';
import { game } from './game';
import type { Node } from './node';
import { Mask } from './ui/mask';
import type { Vec2 } from './vec3';

export type TouchPhase = 'start' | 'move' | 'end' | 'cancel';

declare module './node' {
  interface NodeEvents {
    /**
     * Every phase, before any other listener and from the root down to the target: for listeners that may take the
     * touch away from others.
     */
    'touch-first': [event: TouchEvent];
    'touch-start': [event: TouchEvent];
    'touch-move': [event: TouchEvent];
    /** The finger was lifted over the target. */
    'touch-end': [event: TouchEvent];
    /** Lifted elsewhere, broken off, or taken over by another node. */
    'touch-cancel': [event: TouchEvent];
  }
}

const HEARD = ['touch-first', 'touch-start', 'touch-move', 'touch-end', 'touch-cancel'] as const;

/** A finger on the screen; in design units from the lower left corner. */
export interface Touch extends Vec2 {
  readonly id: number;
  /** Movement in the last move of any finger: 0 for those that rested. */
  dx: number;
  dy: number;
  readonly startX: number;
  readonly startY: number;
}

/** A finger and the nodes that hear of it. */
interface HeldTouch extends Touch {
  /** The node that the touch belongs to, after those that only watch it. */
  owner: Node | null;
  watchers: Node[];
  /** Will own the touch once all have heard the event under way. */
  taker: Node | null;
  /** Heard the start and are still owed an end or a cancel. */
  waiting: Set<Node>;
}

export class TouchEvent implements Readonly<Touch> {
  readonly id: number;
  readonly x: number;
  readonly y: number;
  readonly dx: number;
  readonly dy: number;
  readonly startX: number;
  readonly startY: number;
  /** Set to false at the start of a touch, it lets the nodes underneath have the touch as well. */
  swallow = true;
  stopped = false;

  constructor(
    readonly phase: TouchPhase,
    /** The node that was hit; listeners of its ancestors find it here. */
    readonly target: Node,
    touch: Readonly<Touch>,
    /** All fingers on the screen, the first one first. */
    readonly touches: readonly Readonly<Touch>[],
  ) {
    this.id = touch.id;
    this.x = touch.x;
    this.y = touch.y;
    this.dx = touch.dx;
    this.dy = touch.dy;
    this.startX = touch.startX;
    this.startY = touch.startY;
  }

  /** The finger's place in the space of a node. */
  placeIn(node: Node): Vec2 {
    const { x, y } = node.fromWorld(pointOn(rootOf(node), this) ?? this);
    return { x, y };
  }

  /** No node after this listener's hears of the event: its ancestors or, from `touch-first`, all others. */
  stopBubbling(): void {
    this.stopped = true;
  }

  /** After this event the touch belongs to the node; what had it below the node gets a cancel. */
  takeOver(node: Node): void {
    touches.takeOver(this.id, node);
  }

  /** Whether someone has already taken the touch over in this event. */
  get taken(): boolean {
    return touches.isTaken(this.id);
  }
}

/**
 * Brings touches to the nodes. The topmost node that listens takes a touch and keeps it to the end. A listener that
 * has heard a touch start hears it end or cancel, whatever happens to the tree and to events on their way.
 */
class Touches {
  #held: HeldTouch[] = [];

  start(id: number, x: number, y: number): void {
    this.cancel(id);
    if (this.#held.length > 0 && !application.multiTouch) return;
    const touch: HeldTouch = {
      id,
      x,
      y,
      dx: 0,
      dy: 0,
      startX: x,
      startY: y,
      owner: null,
      watchers: [],
      taker: null,
      waiting: new Set(),
    };
    this.#held.push(touch);
    const heard = new Map<Node, boolean>();
    for (const node of hitNodes(touch)) {
      if (!node.activeInScene) continue;
      if (!heard.has(node)) this.#tell(touch, 'start', node, heard);
      if (heard.get(node) !== false) {
        touch.owner = node;
        break;
      }
      touch.watchers.push(node);
    }
    for (const node of heard.keys()) touch.waiting.add(node);
    this.#handOver(touch);
  }

  move(id: number, x: number, y: number): void {
    const touch = this.#find(id);
    if (!touch || (x === touch.x && y === touch.y)) return;
    for (const other of this.#held) {
      other.dx = 0;
      other.dy = 0;
    }
    touch.dx = x - touch.x;
    touch.dy = y - touch.y;
    touch.x = x;
    touch.y = y;
    this.#tellAll(touch, () => 'move');
    this.#handOver(touch);
  }

  end(id: number, x: number, y: number): void {
    this.move(id, x, y);
    this.#finish(id, (node, touch) => (isHit(node, touch) && !isCovered(touch) ? 'end' : 'cancel'));
  }

  /** The system has taken the touch away. */
  cancel(id: number): void {
    this.#finish(id, () => 'cancel');
  }

  /** See the event; the first node that asks gets the touch. */
  takeOver(id: number, node: Node): void {
    const touch = this.#find(id);
    if (touch) touch.taker ??= node;
  }

  isTaken(id: number): boolean {
    return Boolean(this.#find(id)?.taker);
  }

  /** Null for a finger that no node took, or that is not on the screen. */
  ownerOf(id: number): Node | null {
    return this.#find(id)?.owner ?? null;
  }

  #find(id: number): HeldTouch | undefined {
    return this.#held.find(touch => touch.id === id);
  }

  #handOver(touch: HeldTouch): void {
    const { owner, taker } = touch;
    touch.taker = null;
    if (!taker || taker === owner) return;
    touch.owner = taker;
    if (!owner) return;
    const heard = new Map<Node, boolean>();
    this.#tell(touch, 'cancel', owner, heard, taker);
    for (const node of heard.keys()) touch.waiting.delete(node);
  }

  #finish(id: number, phaseFor: (node: Node, touch: HeldTouch) => TouchPhase): void {
    const touch = this.#find(id);
    if (!touch) return;
    const heard = this.#tellAll(touch, node => phaseFor(node, touch));
    this.#held = this.#held.filter(other => other !== touch);
    for (const node of touch.waiting)
      if (!heard.has(node)) this.#tell(touch, 'cancel', node, heard, node.parent);
  }

  #tellAll(touch: HeldTouch, phaseFor: (node: Node) => TouchPhase): Map<Node, boolean> {
    const heard = new Map<Node, boolean>();
    for (const node of [...touch.watchers, touch.owner]) {
      if (node?.activeInScene) this.#tell(touch, phaseFor(node), node, heard);
    }
    return heard;
  }

  /** First down from the root to the target, then up from the target; nodes that have heard the event are left out. */
  #tell(
    touch: HeldTouch,
    phase: TouchPhase,
    target: Node,
    heard: Map<Node, boolean>,
    below: Node | null = null,
  ): void {
    const event = new TouchEvent(phase, target, touch, this.#held);
    const path: Node[] = [];
    for (let node: Node | null = target; node && node !== below; node = node.parent) {
      if (!heard.has(node)) path.push(node);
    }
    for (const type of ['touch-first', `touch-${phase}`] as const) {
      for (const node of type === 'touch-first' ? path.toReversed() : path) {
        if (!node.hasListener(type)) continue;
        event.swallow = heard.get(node) ?? true;
        node.emit(type, event);
        heard.set(node, event.swallow);
        if (event.stopped) return;
      }
    }
  }
}

export const touches = new Touches();

/** The nodes at a place, the topmost first: those that listen to touches, or others that are asked for. */
export function hitNodes(place: Readonly<Vec2>, counts: (node: Node) => boolean = listens): Node[] {
  const hits: Node[] = [];
  const { scene } = game;
  for (const root of scene.drawOrder.toReversed()) {
    const point = pointOn(root, place);
    if (point) collectHits(root, point, counts, hits);
  }
  if (counts(scene)) hits.push(scene);
  return hits;
}

function collectHits(node: Node, point: Readonly<Vec2>, counts: (node: Node) => boolean, hits: Node[]): void {
  if (!node.active) return;
  if (showsChildren(node, point)) {
    const children = node.drawOrder;
    for (let i = children.length - 1; i >= 0; i--) collectHits(children[i]!, point, counts, hits);
  }
  if (counts(node) && node.contains(point)) hits.push(node);
}

const listens = (node: Node) => HEARD.some(type => node.hasListener(type));

function isHit(node: Node, place: Readonly<Vec2>): boolean {
  const point = pointOn(rootOf(node), place);
  if (!point || !node.contains(point)) return false;
  for (let parent = node.parent; parent; parent = parent.parent)
    if (!showsChildren(parent, point)) return false;
  return true;
}

/**
 * Whether something has come to lie over what the finger holds: another finger may have opened a window or begun to
 * wait for an answer. What the player no longer reaches must not act when he lets go.
 */
function isCovered(touch: HeldTouch): boolean {
  const top = hitNodes(touch).find(node => !touch.watchers.includes(node));
  const holders = [touch.owner, touch.taker];
  for (let node: Node | null = top ?? null; node; node = node.parent)
    if (holders.includes(node)) return false;
  return top !== undefined;
}

/** The point of a root that is drawn at a place of the screen; null for a field that is not drawn. */
function pointOn(root: Node, place: Readonly<Vec2>): Readonly<Vec2> | null {
  const camera = cameraOf(root);
  return camera ? camera.screenToWorld(place) : camera === null ? null : place;
}

function showsChildren(node: Node, point: Readonly<Vec2>): boolean {
  const mask = node.getComponent(Mask);
  return !mask?.enabled || mask.shows(point);
}
