/** More pixels than this for each of the screen's own units cost time and are not seen. */
export const SHARPEST = 2;

/** A picture file that has been loaded; what PixiJS takes for one. */
export interface LoadedImage {
  readonly width: number;
  readonly height: number;
}

/** What the painter draws on and with: a page or a mini game. Sizes, touches, sounds and keyboards are its own affair. */
export interface Surface {
  canvas: { width: number; height: number };
  /** `type`, such as ".png", is for addresses that do not end with it. */
  loadImage(source: string, type?: string): Promise<LoadedImage>;
  createVideo?(): HTMLVideoElement;
}
