/*
 * Carries a pet's shot from firing to its end. `fire` fixes a direction once, `update` moves the
 * node along it, and a contact reported by the collider leads to `#hit`, which deals the damage
 * and ends the node. A shot that strikes nobody ends by its timer. `my` has to be set before
 * `start`, which takes the camp from it, and `#hit` also needs `AA`.
 */
import { Component } from '#engine/component';
import { Collider } from '#engine/field/collider';
import { ParticleView } from '#engine/motion/particles';
import { ref } from '#engine/refs';
import { type Vec3, vec3 } from '#engine/vec3';
import type { CObject } from '../units/c-object';
import { calDamage } from '../units/damage/damage-formulas';
import { unitOf } from '../units/fight-unit';
import type { PetObject } from '../units/pet-object';
import { setShapeCamp } from './collider-group';
import { reached } from './reached';
import { IconType } from './tip-kinds';

/** Seconds after which a shot that met nobody ends. */
const LONGEST = 5;

/** Height of an enemy's middle. */
const AIM = 1.2;

/** A pet's shot: flies straight on and hits the first enemy that it meets. */
export class Projectile extends Component {
  collider = ref(Collider);
  startTime = 0;
  linearSpeed = 15;
  /** The pet, and the unit that it belongs to. */
  AA: PetObject | null = null;
  my: CObject | null = null;
  ratio = 1;
  tagCobject: CObject | null = null;
  #direction: Vec3 = vec3();

  get particleSystems(): ParticleView[] {
    return this.node.getComponentsInChildren(ParticleView);
  }

  override start(): void {
    this.collider.contacts.on('enter', other => this.#hit(unitOf(other.node)), this);
    if (this.my) this.setColliderGroup(this.my.campType);
  }

  setColliderGroup(camp: CObject['campType']): void {
    setShapeCamp(this.collider, camp);
  }

  /**
   * Aims at where the target stands now, raised by AIM; later moves of the target don't bend the
   * flight.
   */
  fire(target: CObject): void {
    this.tagCobject = target;
    this.startTime = 0;
    const from = this.node.position;
    const aim = target.node.position;
    const way = { x: aim.x - from.x, y: aim.y + AIM - from.y, z: aim.z - from.z };
    // An offset of (3, 0, 4) has length 5 and gives the direction (0.6, 0, 0.8). The 1 prevents a
    // division by zero when the shot already stands on its aim.
    const length = Math.sqrt(way.x * way.x + way.y * way.y + way.z * way.z) || 1;
    this.#direction = { x: way.x / length, y: way.y / length, z: way.z / length };
    // Takes the sine itself as radians, which is close for flat shots: 0.2 gives 11.46 degrees,
    // the exact angle being 11.54.
    const rise = (this.#direction.y * 180) / Math.PI;
    // The picture alone turns: sines, whose last digits differ between engines, shall decide no hit.
    const picture = this.node.children[0];
    if (picture) picture.angle = from.x > aim.x ? 180 - rise : rise;
    for (const particles of this.particleSystems) particles.play();
  }

  override update(dt: number): void {
    this.startTime += dt;
    if (reached(this.startTime, LONGEST)) {
      this.node.destroy();
      return;
    }
    const { x, y, z } = this.node;
    // At speed 15 a frame of 0.1 seconds covers 1.5 units.
    const way = this.linearSpeed * dt;
    const { x: dx, y: dy, z: dz } = this.#direction;
    this.node.setPosition(x + dx * way, y + dy * way, z + dz * way);
  }

  override onDisable(): void {
    for (const particles of this.particleSystems) particles.stop();
  }

  override onDestroy(): void {
    this.collider.contacts.offOwner(this);
  }

  #hit(target: CObject | null): void {
    const { my, AA: pet, ratio } = this;
    // A contact that fails here leaves the shot flying, so it can still strike another unit.
    if (!target?.isAlive || !my?.isAlive || !pet?.ff) return;
    const damage = calDamage(my.attr, target.attr, ratio, 1, pet.ff);
    target.dedHp(damage, IconType.ys, 0, my);
    target.hitEffect(null, 2);
    pet.hitEffect(target.node);
    this.node.destroy();
  }
}
