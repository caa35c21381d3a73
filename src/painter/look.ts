import type { Container } from 'pixi.js';
import type { Node } from '#engine/node';
import type { Visual } from '#engine/ui/visual';
import type { Textures } from './textures';

/** What a node shows of itself, below its children. One of these draws one kind of visual. */
export interface Look<V extends Visual = Visual> {
  /** In the space of the node. */
  readonly object: Container;
  /** The visual or the node's size has changed. */
  update(visual: V, node: Node): void;
  /** For what moves by itself. Seconds. */
  animate?(time: number): void;
  /** For what holds more than PixiJS objects. */
  end?(): void;
}

export type LookClass<V extends Visual = Visual> = new (textures: Textures) => Look<V>;

/** A node's area in its own space as PixiJS has it: y points down. */
export interface Area {
  left: number;
  top: number;
  width: number;
  height: number;
}

export function areaOf(node: Node): Area {
  const { width, height, anchorX, anchorY } = node;
  return { left: -anchorX * width, top: (anchorY - 1) * height, width, height };
}
