import { Visual } from '../ui/visual';
import type { Part } from './rig';

/** A visual that is drawn as a figure of parts. */
export abstract class Figure extends Visual {
  private tint = '#ffffff';
  private isGrey = false;

  /** What is to be drawn now, from the lowest to the topmost. The same objects each time, moved. */
  abstract get parts(): readonly Part[];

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
