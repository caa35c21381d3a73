/*
 * Turns the contacts of an effect's shape into hits on enemy units. A shape is given its caster,
 * skill and callback; on start it takes the caster's camp and listens, and a contact between
 * living units goes to the callback with the skill, the shape's number and the push. A set binds
 * its shapes to one skill and one callback, then either starts them by their delays or switches
 * each off at its first hit. A shape's node goes with its clip, at a time limit, or once its
 * caster is dead.
 */
import { Component } from '#engine/component';
import { Collider } from '#engine/field/collider';
import type { Clips } from '#engine/motion/clips';
import { clipsOf } from '#engine/motion/node-animation';
import { refs } from '#engine/refs';
import { CCError } from '#startup/cc-log';
import { audioManage } from '#state/audio-manage';
import type { CObject } from '../units/c-object';
import type { FSkillData } from '../units/casts/f-skill-data';
import { unitOf } from '../units/fight-unit';
import { setShapeCamp } from './collider-group';

export type HitEvent = (
  skill: FSkillData,
  target: CObject,
  segment: number,
  extra: { hitBack: number },
) => void;

/** Seconds; an effect with a clip lives as long as the clip, yet no longer. */
const LONGEST = 10;
const WITHOUT_CLIP = 2;

/** The shape of a skill's effect. Every enemy that enters it is hit once. */
export class ColliderEvent extends Component {
  /** Seconds until it starts, as one of several shapes. */
  delayed = 0;
  /** How far a hit pushes back; -1 throws into the air. */
  hitValue = 0;
  /** That of the node where none is set. */
  collider: Collider | null = null;
  hitEvent: HitEvent | null = null;
  /**
   * Handed to the callback as the segment: 0 unless a set puts in the shape's place in its list.
   */
  currentEventIndex = 0;
  #owner: CObject | null = null;
  #skill: FSkillData | null = null;

  set cobject(owner: CObject | null) {
    this.#owner = owner;
  }

  protected get owner(): CObject | null {
    return this.#owner;
  }

  protected get currentSkill(): FSkillData | null {
    return this.#skill;
  }

  get animation(): Clips | null {
    return clipsOf(this.node);
  }

  /**
   * Also fits the first clip to the pace of the fight: at a time scale of 2 it is over in half the
   * time. Without a skill, caster or field the speed is 1.
   */
  setCurrentSkill(skill: FSkillData | null): void {
    this.#skill = skill;
    const clip = this.animation?.list[0];
    if (clip) clip.speed = skill?.cobject?.ff?.timeScale ?? 1;
  }

  setColliderGroup(camp: CObject['campType']): void {
    if (this.collider) setShapeCamp(this.collider, camp);
  }

  override start(): void {
    // Has to come before the camp and the listener, as both pass over a missing collider without a
    // word.
    this.collider ??= this.getComponent(Collider);
    this.animation?.on('finished', () => this.node.destroy(), this);
    // Bounds the life of the node even if its clip loops and so never finishes.
    this.scheduleOnce(() => this.node.destroy(), this.animation ? LONGEST : WITHOUT_CLIP);
    if (this.#owner) this.setColliderGroup(this.#owner.campType);
    this.listen();
  }

  protected listen(): void {
    this.collider?.contacts.on('enter', other => this.#touch(unitOf(other.node)), this);
  }

  override update(): void {
    if (this.#owner && !this.#owner.isAlive) this.node.destroy();
  }

  override onDestroy(): void {
    this.animation?.offOwner(this);
    this.collider?.contacts.offOwner(this);
  }

  #touch(target: CObject | null): void {
    // The caster is checked here too, since a contact can come after its death and before the next
    // update.
    if (target?.isAlive && this.#owner?.isAlive) this.touched(target);
  }

  touched(target: CObject): void {
    if (this.#skill) this.hitEvent?.(this.#skill, target, this.currentEventIndex, { hitBack: this.hitValue });
  }

  // Marks of the clip

  onVibrateUD(strength: number): void {
    this.#owner?.ff?.cameraVibrateUD(strength);
  }

  onVibrateLR(strength: number): void {
    this.#owner?.ff?.cameraVibrateLR(strength);
  }

  onVibrateSpan(strength: number): void {
    this.#owner?.ff?.cameraVibrateSpan(strength);
  }

  onMapBlack(seconds: number): void {
    this.#owner?.onMapBlack(seconds);
  }

  onMoveCamera(distance: number, seconds: number): void {
    const field = this.#owner?.ff;
    if (field?.main === this.#owner) field?.moveCamera(distance, seconds);
  }

  onSound(name: string): void {
    void audioManage.playOneShot(`sound/${name}`);
  }
}

/** Several shapes that strike one after another, each for a share of the skill. */
export class MultipleColliderEvent extends Component {
  colliderEvents = refs(ColliderEvent);

  init(skill: FSkillData, hit: HitEvent): void {
    this.bindAll('MultipleColliderEvent', skill, () => hit);
    this.colliderEvents.forEach((shape, index) => {
      // Hidden first, so that a shape with a delay can touch nobody until its turn.
      if (shape) shape.node.active = false;
      this.playAni(index);
    });
  }

  playAni(index: number): void {
    const shape = this.colliderEvents[index];
    if (!shape) return;
    const begin = () => {
      shape.node.active = true;
      shape.animation?.play();
    };
    // The timer runs on the set, because the shape's own node is inactive while it waits.
    if (shape.delayed > 0) this.scheduleOnce(begin, shape.delayed);
    else begin();
  }

  protected bindAll(name: string, skill: FSkillData, hitOf: (shape: ColliderEvent) => HitEvent): void {
    this.colliderEvents.forEach((shape: ColliderEvent | null, index) => {
      if (!shape) {
        CCError(`${name} : i==null`, skill.__skill.name);
        // An empty place is logged and skipped, but still counts: with the second of three
        // missing, the others keep segments 0 and 2.
        return;
      }
      shape.cobject = skill.cobject;
      shape.setCurrentSkill(skill);
      shape.currentEventIndex = index;
      shape.hitEvent = hitOf(shape);
    });
  }
}

/** Shapes that are there at once; each hits one unit. */
export class CircleColliderEvent extends MultipleColliderEvent {
  override init(skill: FSkillData, hit: HitEvent): void {
    this.bindAll('CircleColliderEvent', skill, shape => (...blow) => {
      // Switched off before the hit is passed on, so one shape yields one blow. Delays play no
      // part here, as nothing is scheduled.
      shape.node.active = false;
      hit(...blow);
    });
  }
}
