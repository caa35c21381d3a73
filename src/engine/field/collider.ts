import { Component } from '../component';
import { Emitter } from '../emitter';
import type { Vec3 } from '../vec3';
import { contacts } from './contacts';

export interface ContactEvents {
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

  /** Whether a listener wants to know what it touches. */
  get listens(): boolean {
    return this.#contacts.isHeard;
  }

  /** Along an axis of the node. */
  abstract extent(axis: keyof Vec3): number;

  override onEnable(): void {
    contacts.add(this);
  }

  override onDisable(): void {
    contacts.remove(this);
  }
}

export class BoxCollider extends Collider {
  size: Vec3 = { x: 1, y: 1, z: 1 };

  override extent(axis: keyof Vec3): number {
    return this.size[axis];
  }
}

/** Upright, with round ends above and below the cylinder. Contacts take it for the box around it. */
export class CapsuleCollider extends Collider {
  radius = 0.5;
  /** Of the cylinder. */
  height = 1;

  override extent(axis: keyof Vec3): number {
    const width = 2 * this.radius;
    return axis === 'y' ? this.height + width : width;
  }
}
