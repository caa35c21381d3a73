/*
 * Shows what another player has of one feature. The piece found by the block appears as an icon in
 * the seat or, if the block draws by itself, in the holder; without a piece the seat is locked.
 * setData also prepares what a click opens.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { OpenedView } from '#state/ports';
import type { PlayerBlock, PlayerDetails } from '#state/slots/player-blocks';
import { setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';

/** What another player has of one feature. */
export class PlayerBlockItem extends Component {
  seat = ref(Medallion);
  /** For what is more than a picture. */
  holder = ref(Node);
  txt_name = ref(Label);
  #open: (() => void) | null = null;

  setData(block: PlayerBlock, details: PlayerDetails, view: OpenedView): void {
    const piece = block.piece(details);
    this.txt_name.text = block.name;
    this.seat.quality = piece?.quality ?? 0;
    this.seat.locked = !piece;
    this.seat.icon.node.active = !!piece && !block.draw;
    // An item that is filled again would otherwise keep what an earlier block has drawn here.
    this.holder.destroyAllChildren();
    if (piece && block.draw) block.draw(details, this.holder);
    else if (piece) void setSprite(this.seat.icon, piece.icon);
    // Stays null without a piece or without an opener, and then a click does nothing.
    this.#open = piece && block.open ? () => block.open?.(details, view) : null;
  }

  onClickBlock(): void {
    this.#open?.();
  }
}
