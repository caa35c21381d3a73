import type { Node } from '../node';
import { moved } from '../transform';
import type { Vec2, Vec3 } from '../vec3';
import { rootOf } from './camera';
import type { Collider } from './collider';

/** A collider as it lies in its root now: a box turned in the plane of the screen, upright in depth. */
interface Shape {
  collider: Collider;
  root: Node;
  middle: Vec3;
  /** From the middle to the middle of two sides. */
  along: Vec2;
  across: Vec2;
  /** From the middle as far as it extends to the left and right. */
  reach: number;
  depth: number;
}

/** What a collider that listens knew after the last frame. */
interface Memory {
  touching: Set<Collider>;
  middle: Vec3 | null;
}

interface Contact {
  other: Collider;
  /** When it came about, as a share of the frame. */
  since: number;
}

/**
 * Finds the shapes that touch, once a frame. A collider that listens is followed on its way since the last frame, so
 * that it misses nothing however fast it flies, and tells of what it met first. Only shapes of one root can touch.
 */
class Contacts {
  readonly #memories = new Map<Collider, Memory>();

  add(collider: Collider): void {
    this.#memories.set(collider, { touching: new Set(), middle: null });
  }

  remove(collider: Collider): void {
    this.#memories.delete(collider);
    for (const [other, { touching }] of this.#memories) {
      if (touching.delete(collider)) other.contacts.emit('leave', collider);
    }
  }

  step(): void {
    const listening = [...this.#memories.keys()].filter(collider => collider.listens);
    if (listening.length === 0) return;
    const shapes = new Map<Collider, Shape>();
    for (const collider of this.#memories.keys()) {
      if (!collider.node.ending) shapes.set(collider, shapeOf(collider));
    }
    for (const collider of listening) {
      const shape = shapes.get(collider);
      if (shape) this.#look(shape, shapes.values());
    }
  }

  #look(shape: Shape, shapes: Iterable<Shape>): void {
    const { collider, middle } = shape;
    const memory = this.#memories.get(collider);
    if (!memory) return;
    const contacts: Contact[] = [];
    for (const other of shapes) {
      if (other === shape || other.root !== shape.root) continue;
      if ((collider.mask & other.collider.group) === 0) continue;
      // What it touched already it may have left on its way.
      const from = memory.touching.has(other.collider) ? middle : (memory.middle ?? middle);
      if (isBeside(shape, from, other)) continue;
      const since = meeting(shape, from, other);
      if (since !== null) contacts.push({ other: other.collider, since });
    }
    memory.middle = middle;
    this.#tell(collider, memory, contacts);
  }

  #tell(collider: Collider, { touching }: Memory, contacts: Contact[]): void {
    if (contacts.length === 0 && touching.size === 0) return;
    const now = new Set(contacts.map(({ other }) => other));
    for (const other of touching) {
      if (now.has(other)) continue;
      touching.delete(other);
      collider.contacts.emit('leave', other);
    }
    for (const { other } of contacts.sort((a, b) => a.since - b.since)) {
      // A listener may have ended either of them.
      if (!collider.life.active || collider.node.ending) return;
      if (!other.life.active || other.node.ending) continue;
      const known = touching.has(other);
      touching.add(other);
      collider.contacts.emit(known ? 'stay' : 'enter', other);
    }
  }
}

function shapeOf(collider: Collider): Shape {
  const { node, offset, extent } = collider;
  const m = node.worldMatrix();
  const along = { x: (m.a * extent.x) / 2, y: (m.b * extent.x) / 2 };
  const across = { x: (m.c * extent.y) / 2, y: (m.d * extent.y) / 2 };
  return {
    collider,
    root: rootOf(node),
    middle: moved(offset, m),
    along,
    across,
    reach: Math.abs(along.x) + Math.abs(across.x),
    depth: Math.abs((m.scaleZ * extent.z) / 2),
  };
}

/** Most shapes are far from each other, which is soon told. */
function isBeside({ middle, reach }: Shape, from: Readonly<Vec3>, other: Shape): boolean {
  const { x } = other.middle;
  const apart = reach + other.reach + 1e-6;
  return Math.min(from.x, middle.x) - x > apart || x - Math.max(from.x, middle.x) > apart;
}

/** When a shape that comes from a place meets another that rests: 0 to 1, or null. Touching edges count. */
function meeting(shape: Shape, from: Readonly<Vec3>, other: Shape): number | null {
  let first = 0;
  let last = 1;
  /** Narrows the time by one axis: start and end of the way along it, and how near is a touch. */
  const narrow = (start: number, end: number, reach: number): boolean => {
    const way = end - start;
    if (Math.abs(way) < 1e-9) return Math.abs(end) <= reach + 1e-9;
    const [a, b] = [(-reach - start) / way, (reach - start) / way];
    first = Math.max(first, Math.min(a, b));
    last = Math.min(last, Math.max(a, b));
    return first <= last + 1e-9;
  };
  if (!narrow(from.z - other.middle.z, shape.middle.z - other.middle.z, shape.depth + other.depth))
    return null;
  const start = { x: from.x - other.middle.x, y: from.y - other.middle.y };
  const end = { x: shape.middle.x - other.middle.x, y: shape.middle.y - other.middle.y };
  const sides = [shape.along, shape.across, other.along, other.across];
  for (const axis of sides) {
    const reach = sides.reduce((sum, side) => sum + Math.abs(dot(side, axis)), 0);
    if (!narrow(dot(start, axis), dot(end, axis), reach)) return null;
  }
  return first;
}

const dot = (a: Vec2, b: Vec2) => a.x * b.x + a.y * b.y;

export const contacts = new Contacts();
