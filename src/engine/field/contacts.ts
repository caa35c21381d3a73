import type { Node } from '../node';
import { moved } from '../transform';
import { type Vec2, type Vec3, vec3 } from '../vec3';
import { rootOf } from './camera';
import type { Collider, ContactEvents } from './collider';

/** A collider as it lies in its root: a box turned in the plane of the screen, upright in depth. */
class Shape {
  readonly touching = new Set<Collider>();
  root: Node | null = null;
  readonly middle = vec3();
  /** The middle when the collider last looked around. */
  before: Vec3 | null = null;
  /** From the middle to the middle of two sides. */
  readonly along: Vec2 = { x: 0, y: 0 };
  readonly across: Vec2 = { x: 0, y: 0 };
  /** From the middle as far as it extends to the left and right. */
  reach = 0;
  depth = 0;
  #placed = 0;

  constructor(readonly collider: Collider) {}

  /** Once for each moment. */
  place(moment: number): void {
    if (moment === this.#placed) return;
    this.#placed = moment;
    const { collider, middle, along, across } = this;
    const { node, offset } = collider;
    const m = node.worldMatrix();
    this.root = rootOf(node);
    const { x, y, z } = moved(offset, m);
    middle.x = x;
    middle.y = y;
    middle.z = z;
    const width = collider.extent('x');
    along.x = (m.a * width) / 2;
    along.y = (m.b * width) / 2;
    const height = collider.extent('y');
    across.x = (m.c * height) / 2;
    across.y = (m.d * height) / 2;
    this.reach = Math.abs(along.x) + Math.abs(across.x);
    this.depth = Math.abs((m.scaleZ * collider.extent('z')) / 2);
  }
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
  readonly #shapes = new Map<Collider, Shape>();
  /** Ends with the frame and with each listener, which may move or change any shape. */
  #moment = 0;

  add(collider: Collider): void {
    this.#shapes.set(collider, new Shape(collider));
  }

  remove(collider: Collider): void {
    this.#shapes.delete(collider);
    for (const [other, { touching }] of this.#shapes) {
      if (touching.delete(collider)) other.contacts.emit('leave', collider);
    }
  }

  step(): void {
    this.#moment++;
    const shapes = [...this.#shapes.values()];
    for (const shape of shapes) if (shape.collider.listens) this.#look(shape, shapes);
  }

  #look(shape: Shape, others: readonly Shape[]): void {
    const { collider, middle, touching } = shape;
    // A listener may have switched it off.
    if (this.#shapes.get(collider) !== shape || collider.node.ending) return;
    shape.place(this.#moment);
    const contacts: Contact[] = [];
    for (const other of others) {
      if ((collider.mask & other.collider.group) === 0 || other === shape) continue;
      other.place(this.#moment);
      if (other.root !== shape.root) continue;
      // What it touched already it may have left on its way.
      const from = touching.has(other.collider) ? middle : (shape.before ?? middle);
      if (isBeside(shape, from, other)) continue;
      const since = meeting(shape, from, other);
      if (since !== null) insert(contacts, { other: other.collider, since });
    }
    shape.before = { ...middle };
    this.#tell(shape, contacts);
  }

  #tell({ collider, touching }: Shape, contacts: Contact[]): void {
    for (const other of touching) {
      if (contacts.some(contact => contact.other === other)) continue;
      touching.delete(other);
      this.#emit(collider, 'leave', other);
    }
    for (const { other } of contacts) {
      // A listener may have ended either of them.
      if (!collider.life.active || collider.node.ending) return;
      if (!other.life.active || other.node.ending) continue;
      const known = touching.has(other);
      touching.add(other);
      this.#emit(collider, known ? 'stay' : 'enter', other);
    }
  }

  #emit(collider: Collider, event: keyof ContactEvents, other: Collider): void {
    if (!collider.contacts.has(event)) return;
    collider.contacts.emit(event, other);
    this.#moment++;
  }
}

/** In the order in which they came about. */
function insert(contacts: Contact[], contact: Contact): void {
  let place = contacts.push(contact) - 1;
  for (; place > 0 && contacts[place - 1]!.since > contact.since; place--) {
    contacts[place] = contacts[place - 1]!;
  }
  contacts[place] = contact;
}

/** Most shapes are far from each other, which is soon told. */
function isBeside({ middle, reach }: Shape, from: Readonly<Vec3>, other: Shape): boolean {
  const { x } = other.middle;
  const apart = reach + other.reach + 1e-6;
  return Math.min(from.x, middle.x) - x > apart || x - Math.max(from.x, middle.x) > apart;
}

/** When a shape that comes from a place meets another that rests: 0 to 1, or null. Touching edges count. */
function meeting(shape: Shape, from: Readonly<Vec3>, other: Shape): number | null {
  const { middle } = shape;
  const { x, y, z } = other.middle;
  const time = new Span();
  if (!time.narrow(from.z - z, middle.z - z, shape.depth + other.depth)) return null;
  const start = { x: from.x - x, y: from.y - y };
  const end = { x: middle.x - x, y: middle.y - y };
  for (const axis of [shape.along, shape.across, other.along, other.across]) {
    if (!time.narrow(dot(start, axis), dot(end, axis), reachAlong(axis, shape, other))) return null;
  }
  return time.first;
}

/** The part of a way, as shares of it, on which two shapes can touch. */
class Span {
  first = 0;
  last = 1;

  /** By one axis: start and end of the way along it, and how near is a touch. False when nothing is left. */
  narrow(start: number, end: number, reach: number): boolean {
    const way = end - start;
    if (Math.abs(way) < 1e-9) return Math.abs(end) <= reach + 1e-9;
    const a = (-reach - start) / way;
    const b = (reach - start) / way;
    this.first = Math.max(this.first, Math.min(a, b));
    this.last = Math.min(this.last, Math.max(a, b));
    return this.first <= this.last + 1e-9;
  }
}

const reachAlong = (axis: Vec2, { along, across }: Shape, other: Shape): number =>
  Math.abs(dot(along, axis)) +
  Math.abs(dot(across, axis)) +
  Math.abs(dot(other.along, axis)) +
  Math.abs(dot(other.across, axis));

const dot = (a: Vec2, b: Vec2) => a.x * b.x + a.y * b.y;

export const contacts = new Contacts();
