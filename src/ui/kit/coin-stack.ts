import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';

/** Where piles of coins stand, the furthest first. */
const PILES = [
  [-36, 20],
  [36, 20],
  [-70, 0],
  [70, 0],
  [0, 0],
] as const;
const HIGHEST = 8;
/** How much higher each coin of a pile lies. */
const COIN = 13;

/** Piles of coins that grow with what the player has reached, from the middle outwards. */
export class CoinStack extends Component {
  coin = ref(SpriteFrame);

  /** From 0 to 1; a first coin always lies there. */
  show(share: number): void {
    const count = Math.max(1, Math.round(share * PILES.length * HIGHEST));
    this.node.destroyAllChildren();
    for (const [i, [x, y]] of PILES.entries()) {
      const turn = PILES.length - 1 - i;
      const height = Math.ceil((count - turn) / PILES.length);
      for (let level = 0; level < height; level++) this.#lay(x, y + level * COIN);
    }
  }

  #lay(x: number, y: number): void {
    const node = new Node('coin');
    node.addComponent(Sprite, { fitsFrame: true }).frame = this.coin;
    node.setPosition(x, y - this.node.height / 2 + this.coin.height / 2);
    this.node.addChild(node);
  }
}
