import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import { sysData } from '#state/sys-data';
import { loadUItModelByPet, pick } from '#state/utils';
import { AnimationState, playClip } from './clips';
import { Speech } from './speech';

/** Whom it follows. */
interface Owner {
  readonly node: Node;
  /** Design units a second. */
  readonly pace: number;
}

/** Units to each side, and up and down: it sets out from beyond `far`, and stops when it is as near as `near`. */
const FAR: Vec2 = { x: 180, y: 90 };
const NEAR: Vec2 = { x: 130, y: 60 };

/** So many times as far away it has been lost, and is there at once. */
const LOST = 4;

/** Seconds that a line of a pet stays. */
const LINE = 3;

/** A pet that walks behind its owner, beside whom it stands in the tree. */
export class MapPet extends Component {
  stature = ref(Node);
  body = ref(Node);
  speech = ref(Speech);
  owner: Owner | null = null;
  /** Factor on all distances. */
  reach = 1;
  /** Which way it goes: -1, 0 or 1. */
  mx = 0;
  my = 0;
  #state: AnimationState = AnimationState.Await;

  async loadPet(petId: number): Promise<void> {
    await loadUItModelByPet(petId, this.body);
    if (this.valid) playClip(this.body, this.#state);
  }

  /** Says what pets say, now and then. */
  talk(): void {
    const { textRef = [], textInterval: [least = 10, most = 20] = [] } = sysData.sysPet ?? {};
    this.speech.talk(() => pick(textRef)?.text ?? '', [least, most], LINE);
  }

  /** To the left of its owner. */
  standBeside(): void {
    if (!this.owner) return;
    const { x, y } = this.owner.node;
    this.node.setPosition(x - NEAR.x * this.reach, y);
  }

  set size(size: number) {
    this.stature.setScale(size);
  }

  override update(dt: number): void {
    const { owner, node, reach } = this;
    if (!owner) return;
    const away = { x: node.x - owner.node.x, y: node.y - owner.node.y };
    if (Math.abs(away.x) > LOST * FAR.x * reach || Math.abs(away.y) > LOST * FAR.y * reach)
      this.standBeside();
    this.mx = this.#wayOn('x', away.x, this.mx);
    this.my = this.#wayOn('y', away.y, this.my);
    const step = dt * owner.pace;
    if (this.mx || this.my) node.setPosition(node.x + this.mx * step, node.y + this.my * step);
    if (this.mx) this.body.setScale(this.mx, 1);
    const state = this.mx || this.my ? AnimationState.Run : AnimationState.Await;
    if (state === this.#state) return;
    this.#state = state;
    playClip(this.body, state);
  }

  #wayOn(axis: 'x' | 'y', away: number, way: number): number {
    const enough = (way === 0 ? FAR : NEAR)[axis] * this.reach;
    if (Math.abs(away) <= enough) return 0;
    return away > 0 ? -1 : 1;
  }
}
