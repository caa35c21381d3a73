/*
 * Plays a short picture on a node: it grows quickly, fades towards the end, and then calls back
 * once. play() gives the node back to the marks of the fight for another use; playCallback()
 * leaves that to the caller. With setFollow() it also keeps to a moving node.
 */
import { Component } from '#engine/component';
import type { Node } from '#engine/node';
import type { Vec2 } from '#engine/vec3';
import { currentFight } from './current-fight';

/** Seconds that each kind shows. */
export const EFFECTS = { hit: 0.22, blast: 0.35, merge: 0.7, heal: 0.6 } as const;
export type EffectKind = keyof typeof EFFECTS;

const SIZE = { from: 0.5, to: 1.15 };

/** A picture that grows and fades once. */
export class TFEffect extends Component {
  type: EffectKind = 'hit';
  nodeFollow: Node | null = null;
  offset: Vec2 | null = null;
  #age = 0;
  #done: (() => void) | null = null;

  /** Afterwards the node waits to be used again. */
  play(kind: EffectKind): void {
    this.type = kind;
    this.playCallback(() => currentFight()?.marks.putEffect(this.node, kind));
  }

  playCallback(done: () => void): void {
    this.#age = 0;
    this.#done = done;
    this.#show();
  }

  /** Stays with somebody who moves. */
  setFollow(node: Node, offset: Vec2 | null = null): void {
    this.nodeFollow = node;
    this.offset = offset;
    this.#follow();
  }

  override onDisable(): void {
    // A node that waits for reuse must not cling to the one it followed before.
    this.nodeFollow = null;
  }

  override update(dt: number): void {
    this.#follow();
    if (!this.#done) return;
    this.#age += dt;
    this.#show();
    if (this.#age < EFFECTS[this.type]) return;
    const done = this.#done;
    // Cleared before the call, because the callback may start this effect anew, and clearing
    // afterwards would lose the new callback.
    this.#done = null;
    done();
  }

  #follow(): void {
    const { node, nodeFollow, offset } = this;
    // Once the followed node is no longer valid, the effect stays at its last place.
    if (nodeFollow?.valid) node.setPosition(nodeFollow.x + (offset?.x ?? 0), nodeFollow.y + (offset?.y ?? 0));
  }

  #show(): void {
    // Half way, the scale is 0.5 + 0.65 * 0.71, about 0.96, while the opacity is still 255 *
    // 0.875, about 223.
    const part = Math.min(1, this.#age / EFFECTS[this.type]);
    this.node.setScale(SIZE.from + (SIZE.to - SIZE.from) * part ** 0.5);
    this.node.opacity = 255 * (1 - part ** 3);
  }
}
