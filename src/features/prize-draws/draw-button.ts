import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import { playerData } from '#state/player-data';
import { Price } from '#ui/kit/price';

/** Draws. It is grey while the player has too little, and has a red dot as soon as he has enough. */
export class DrawButton extends Component {
  red = ref(Node);

  show(itemId: number, amount: number): void {
    const canDraw = playerData.bag.getAmount(itemId) >= amount;
    this.getComponent(Price)!.show(itemId, amount);
    this.node.getComponentInChildren(Sprite)!.grey = !canDraw;
    this.red.active = canDraw;
  }
}
