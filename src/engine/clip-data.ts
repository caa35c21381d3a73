/**
 * Models and their clips as they lie in the bundles. Times are seconds, lengths design units, angles degrees
 * counter-clockwise; y points up. A model stands with its feet on its origin and faces +x.
 */

export type Easing =
  | 'linear'
  | 'quadIn'
  | 'quadOut'
  | 'quadInOut'
  | 'sineIn'
  | 'sineOut'
  | 'sineInOut'
  | 'cubicIn'
  | 'cubicOut'
  | 'cubicInOut';

/** The easing is the way from the key before to this one; linear where none is given. */
export type ClipKey = [time: number, value: number, easing?: Easing];

/**
 * Changes to a part at rest, so that one clip fits many models: x, y and angle are added, the scales and the opacity
 * (0 to 1) are factors. Before the first key its value holds, after the last key the last one. What a clip does not
 * name is at rest.
 */
export interface ClipTrack {
  x?: ClipKey[];
  y?: ClipKey[];
  angle?: ClipKey[];
  scaleX?: ClipKey[];
  scaleY?: ClipKey[];
  opacity?: ClipKey[];
}

export type ClipProperty = keyof ClipTrack;

/** At its time the method of this name is called, where there is one, on the components of the animated node. */
export interface ClipMark {
  time: number;
  method: string;
  args?: (number | string)[];
}

export interface ClipData {
  length: number;
  loop?: boolean;
  /** By part name. Parts that the model lacks are passed over. */
  tracks: Record<string, ClipTrack>;
  /** In order of time. */
  marks?: ClipMark[];
}

/** Left out is what has its usual value. Children are drawn over their parent, in order. */
export interface ModelPart {
  /** Unique in the model; clips and worn models find the part by it. */
  name: string;
  /**
   * A part without a picture only carries others: a joint, or a place for a worn model, whose children are what it
   * shows while nothing is worn there.
   */
  image?: string;
  at?: [x: number, y: number];
  scale?: number | [x: number, y: number];
  angle?: number;
  size?: [width: number, height: number];
  /** The point of the picture that lies at `at` and about which it turns; [0.5, 0.5] is the middle. */
  anchor?: [x: number, y: number];
  /** 0 to 255, as on nodes. */
  opacity?: number;
  children?: ModelPart[];
}

export interface ModelData {
  /** Of the standing figure. The height is where health bars and names sit. */
  size: [width: number, height: number];
  /** The whole figure; clips that move all of it name this part. */
  root: ModelPart;
  clips: Record<string, ClipData>;
}
