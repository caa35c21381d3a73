import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Polygon } from '#engine/ui/polygon';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import { drawLine } from '../kit/bent-way';
import { type Owner, owners } from '../theme';
import { coastAround, shareLand, wider } from './land';
import type { MapPlace } from './place-map';
import { woodsOn } from './woods';

/** Design units from the outermost places to the sea. */
const MARGIN = 150;

/** Around the land, from the lowest: shallow water, a cliff, and the beach. */
const shores = [
  { reach: 46, down: 10, color: '#bfeaff66' },
  { reach: 26, down: 4, color: '#d6f2ff80' },
  { reach: 12, down: 34, color: '#8a5a36' },
  { reach: 12, down: 22, color: '#b57c45' },
  { reach: 12, down: 0, color: '#f6e0ac' },
];

const BORDER = { thickness: 9, color: '#fff8e4' };
const BEACH = { thickness: 18, color: '#f6e0ac' };

/** Design units across, and 0 to 255: the light in the middle of each land. */
const LIGHT = 420;
const LIGHT_OPACITY = 110;
/** Groups of trees on each land. */
const GROUPS = 2;

interface Land {
  ground: Polygon;
  trees: Sprite[];
}

/** Land in the colours of those who hold its places, and with their trees. */
export class Island extends Component {
  piece = ref(SpriteFrame);
  light = ref(SpriteFrame);
  /** In the order of `owners`. */
  trees = refs(SpriteFrame);
  #lands = new Map<number, Land>();

  /** In the space of its node. Land belongs to the `holders` alone; between the others runs no border. */
  show(places: readonly MapPlace[], holders = places): void {
    const { node, piece: frame } = this;
    node.destroyAllChildren();
    const coast = coastAround(places, MARGIN);
    for (const { reach, down, color } of shores) this.#fill(wider(coast, reach), color).node.y = -down;
    const lands = shareLand(coast, holders);
    const grounds = lands.map(land => this.#fill(land, owners.none.land));
    for (const { x, y } of holders) this.#picture(this.light, { x, y }, LIGHT).node.opacity = LIGHT_OPACITY;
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
    this.#lands = new Map(
      holders.map(({ id }, i) => {
        const trees = woodsOn(lands[i]!, places, GROUPS).map(tree =>
          this.#picture(this.trees[0]!, tree, tree.high),
        );
        return [id, { ground: grounds[i]!, trees }];
      }),
    );
  }

  setOwner(id: number, owner: Owner): void {
    const land = this.#lands.get(id);
    if (!land) return;
    land.ground.color = owners[owner].land;
    const frame = this.trees[Object.keys(owners).indexOf(owner)]!;
    for (const tree of land.trees) {
      tree.frame = frame;
      tree.node.width = (tree.node.height * frame.width) / frame.height;
    }
  }

  #fill(points: readonly Vec2[], color: string): Polygon {
    const area = new Node('land');
    this.node.addChild(area);
    return area.addComponent(Polygon, { points, color });
  }

  #picture(frame: SpriteFrame, { x, y }: Readonly<Vec2>, high: number): Sprite {
    const picture = new Node('picture');
    this.node.addChild(picture);
    picture.setSize((high * frame.width) / frame.height, high);
    picture.setPosition(x, y);
    return picture.addComponent(Sprite, { frame });
  }
}
