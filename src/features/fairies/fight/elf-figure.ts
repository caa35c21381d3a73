import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { setSprite } from '#state/utils';

const HOVER = { height: 5, seconds: 1.6 };
/** Beats of the wings in a second. */
const FLUTTER = 5;
const ATTACK = 0.32;
/** How she comes: out of nothing, and a little too large for a moment. */
const COMING = 0.35;
/** A fairy grows with each merge, and in the hand of the player. */
const SIZE = { first: 0.94, level: 0.06, held: 1.22 };

/** The picture of a fairy: it hovers, and leans forward when it does something. */
export class ElfFigure extends Component {
  picture = ref(Sprite);
  timeScale = 1;
  level = 1;
  isHeld = false;
  #age = Math.random() * HOVER.seconds;
  /** Seconds until she has come. */
  #comes = 0;
  /** Seconds that are left of an attack. */
  #acts = 0;
  #acted: (() => void) | null = null;

  setSkin(skin: string): void {
    void setSprite(this.picture, skin);
  }

  get animation(): 'await' | 'attack' {
    return this.#acts > 0 ? 'attack' : 'await';
  }

  play(animation: 'await' | 'attack', completed: (() => void) | null = null): void {
    this.#acts = animation === 'attack' ? ATTACK : 0;
    this.#acted = completed;
  }

  /** After a delay in seconds, so that several can come one after the other. */
  come(delay = 0): void {
    this.#comes = COMING + delay;
  }

  get #size(): number {
    const size = (SIZE.first + SIZE.level * (this.level - 1)) * (this.isHeld ? SIZE.held : 1);
    const left = Math.min(1, Math.max(0, this.#comes / COMING));
    return size * (1 - left ** 2) * (1 + 0.9 * left * (1 - left));
  }

  override update(dt: number): void {
    const { node } = this.picture;
    this.#age += dt * this.timeScale;
    this.#comes -= dt;
    const lean = this.#acts > 0 ? Math.sin((this.#acts / ATTACK) * Math.PI) : 0;
    const size = this.#size;
    // She grows from her feet on.
    const feet = (node.height / 2) * (size - 1);
    node.setPosition(14 * lean, feet + HOVER.height * Math.sin((this.#age / HOVER.seconds) * 2 * Math.PI));
    node.setScale(size * (1 + 0.035 * Math.sin(this.#age * FLUTTER * 2 * Math.PI)), size);
    node.angle = -10 * lean;
    if (this.#acts <= 0) return;
    this.#acts -= dt * this.timeScale;
    if (this.#acts > 0) return;
    const acted = this.#acted;
    this.#acted = null;
    acted?.();
  }
}
