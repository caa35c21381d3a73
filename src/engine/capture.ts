import { SpriteFrame } from './asset';
import type { Camera } from './field/camera';
import { screen } from './screen';
import { arrangement } from './ui/arrange';

/** A picture that the painter takes; sprites show it as any other. It is freed with its last reference. */
export class CapturedFrame extends SpriteFrame {
  constructor(
    /** Null for the whole screen, taken once. What a camera sees is taken anew for each frame. */
    readonly camera: Camera | null,
    width: number,
    height: number,
  ) {
    super('capture', '', width, height);
  }
}

let take: (frame: CapturedFrame) => void = () => {};

/** For the painter: it draws the tree as it stands at the time of the call. Without one, such pictures stay empty. */
export function setCapture(next: (frame: CapturedFrame) => void): void {
  take = next;
}

/** The screen as it stands now: what enters or leaves it later in the frame does not change the picture. */
export function captureScreen(): CapturedFrame {
  const frame = new CapturedFrame(null, screen.visibleWidth, screen.visibleHeight);
  // Texts may have changed in this frame, and their neighbours not yet moved.
  arrangement.step();
  take(frame);
  return frame;
}

export function captureCamera(camera: Camera, width: number, height: number): CapturedFrame {
  const frame = new CapturedFrame(camera, width, height);
  take(frame);
  return frame;
}
