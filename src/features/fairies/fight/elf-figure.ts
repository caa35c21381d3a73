import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { setSprite } from '#state/utils';

const HOVER = { height: 5, seconds: 1.6 };
/** Beats of the wings in a second. */
const FLUTTER = 5;
const ATTACK = 0.32;

/** The picture of a fairy: it hovers, and leans forward when it does something. */
export class ElfFigure extends Component {
  picture = ref(Sprite);
  timeScale = 1;
  #age = Math.random() * HOVER.seconds;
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

  override update(dt: number): void {
    const { node } = this.picture;
    this.#age += dt * this.timeScale;
    const lean = this.#acts > 0 ? Math.sin((this.#acts / ATTACK) * Math.PI) : 0;
    node.setPosition(14 * lean, HOVER.height * Math.sin((this.#age / HOVER.seconds) * 2 * Math.PI));
    node.setScale(1 + 0.035 * Math.sin(this.#age * FLUTTER * 2 * Math.PI), 1);
    node.angle = -10 * lean;
    if (this.#acts <= 0) return;
    this.#acts -= dt * this.timeScale;
    if (this.#acts > 0) return;
    const acted = this.#acted;
    this.#acted = null;
    acted?.();
  }
}
