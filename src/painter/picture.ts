import {
  Container,
  ExtensionType,
  extensions,
  type InstructionSet,
  type Renderer,
  type RenderLayer,
  type RenderPipe,
  type Texture,
} from 'pixi.js';
import type { Node } from '#engine/node';
import { placeOf, QuadBatcher, QuadLayer } from './quad-batcher';

/** Something that several pictures use and that may go when none does. */
export interface Shared {
  release(): void;
}

const NOTHING: readonly Shared[] = [];

/**
 * The one PixiJS object of a node: draws what the node shows and carries the pictures of its children. It reads the
 * node's place from the node itself, so a node that moves costs no copying. Thousands of them are drawn each frame,
 * and most of the time goes into fetching them from memory: keep them small.
 */
export class Picture extends Container {
  readonly renderPipeId = 'picture';
  /** What is drawn, as a chain from the lowest layer up. */
  layers: QuadLayer | null = null;
  /** Layers have gone whose places in the batches must be closed. */
  shrunk = false;
  /** Children and look wait until the node is first active. */
  built = false;
  #shared: readonly Shared[] = NOTHING;
  /** The topmost layer of the drawing under way. */
  #last: QuadLayer | null = null;

  constructor(readonly node: Node) {
    super();
  }

  /** Starts a new drawing in place of the last. */
  begin(): void {
    this.#last = null;
  }

  /** Adds a layer over what has been painted since `begin`. */
  paint(texture: Texture, quads: number, corners?: Float32Array): QuadLayer {
    const last = this.#last;
    let layer = last ? last.above : this.layers;
    if (!layer) {
      layer = new QuadLayer(this);
      if (last) last.above = layer;
      else this.layers = layer;
    }
    this.#last = layer;
    layer.reset(texture, quads, corners);
    return layer;
  }

  /** The drawing is complete and uses `shared` from now on. */
  end(shared: readonly Shared[] = NOTHING): void {
    const before = this.#shared;
    this.#shared = shared;
    for (const one of before) one.release();
    const last = this.#last;
    if (last ? last.above : this.layers) {
      this.shrunk = true;
      if (last) last.above = null;
      else this.layers = null;
    }
    this.redrawn();
  }

  /** To be called when layers have changed in place. */
  redrawn(): void {
    if (this.didViewUpdate) return;
    this.didViewUpdate = true;
    (this.renderGroup ?? this.parentRenderGroup)?.onChildViewUpdate(this);
  }

  /** The node has another place, turn or scale. */
  moved(): void {
    // PixiJS would note the change and come back to it twice. Where it concerns this picture alone it is done at
    // once, while the node is still in the processor's cache.
    if (this.#isSettledLeaf()) this.pack();
    else this._onUpdate();
  }

  /** Whether the picture stands alone in the place that it was given in the batches. */
  #isSettledLeaf(): boolean {
    const group = this.parentRenderGroup;
    return (
      this.children.length === 0 &&
      this.isSimple &&
      !this.didChange &&
      !this.didViewUpdate &&
      this.globalDisplayStatus === 7 &&
      group !== null &&
      !group.structureDidChange
    );
  }

  /** Writes the layers into the buffers of their batches. */
  pack(): void {
    for (let layer = this.layers; layer; layer = layer.above) {
      if (layer.quads > 0) layer._batcher.updateElement(layer);
    }
  }

  override updateLocalTransform(): void {
    placeOf(this.node, this.localTransform);
  }

  override collectRenderablesSimple(
    instructions: InstructionSet,
    renderer: Renderer,
    renderLayer: RenderLayer,
  ): void {
    this.shrunk = false;
    for (let layer = this.layers; layer; layer = layer.above) {
      layer.placed = layer.quads;
      if (layer.quads > 0) renderer.renderPipes.batch.addToBatch(layer, instructions);
    }
    this.didViewUpdate = false;
    super.collectRenderablesSimple(instructions, renderer, renderLayer);
  }
}

class PicturePipe implements RenderPipe<Picture> {
  static readonly extension = { type: [ExtensionType.WebGLPipes], name: 'picture' } as const;

  /** Pictures add themselves when they are collected. */
  addRenderable(): void {}

  /** True when the layers no longer fit into the places that the batches gave them. */
  validateRenderable(picture: Picture): boolean {
    if (picture.globalDisplayStatus < 7) return false;
    if (picture.shrunk) return true;
    for (let layer = picture.layers; layer; layer = layer.above) {
      if (layer.placed !== layer.quads) return true;
      if (layer.quads > 0 && !layer._batcher.checkAndUpdateTexture(layer, layer.texture)) return true;
    }
    return false;
  }

  updateRenderable(picture: Picture): void {
    picture.pack();
  }

  destroy(): void {}
}

extensions.add(QuadBatcher, PicturePipe);
