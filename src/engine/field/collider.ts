import { Component } from '../component';
import { Emitter } from '../emitter';
import type { Vec3 } from '../vec3';
import { contacts } from './contacts';

interface ContactEvents {
  enter: [other: Collider];
  /** In each further frame. */
  stay: [other: Collider];
  leave: [other: Collider];
}

/**
 * A shape that can be touched. One with listeners tells of the shapes that its mask admits, whether they have
 * listeners or not; the others are only touched.
 */
export abstract class Collider extends Component {
  /** Bits of the groups that the shape belongs to. */
  group = 1;
  /** Bits of the groups whose shapes it tells of. */
  mask = -1;
  /** Middle of the shape in the space of the node. */
  offset: Vec3 = { x: 0, y: 0, z: 0 };
  readonly #contacts = new Emitter<ContactEvents>();

  get contacts(): Emitter<ContactEvents> {
    return this.#contacts;
  }

  /** Whether anybody wants to know what it touches. */
  get listens(): boolean {
    const events = this.#contacts;
    return events.has('enter') || events.has('stay') || events.has('leave');
  }

  /** Extent along the axes of the node. */
  abstract get extent(): Readonly<Vec3>;

  override onEnable(): void {
    contacts.add(this);
  }

  override onDisable(): void {
    contacts.remove(this);
  }
}

export class BoxCollider extends Collider {
  size: Vec3 = { x: 1, y: 1, z: 1 };

  override get extent(): Readonly<Vec3> {
    return this.size;
  }
}

/** Upright, with round ends above and below the cylinder. Contacts take it for the box around it. */
export class CapsuleCollider extends Collider {
  radius = 0.5;
  /** Of the cylinder. */
  height = 1;

  override get extent(): Readonly<Vec3> {
    const width = 2 * this.radius;
    return { x: width, y: this.height + width, z: width };
  }
}
