import {
  type BatchableElement,
  Batcher,
  type BatcherOptions,
  BatchGeometry,
  type BLEND_MODES,
  type Container,
  colorBitGl,
  compileHighShaderGlProgram,
  ExtensionType,
  generateTextureBatchBitGl,
  getBatchSamplersUniformGroup,
  type IndexBufferArray,
  Matrix,
  roundPixelsBitGl,
  Shader,
  Texture,
} from 'pixi.js';
import type { Node } from '#engine/node';

/** Floats of a quad in `corners`: x, y, u, v of its four corners in turn. */
export const FLOATS_PER_QUAD = 16;

/** How the corners reach the shader beside their texture; the first is what PixiJS calls `roundPixels`. */
export const Finish = { none: 0, wholePixels: 1, grey: 2 } as const;

const WHITE = 0xffffffff;
const RADIANS = Math.PI / 180;
const NO_CORNERS = new Float32Array(0);

/** The picture that a layer belongs to. */
interface Owner extends Container {
  readonly node: Node;
}

/** Quads from one texture. y points up, as in the engine. */
export class QuadLayer implements BatchableElement {
  readonly batcherName = 'quads';
  readonly topology = 'triangle-list';
  readonly packAsQuad = false;

  texture: Texture = Texture.EMPTY;
  corners: Float32Array = NO_CORNERS;
  /** Quads in use; `corners` may be longer. */
  quads = 0;
  /** Quads that have a place in the batch; -1 for a layer that has none yet. */
  placed = -1;
  /** One for each quad, on top of `tint`; null for white. As 0xAABBGGRR. */
  colors: Uint32Array | null = null;
  /** As 0xAABBGGRR. */
  tint = WHITE;
  finish = 0;
  added = false;
  /** The next layer, drawn over this one. */
  above: QuadLayer | null = null;

  // Kept by the batcher.
  _textureId = 0;
  _attributeStart = 0;
  _indexStart = 0;
  _batcher = null as unknown as BatchableElement['_batcher'];
  _batch = null as unknown as BatchableElement['_batch'];

  constructor(readonly owner: Owner) {}

  /** `corners` that are handed in may belong to others as well and are never written to. */
  reset(texture: Texture, quads: number, corners?: Float32Array): void {
    this.texture = texture;
    this.quads = quads;
    this.corners = corners ?? new Float32Array(quads * FLOATS_PER_QUAD);
    this.colors = null;
    this.tint = WHITE;
    this.finish = Finish.none;
    this.added = false;
  }

  get blendMode(): BLEND_MODES {
    return this.added ? 'add' : this.owner.groupBlendMode;
  }

  get attributeSize(): number {
    return this.quads * 4;
  }

  get indexSize(): number {
    return this.quads * 6;
  }
}

const greyBit = {
  name: 'grey-bit',
  vertex: {
    header: 'out float vGrey;',
    main: 'vGrey = aTextureIdAndRound.x >= 2. ? 1. : 0.;',
    // The texture bit itself rounds only where nothing but rounding is asked for.
    end: 'if (aTextureIdAndRound.x == 3.) gl_Position.xy = roundPixels(gl_Position.xy, uResolution);',
  },
  fragment: {
    header: 'in float vGrey;',
    main: 'outColor.rgb = mix(outColor.rgb, vec3(dot(outColor.rgb, vec3(.299, .587, .114))), vGrey);',
  },
};

class QuadShader extends Shader {
  constructor(readonly maxTextures: number) {
    super({
      glProgram: compileHighShaderGlProgram({
        name: 'quads',
        bits: [colorBitGl, generateTextureBatchBitGl(maxTextures), roundPixelsBitGl, greyBit],
      }),
      resources: { batchSamplers: getBatchSamplersUniformGroup(maxTextures) },
    });
  }
}

let sharedShader: QuadShader | null = null;

/** Packs layers of quads into the buffers that go to the graphics card. */
export class QuadBatcher extends Batcher {
  static readonly extension = { type: [ExtensionType.Batcher], name: 'quads' } as const;

  readonly name = 'quads';
  geometry = new BatchGeometry();
  /** x, y, u, v, colour, texture and finish. */
  vertexSize = 6;
  shader: QuadShader;

  constructor(options: BatcherOptions) {
    super(options);
    if (sharedShader?.maxTextures !== options.maxTextures) sharedShader = new QuadShader(options.maxTextures);
    this.shader = sharedShader;
  }

  override packAttributes(
    element: BatchableElement,
    floats: Float32Array,
    words: Uint32Array,
    index: number,
    textureId: number,
  ): void {
    const layer = element as QuadLayer;
    const { a, b, c, d, tx, ty } = placeInGroup(layer.owner);
    const corners = layer.corners;
    const colors = layer.colors;
    const tint = multiply(layer.tint, layer.owner.groupColorAlpha);
    const textureAndFinish = (textureId << 16) | layer.finish;
    const end = layer.quads << 4;
    let color = tint;
    let at = index;
    // Written out because this is the innermost loop of every frame: a loop over the corners takes twice as long.
    for (let i = 0; i < end; i += 16) {
      if (colors !== null) color = multiply(colors[i >> 4]!, tint);
      const x0 = corners[i]!;
      const y0 = corners[i + 1]!;
      const x1 = corners[i + 4]!;
      const y1 = corners[i + 5]!;
      const x2 = corners[i + 8]!;
      const y2 = corners[i + 9]!;
      const x3 = corners[i + 12]!;
      const y3 = corners[i + 13]!;
      floats[at] = a * x0 + c * y0 + tx;
      floats[at + 1] = b * x0 + d * y0 + ty;
      floats[at + 2] = corners[i + 2]!;
      floats[at + 3] = corners[i + 3]!;
      words[at + 4] = color;
      words[at + 5] = textureAndFinish;
      floats[at + 6] = a * x1 + c * y1 + tx;
      floats[at + 7] = b * x1 + d * y1 + ty;
      floats[at + 8] = corners[i + 6]!;
      floats[at + 9] = corners[i + 7]!;
      words[at + 10] = color;
      words[at + 11] = textureAndFinish;
      floats[at + 12] = a * x2 + c * y2 + tx;
      floats[at + 13] = b * x2 + d * y2 + ty;
      floats[at + 14] = corners[i + 10]!;
      floats[at + 15] = corners[i + 11]!;
      words[at + 16] = color;
      words[at + 17] = textureAndFinish;
      floats[at + 18] = a * x3 + c * y3 + tx;
      floats[at + 19] = b * x3 + d * y3 + ty;
      floats[at + 20] = corners[i + 14]!;
      floats[at + 21] = corners[i + 15]!;
      words[at + 22] = color;
      words[at + 23] = textureAndFinish;
      at += 24;
    }
  }

  override packQuadAttributes(): void {
    throw new Error('layers are packed by packAttributes');
  }

  override packIndex(element: BatchableElement, indices: IndexBufferArray, index: number, start: number) {
    const end = (element as QuadLayer).quads;
    let at = index;
    let corner = start;
    for (let i = 0; i < end; i++) {
      indices[at] = corner;
      indices[at + 1] = corner + 1;
      indices[at + 2] = corner + 2;
      indices[at + 3] = corner;
      indices[at + 4] = corner + 2;
      indices[at + 5] = corner + 3;
      at += 6;
      corner += 4;
    }
  }
}

const place = new Matrix();

/** Where the node lies in its parent. */
export function placeOf(node: Node, matrix: Matrix): void {
  const scaleX = node.scaleX * node.turnFactor;
  const scaleY = node.scaleY;
  const angle = node.angle;
  if (angle === 0) {
    matrix.a = scaleX;
    matrix.b = 0;
    matrix.c = 0;
    matrix.d = scaleY;
  } else {
    const cos = Math.cos(angle * RADIANS);
    const sin = Math.sin(angle * RADIANS);
    matrix.a = cos * scaleX;
    matrix.b = sin * scaleX;
    matrix.c = -sin * scaleY;
    matrix.d = cos * scaleY;
  }
  matrix.tx = node.x;
  matrix.ty = node.y;
}

/**
 * Read from the node, not from the picture's own matrices: those are scattered over the memory, and fetching them
 * costs more than this.
 */
function placeInGroup(picture: Owner): Matrix {
  if (picture.renderGroup) return place.identity();
  placeOf(picture.node, place);
  const parent = picture.parent!;
  return parent.renderGroup ? place : place.prepend(parent.relativeGroupTransform);
}

function multiply(a: number, b: number): number {
  if (a === WHITE) return b;
  if (b === WHITE) return a;
  const red = Math.round(((a & 255) * (b & 255)) / 255);
  const green = Math.round((((a >>> 8) & 255) * ((b >>> 8) & 255)) / 255);
  const blue = Math.round((((a >>> 16) & 255) * ((b >>> 16) & 255)) / 255);
  const alpha = Math.round(((a >>> 24) * (b >>> 24)) / 255);
  return ((alpha << 24) | (blue << 16) | (green << 8) | red) >>> 0;
}
