import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';

/** Design units of the grounds for each of the map, and the place in its middle. */
const SCALE = 40;
const CENTRE: Vec2 = { x: 0, y: -300 };

/** The grounds in a corner of the screen: where the player is, and where something waits for him. */
export class GuildMiniMap extends Component {
  playerSpriteTemp = ref(Node);
  /** Its edge. */
  radius = 36;

  /** The mark of the player, which `follow` moves. */
  addMiniMapTag(): Node {
    this.playerSpriteTemp.active = true;
    return this.playerSpriteTemp;
  }

  follow({ x, y }: Readonly<Vec2>): void {
    const place = { x: (x - CENTRE.x) / SCALE, y: (y - CENTRE.y) / SCALE };
    const share = Math.min(1, this.radius / Math.hypot(place.x, place.y));
    this.addMiniMapTag().setPosition(place.x * share, place.y * share);
  }

  /** The dot of an entrance, by the name of its building. */
  getRedPointNode(name: string): Node | null {
    return this.node.child(name.replace('btn_', ''));
  }

  show(name: string, isRed: boolean): void {
    const dot = this.getRedPointNode(name);
    if (dot) dot.active = isRed;
  }
}
