import { Tinted } from '../ui/tinted';
import type { Part } from './rig';

/** A visual that is drawn as a figure of parts. */
export abstract class Figure extends Tinted {
  /** What is to be drawn now, from the lowest to the topmost. The same objects each time, moved. */
  abstract get parts(): readonly Part[];
}
