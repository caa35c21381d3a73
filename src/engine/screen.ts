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

  resize(pixelWidth: number, pixelHeight: number): void {
    if (pixelWidth <= 0 || pixelHeight <= 0) return;
    const tall = pixelHeight / pixelWidth > TALL;
    this.#scale = tall ? pixelWidth / DESIGN_WIDTH : pixelHeight / DESIGN_HEIGHT;
    this.#width = pixelWidth / this.#scale;
    this.#height = pixelHeight / this.#scale;
    this.emit('resized');
  }
}

export const screen = new Screen();
