import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { type Vec3, vec3 } from '#engine/vec3';
import { type TextStyleName, textStyles } from '#ui/theme';
import { pulse } from './pulse';

/** Seconds without a hit that end a run. */
const LASTS = 1.5;

/** Hits up to which a run looks one way, and the next. */
const tiers = [10, 20];

/** Counts the hits of a run. */
export class HitGo extends Component {
  num = ref(Label);
  ditu = ref(Sprite);
  /** Of the three looks. */
  fonts: readonly TextStyleName[] = ['hitWhite', 'hitYellow', 'hitRed'];
  spriteFrames = refs(SpriteFrame);
  /** The word beside the count. */
  ji = ref(Node);
  /** Where it shows, and where it hides. */
  pos1 = vec3();
  pos2 = vec3();
  /** Since the last hit. */
  time = 0;
  count = 0;
  #isPlaced = false;

  override start(): void {
    if (!this.#isPlaced) this.place(this.node.position);
  }

  place(position: Vec3): void {
    this.#isPlaced = true;
    this.pos1 = position;
    this.pos2 = vec3(-600, position.y);
    if (this.count <= 0) this.node.position = this.pos2;
  }

  hit(): void {
    if (this.count <= 0) this.#slideTo(this.pos1, 0.2);
    this.time = 0;
    this.count++;
    const tier = tiers.filter(most => this.count > most).length;
    this.num.text = String(this.count);
    Object.assign(this.num, textStyles[this.fonts[tier]!]);
    this.ditu.frame = this.spriteFrames[tier]!;
    pulse(this.num.node);
    stopTweens(this.ji);
    tween(this.ji)
      .to(0.05, { position: vec3(35, 5) })
      .to(0.05, { position: vec3(25, -5) })
      .to(0.05, { position: vec3(30, 0) })
      .start();
  }

  override update(dt: number): void {
    if (this.count <= 0) return;
    this.time += dt;
    if (this.time < LASTS) return;
    this.count = 0;
    this.#slideTo(this.pos2, 0.3);
  }

  #slideTo(position: typeof this.pos1, seconds: number): void {
    stopTweens(this.node);
    tween(this.node).to(seconds, { position }).start();
  }
}
