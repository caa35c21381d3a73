import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { BentWay, drawLine } from './bent-way';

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
  #bentWay = new BentWay({ x: 0, y: 0 }, { x: 0, y: 0 });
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
    this.from = from;
    this.to = to;
    this.bend = bend;
    this.#draw();
  }

  override update(dt: number): void {
    if (!this.isLit || !this.#spark) return;
    this.#way += dt * PACE;
    const { length } = this.#bentWay;
    // It rests a while before the next one starts.
    const share = (this.#way % (length + PACE)) / length;
    this.#spark.active = share <= 1;
    const { x, y } = this.#bentWay.at(Math.min(1, share));
    this.#spark.setPosition(x, y);
  }

  #draw(): void {
    this.node.destroyAllChildren();
    const [from, to] = [this.from, this.to].map(([x, y]) => ({ x, y }));
    this.#bentWay = new BentWay(from!, to!, this.bend);
    const points = this.#bentWay.points(PIECE);
    this.#lights = [];
    for (const { color, share, lit } of LAYERS) {
      const layer = drawLine(points, { frame: this.piece, thickness: this.thickness * share, color });
      this.node.addChild(layer);
      if (lit) this.#lights.push(layer);
    }
    this.#spark = new Node('spark');
    this.#spark.setSize(this.thickness * 1.5, this.thickness * 1.5);
    this.#spark.addComponent(Sprite, { frame: this.spark, color: '#fffbe0' });
    this.node.addChild(this.#spark);
    this.#lights.push(this.#spark);
    this.lit = this.isLit;
  }
}
