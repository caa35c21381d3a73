import { Asset, type SpriteFrame } from '../asset';
import type { ModelData, ModelPart } from '../clip-data';
import { offsetsOf, type PoseLayer } from './pose';

const RADIANS = Math.PI / 180;

/** A figure of parts with its clips. */
export class Model<Data extends ModelData = ModelData> extends Asset {
  constructor(
    name: string,
    readonly data: Data,
    /** By the names that the parts give their pictures. */
    readonly frames: ReadonlyMap<string, SpriteFrame>,
    uuid?: string,
  ) {
    super(name, uuid);
  }
}

/** A picture of a figure as it stands now. */
export interface Part {
  readonly frame: SpriteFrame | null;
  /** In the space of the figure's node: x' = a x + c y + tx, y' = b x + d y + ty. */
  readonly a: number;
  readonly b: number;
  readonly c: number;
  readonly d: number;
  readonly tx: number;
  readonly ty: number;
  /** Size of the picture, and the point of it that lies on the origin: 0, 0 is the lower left corner. */
  readonly width: number;
  readonly height: number;
  readonly anchorX: number;
  readonly anchorY: number;
  /** 0 to 1. */
  readonly opacity: number;
}

class Joint implements Part {
  a = 1;
  b = 0;
  c = 0;
  d = 1;
  tx = 0;
  ty = 0;
  opacity = 1;
  width: number;
  height: number;
  readonly anchorX: number;
  readonly anchorY: number;
  readonly children: Joint[];
  worn: Rig | null = null;

  constructor(
    readonly data: ModelPart,
    public frame: SpriteFrame | null,
    frameOf: (part: ModelPart) => SpriteFrame | null,
  ) {
    [this.width, this.height] = data.size ?? [frame?.width ?? 0, frame?.height ?? 0];
    [this.anchorX, this.anchorY] = data.anchor ?? [0.5, 0.5];
    this.children = (data.children ?? []).map(child => new Joint(child, frameOf(child), frameOf));
  }

  place(parent: Joint | null, layers: readonly PoseLayer[]): void {
    const { at, scale = 1, angle = 0, opacity = 255, name } = this.data;
    const [restX, restY] = typeof scale === 'number' ? [scale, scale] : scale;
    const moved = offsetsOf(name, layers);
    const turn = (angle + moved.angle) * RADIANS;
    const cos = Math.cos(turn);
    const sin = Math.sin(turn);
    const scaleX = restX * moved.scaleX;
    const scaleY = restY * moved.scaleY;
    const x = (at?.[0] ?? 0) + moved.x;
    const y = (at?.[1] ?? 0) + moved.y;
    const from = parent ?? ORIGIN;
    this.a = (from.a * cos + from.c * sin) * scaleX;
    this.b = (from.b * cos + from.d * sin) * scaleX;
    this.c = (from.c * cos - from.a * sin) * scaleY;
    this.d = (from.d * cos - from.b * sin) * scaleY;
    this.tx = from.a * x + from.c * y + from.tx;
    this.ty = from.b * x + from.d * y + from.ty;
    this.opacity = from.opacity * (opacity / 255) * moved.opacity;
    this.worn?.pose(this.worn.layers, this);
    for (const child of this.children) child.place(this, layers);
  }

  collect(parts: Part[]): void {
    if (this.frame) parts.push(this);
    if (this.worn) parts.push(...this.worn.parts);
    else for (const child of this.children) child.collect(parts);
  }
}

const ORIGIN = { a: 1, b: 0, c: 0, d: 1, tx: 0, ty: 0, opacity: 1 };

/** One standing figure: the parts of its model at their places of the moment. */
export class Rig {
  readonly #root: Joint;
  readonly #joints = new Map<string, Joint>();
  #parts: Part[] | null = null;
  /** Moves a worn figure, which is posed with its bearer. */
  layers: PoseLayer[] = [];

  /** `skin` gives parts other pictures than the model does. */
  constructor(model: Model, skin: Readonly<Record<string, string>> = {}) {
    const frameOf = (part: ModelPart) => model.frames.get(skin[part.name] ?? part.image ?? '') ?? null;
    this.#root = new Joint(model.data.root, frameOf(model.data.root), frameOf);
    this.#note(this.#root);
  }

  /** From the lowest to the topmost. */
  get parts(): readonly Part[] {
    if (!this.#parts) {
      this.#parts = [];
      this.#root.collect(this.#parts);
    }
    return this.#parts;
  }

  /** Puts another figure on a part, in place of what the part carries by itself. */
  wear(place: string, rig: Rig | null): void {
    const joint = this.#joints.get(place);
    if (!joint) return;
    joint.worn = rig;
    this.#parts = null;
  }

  pose(layers: readonly PoseLayer[], bearer: Part | null = null): void {
    this.#root.place(bearer as Joint | null, layers);
  }

  /** Where a part is and how it is turned, in degrees. */
  placeOf(part: string): { x: number; y: number; angle: number } | null {
    const joint = this.#joints.get(part);
    return joint ? { x: joint.tx, y: joint.ty, angle: Math.atan2(joint.b, joint.a) / RADIANS } : null;
  }

  #note(joint: Joint): void {
    this.#joints.set(joint.data.name, joint);
    for (const child of joint.children) this.#note(child);
  }
}
