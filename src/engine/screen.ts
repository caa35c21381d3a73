import { Emitter } from './emitter';

/** Views are drawn for this size. */
export const DESIGN_WIDTH = 750;
export const DESIGN_HEIGHT = 1334;

/** Higher screens, in heights per width, show the whole design width; others the whole design height. */
const TALL = 1.7;

/** How much of the game's plane the player sees, in design units; its lower left corner is the origin. */
class Screen extends Emitter<{ resized: [] }> {
  #width = DESIGN_WIDTH;
  #height = DESIGN_HEIGHT;
  #scale = 1;
  #above = 0;
  #below = 0;

  get visibleWidth(): number {
    return this.#width;
  }

  get visibleHeight(): number {
    return this.#height;
  }

  /** Pixels of a design unit. */
  get scale(): number {
    return this.#scale;
  }

  /** Design units of the device's screen above the plane, where a notch or a button of the host may lie. */
  get above(): number {
    return this.#above;
  }

  get below(): number {
    return this.#below;
  }

  /** In pixels; `above` and `below` are left out of the plane. */
  resize(pixelWidth: number, pixelHeight: number, { above = 0, below = 0 } = {}): void {
    const free = pixelHeight - above - below;
    if (pixelWidth <= 0 || free <= 0) return;
    const tall = free / pixelWidth > TALL;
    this.#scale = tall ? pixelWidth / DESIGN_WIDTH : free / DESIGN_HEIGHT;
    this.#width = pixelWidth / this.#scale;
    this.#height = free / this.#scale;
    this.#above = above / this.#scale;
    this.#below = below / this.#scale;
    this.emit('resized');
  }
}

export const screen = new Screen();
