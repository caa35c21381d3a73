import { Visual } from './visual';

/** A visual made of pictures, which can all be coloured. */
export abstract class Tinted extends Visual {
  private tint = '#ffffff';
  private isGrey = false;

  /** "#rrggbb" or "#rrggbbaa", multiplied with the pictures. */
  get color(): string {
    return this.tint;
  }
  set color(color: string) {
    if (color === this.tint) return;
    this.tint = color;
    this.looksDifferent();
  }

  get grey(): boolean {
    return this.isGrey;
  }
  set grey(grey: boolean) {
    if (grey === this.isGrey) return;
    this.isGrey = grey;
    this.looksDifferent();
  }
}
