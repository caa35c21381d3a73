import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { BentWay, drawLine } from '../kit/bent-way';

/** `lit` roads show where somebody goes, `closed` ones cannot be taken. */
export type RoadState = 'open' | 'closed' | 'lit';

/** The edge, and the road on it. Thickness in design units. */
const looks: Record<RoadState, { thickness: number; color: string }[]> = {
  open: [
    { thickness: 30, color: '#a9743f' },
    { thickness: 21, color: '#fff0cc' },
  ],
  closed: [
    { thickness: 26, color: '#8f8577' },
    { thickness: 18, color: '#c9bfae' },
  ],
  lit: [
    { thickness: 40, color: '#6b3f26' },
    { thickness: 29, color: '#ffc93d' },
  ],
};

/** Design units: of the way that one piece covers, and from one arrow to the next. */
const PIECE = 44;
const ARROWS = 30;
/** Design units a second that arrows run along a lit road. */
const PACE = 36;

/** A road between two places of a map. */
export class MapRoad extends Component {
  piece = ref(SpriteFrame);
  arrow = ref(SpriteFrame);
  #way = new BentWay({ x: 0, y: 0 }, { x: 0, y: 0 });
  #state: RoadState = 'open';
  #arrows: Node[] = [];
  #run = 0;

  /** In the space of its node. */
  get way(): BentWay {
    return this.#way;
  }
  set way(way: BentWay) {
    this.#way = way;
    this.#draw();
  }

  get state(): RoadState {
    return this.#state;
  }
  set state(state: RoadState) {
    if (state === this.#state) return;
    this.#state = state;
    this.#draw();
  }

  /** Lights it; the arrows run to the end that is named. */
  lightTowards(end: 'from' | 'to'): void {
    if (end === 'from') this.way = this.#way.reversed;
    this.state = 'lit';
  }

  override update(dt: number): void {
    if (this.#arrows.length === 0) return;
    this.#run = (this.#run + dt * PACE) % ARROWS;
    const { length } = this.#way;
    for (const [i, arrow] of this.#arrows.entries()) {
      const share = Math.min(1, (i * ARROWS + this.#run) / length);
      const { x, y } = this.#way.at(share);
      const next = this.#way.at(share + 0.01);
      arrow.setPosition(x, y);
      arrow.angle = (Math.atan2(next.y - y, next.x - x) * 180) / Math.PI;
    }
  }

  #draw(): void {
    const { node } = this;
    node.destroyAllChildren();
    const points = this.#way.points(PIECE);
    for (const look of looks[this.#state]) node.addChild(drawLine(points, { frame: this.piece, ...look }));
    const count = this.#state === 'lit' ? Math.floor(this.#way.length / ARROWS) : 0;
    this.#arrows = Array.from({ length: count }, () => {
      const arrow = new Node('arrow');
      arrow.addComponent(Sprite, { fitsFrame: true, frame: this.arrow });
      node.addChild(arrow);
      return arrow;
    });
    this.update(0);
  }
}
