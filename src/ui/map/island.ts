import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Polygon } from '#engine/ui/polygon';
import type { Vec2 } from '#engine/vec3';
import { drawLine } from '../kit/bent-way';
import { type Owner, owners } from '../theme';
import { coastAround, shareLand, wider } from './land';

/** Design units from the outermost places to the sea. */
const MARGIN = 130;

/** Around the land, from the lowest: shallow water, a cliff, and the beach. */
const shores = [
  { reach: 44, down: 6, color: '#bfeaff80' },
  { reach: 12, down: 22, color: '#a9743f' },
  { reach: 12, down: 0, color: '#f6e0ac' },
];

const BORDER = { thickness: 7, color: '#fff8e4' };
const BEACH = { thickness: 18, color: '#f6e0ac' };

/** Land in the colours of those who hold its places. */
export class Island extends Component {
  piece = ref(SpriteFrame);
  #lands = new Map<number, Polygon>();

  /** In the space of its node. */
  show(places: readonly ({ id: number } & Readonly<Vec2>)[]): void {
    const { node, piece: frame } = this;
    node.destroyAllChildren();
    const coast = coastAround(places, MARGIN);
    for (const { reach, down, color } of shores) this.#fill(wider(coast, reach), color).node.y = -down;
    const lands = shareLand(coast, places);
    this.#lands = new Map(places.map(({ id }, i) => [id, this.#fill(lands[i]!, owners.none.land)]));
    // Where two lands meet, one line does for both.
    const drawn = new Set<string>();
    for (const land of lands) {
      for (const [i, from] of land.entries()) {
        const to = land[(i + 1) % land.length]!;
        const key = `${Math.round(from.x + to.x)} ${Math.round(from.y + to.y)}`;
        if (!drawn.has(key)) node.addChild(drawLine([from, to], { frame, ...BORDER }));
        drawn.add(key);
      }
    }
    node.addChild(drawLine([...coast, coast[0]!], { frame, ...BEACH }));
  }

  setOwner(id: number, owner: Owner): void {
    const land = this.#lands.get(id);
    if (land) land.color = owners[owner].land;
  }

  #fill(points: readonly Vec2[], color: string): Polygon {
    const area = new Node('land');
    this.node.addChild(area);
    return area.addComponent(Polygon, { points, color });
  }
}
