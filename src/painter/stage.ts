/** In the host's screen units, from the top left. */
export interface Finger {
  id: number;
  x: number;
  y: number;
}

export type FingerPhase = 'start' | 'move' | 'end' | 'cancel';

/** As libraries know canvases. */
export interface StageCanvas {
  width: number;
  height: number;
  getContext(kind: string, attributes?: object): unknown;
}

export interface StageImage {
  src: string;
  readonly width: number;
  readonly height: number;
  onload: (() => void) | null;
  onerror: ((error?: unknown) => void) | null;
}

export interface KeyboardOptions {
  text: string;
  maxLength: number;
}

export interface SoundFile {
  volume: number;
  play(): void;
  pause(): void;
  /** Ends it for good. */
  destroy(): void;
}

/** What a program without a page draws on, and how it hears the player. */
export interface Stage {
  /** The first one is the screen, later ones are out of sight. */
  canvas(): StageCanvas;
  image(): StageImage;
  /** Each phase names the fingers that it is about. */
  onFingers(handler: (phase: FingerPhase, fingers: readonly Finger[]) => void): void;
  onResize(handler: () => void): void;
  /** Lower edge of the host's own button at the top right, which lies over the game. */
  buttonEnd(): number;
  /** There is one keyboard: a new user takes it from the last. `isEntered` is true after its key for that. */
  openKeyboard(
    options: KeyboardOptions,
    typed: (text: string) => void,
    done: (isEntered: boolean) => void,
  ): void;
  closeKeyboard(): void;
  /** `ended` is also called when the file cannot be played. */
  sound(source: string, loop: boolean, ended: () => void): SoundFile;
  /** Something that had silenced all sounds is over, such as a call; they wait to be played again. */
  onSilenceEnd(handler: () => void): void;
}
