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
    this.tint = color;
    this.looksDifferent();
  }

  get grey(): boolean {
    return this.isGrey;
  }
  set grey(grey: boolean) {
    this.isGrey = grey;
    this.looksDifferent();
  }
}
