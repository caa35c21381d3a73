import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';

/** Design units of the way that one piece covers. */
const PIECE = 26;

/** From the lowest: the edge, the wood, and the light in it. Shares of the whole thickness. */
const LAYERS = [
  { color: '#6b3f26', share: 1, lit: false },
  { color: '#a3683f', share: 0.78, lit: false },
  { color: '#ffd65a', share: 0.4, lit: true },
  { color: '#fffbe0', share: 0.16, lit: true },
];

/** Design units a second that the spark runs. */
const PACE = 190;

/** A way from one seat to the next, as a branch grows. Light runs along it once it is `lit`. */
export class Branch extends Component {
  piece = ref(SpriteFrame);
  spark = ref(SpriteFrame);
  /** How far its middle swings out to the left of the way. */
  bend = 0;
  thickness = 34;
  private from: readonly [x: number, y: number] = [0, 0];
  private to: readonly [x: number, y: number] = [0, 0];
  private isLit = false;
  #lights: Node[] = [];
  #spark: Node | null = null;
  #way = 0;

  get lit(): boolean {
    return this.isLit;
  }
  set lit(lit: boolean) {
    this.isLit = lit;
    for (const light of this.#lights) light.active = lit;
  }

  override onLoad(): void {
    this.#draw();
  }

  /** In the space of its node; draws it anew. */
  join(from: readonly [x: number, y: number], to: readonly [x: number, y: number], bend = 0): void {
    Object.assign(this, { from, to, bend });
    this.#draw();
  }

  override update(dt: number): void {
    if (!this.isLit || !this.#spark) return;
    this.#way += dt * PACE;
    const length = this.#length;
    // It rests a while before the next one starts.
    const share = (this.#way % (length + PACE)) / length;
    this.#spark.active = share <= 1;
    const { x, y } = this.#at(Math.min(1, share));
    this.#spark.setPosition(x, y);
  }

  get #length(): number {
    return Math.max(1, Math.hypot(this.to[0] - this.from[0], this.to[1] - this.from[1]));
  }

  #at(share: number): Vec2 {
    const [x0, y0] = this.from;
    const [x1, y1] = this.to;
    const out = (4 * share * (1 - share) * this.bend) / this.#length;
    return { x: x0 + (x1 - x0) * share - (y1 - y0) * out, y: y0 + (y1 - y0) * share + (x1 - x0) * out };
  }

  #draw(): void {
    this.node.destroyAllChildren();
    const count = Math.ceil(this.#length / PIECE);
    const points = Array.from({ length: count + 1 }, (_, i) => this.#at(i / count));
    this.#lights = [];
    for (const { color, share, lit } of LAYERS) {
      const layer = new Node('layer');
      this.node.addChild(layer);
      for (let i = 0; i < count; i++) layer.addChild(this.#piece(points[i]!, points[i + 1]!, share, color));
      if (lit) this.#lights.push(layer);
    }
    this.#spark = new Node('spark');
    this.#spark.setSize(this.thickness * 1.5, this.thickness * 1.5);
    this.#spark.addComponent(Sprite, { frame: this.spark, color: '#fffbe0' });
    this.node.addChild(this.#spark);
    this.#lights.push(this.#spark);
    this.lit = this.isLit;
  }

  #piece(from: Vec2, to: Vec2, share: number, color: string): Node {
    const node = new Node('piece');
    const [dx, dy] = [to.x - from.x, to.y - from.y];
    const height = this.thickness * share;
    node.setSize(Math.hypot(dx, dy) + height, height);
    node.setPosition((from.x + to.x) / 2, (from.y + to.y) / 2);
    node.angle = (Math.atan2(dy, dx) * 180) / Math.PI;
    node.addComponent(Sprite, { frame: this.piece, mode: 'sliced', color });
    return node;
  }
}
