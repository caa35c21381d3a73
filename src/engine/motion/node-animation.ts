import type { JsonAsset } from '../asset';
import type { ClipData, ClipProperty } from '../clip-data';
import { Component } from '../component';
import type { Node } from '../node';
import { Clips } from './clips';
import { ModelView } from './model';
import { type Offsets, offsetsOf, REST } from './pose';

/** A property that clips move. */
interface Moved {
  /** Where it is without them. */
  rest: number;
  /** What was last set. Another value comes from elsewhere and is a new rest. */
  set: number;
}

const write: Record<ClipProperty, (node: Node, value: number) => void> = {
  x: (node, value) => node.setPosition(value, node.y),
  y: (node, value) => node.setPosition(node.x, value),
  angle: (node, value) => {
    node.angle = value;
  },
  scaleX: (node, value) => node.setScale(value, node.scaleY),
  scaleY: (node, value) => node.setScale(node.scaleX, value),
  opacity: (node, value) => {
    node.opacity = value;
  },
};

/**
 * Moves ordinary nodes by clips. The parts of a clip are the paths of nodes from this one down; "." is this node
 * itself. Only what a clip has keys for is touched.
 */
export class NodeAnimation extends Component {
  private source: JsonAsset | null = null;
  clips = new Clips(this);
  /** Whether the first clip starts when the node enters the scene. */
  playsOnLoad = true;
  /** By the paths of nodes. */
  readonly #moved = new Map<string, Map<ClipProperty, Moved>>();

  /** A table of clips by name. */
  get table(): JsonAsset | null {
    return this.source;
  }
  set table(table: JsonAsset | null) {
    table?.addRef();
    this.source?.decRef();
    this.source = table;
    this.clips = new Clips(this, (table?.data ?? {}) as Record<string, ClipData>);
  }

  override onLoad(): void {
    if (this.playsOnLoad && !this.clips.current) this.clips.play();
  }

  override animate(dt: number): void {
    if (!this.clips.playing) return;
    this.clips.step(dt);
    const { layers } = this.clips;
    for (const { clip } of layers) this.#note(clip);
    for (const [part, properties] of this.#moved) {
      const node = part === '.' ? this.node : this.node.find(part);
      if (node) place(node, properties, offsetsOf(part, layers));
    }
  }

  override copied(): void {
    this.source?.addRef();
    this.clips = this.clips.copyFor(this);
  }

  override dispose(): void {
    this.source?.decRef();
    this.source = null;
  }

  #note(clip: ClipData): void {
    for (const [part, track] of Object.entries(clip.tracks)) {
      const properties = this.#moved.get(part) ?? new Map<ClipProperty, Moved>();
      this.#moved.set(part, properties);
      for (const property of Object.keys(track) as ClipProperty[]) {
        if (!properties.has(property)) properties.set(property, { rest: 0, set: Number.NaN });
      }
    }
  }
}

function place(node: Node, properties: Map<ClipProperty, Moved>, offsets: Readonly<Offsets>): void {
  for (const [property, moved] of properties) {
    if (node[property] !== moved.set) moved.rest = node[property];
    const offset = offsets[property];
    write[property](node, REST[property] === 0 ? moved.rest + offset : moved.rest * offset);
    moved.set = node[property];
  }
}

/** Of a model or an animation on the node itself. */
export function clipsOf(node: Node): Clips | null {
  return (node.getComponent(ModelView) ?? node.getComponent(NodeAnimation))?.clips ?? null;
}
