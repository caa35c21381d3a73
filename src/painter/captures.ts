import { type Container, Matrix, RenderTexture, type WebGLRenderer } from 'pixi.js';
import type { CapturedFrame } from '#engine/capture';
import { rootOf } from '#engine/field/camera';
import { screen } from '#engine/screen';
import type { PaintedTree } from './painted-tree';
import type { Textures } from './textures';

/** Draws the screen, or what a camera sees, into pictures that the game shows like others. */
export class Captures {
  /** What cameras see, drawn anew for each frame. */
  readonly #live = new Map<CapturedFrame, RenderTexture>();

  constructor(
    readonly renderer: WebGLRenderer,
    readonly stage: Container,
    readonly tree: PaintedTree,
    readonly textures: Textures,
  ) {}

  take(frame: CapturedFrame): void {
    const target = RenderTexture.create({
      width: Math.ceil(frame.width * screen.scale),
      height: Math.ceil(frame.height * screen.scale),
    });
    this.textures.set(frame, target);
    frame.onReleased(() => {
      this.#live.delete(frame);
      target.destroy(true);
    });
    if (frame.camera) this.#live.set(frame, target);
    else {
      const transform = new Matrix(1, 0, 0, 1, 0, -screen.above * screen.scale);
      this.renderer.render({ container: this.stage, target, transform });
    }
  }

  /** A field whose camera draws into a picture does not show on the screen itself. */
  refresh(): void {
    const { roots } = this.tree;
    const captured = new Set<unknown>();
    for (const [{ camera, width, height }, target] of this.#live) {
      const field = rootOf(camera!.node);
      captured.add(field);
      for (const { node, view } of roots) view.renderable = node === field;
      // The picture shows as much from top to bottom as the screen would.
      const size = height / screen.visibleHeight;
      const left = ((width - screen.visibleWidth * size) / 2) * screen.scale;
      const top = -screen.above * size * screen.scale;
      const transform = new Matrix(size, 0, 0, size, left, top);
      this.renderer.render({ container: this.stage, target, transform, clearColor: [0, 0, 0, 0] });
    }
    for (const { node, view } of roots) view.renderable = !captured.has(node);
  }
}
