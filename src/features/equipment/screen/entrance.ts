import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { EquipButton } from '#state/public-def/functions';
import { inUse, type PieceInUse } from '#state/slots/in-use';
import { sysData } from '#state/sys-data';
import { setModel, setSprite, showDot } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { dotBesideHero, ways } from './ways';

const captionColors = { open: '#8F8573', closed: '#746F67' };

/**
 * The way from the equipment screen to a neighbouring feature, with what the player uses of it, or else with its name.
 * It is hidden in a game without that feature.
 */
export class Entrance extends Component {
  seat = ref(Medallion);
  /** In place of the picture, for what moves. */
  model = ref(Node);
  /** The ground of a function that has yet to open. */
  closed = ref(Node);
  caption = ref(Label);
  /** An `EquipButton`. */
  button = 0;
  /** For `setSprite`. */
  data: string | null = null;
  #shownModel = '';

  get #functionId(): number {
    return ways[this.button as EquipButton] ?? 0;
  }

  changeFuncIcon(): void {
    const { sysFuncOpen } = sysData;
    const isOpen = sysFuncOpen.IsOpenFunction(this.#functionId);
    this.node.active = sysFuncOpen.hasScreen(this.#functionId);
    this.closed.active = !isOpen;
    this.seat.node.active = isOpen;
    this.caption.text = sysFuncOpen.getFuncOpenCfg(this.#functionId)?.name ?? '';
    this.caption.color = isOpen ? captionColors.open : captionColors.closed;
    this.#showPiece(isOpen ? inUse(this.#functionId) : undefined);
  }

  #showPiece(piece: PieceInUse | undefined): void {
    const { seat } = this;
    this.data = piece?.icon ?? null;
    this.caption.node.active = !piece;
    seat.plate.node.active = !!piece;
    // Models have the colours of their quality, and would not show on a plate of the same.
    seat.quality = piece?.model ? 0 : (piece?.quality ?? 0);
    seat.label.text = piece?.note ?? '';
    seat.icon.node.active = !!piece && !piece.model;
    this.model.active = !!piece?.model;
    if (piece) void setSprite(seat.icon, piece.icon, this);
    if (piece?.model && piece.model.path !== this.#shownModel) {
      this.#shownModel = piece.model.path;
      void setModel(piece.model.path, this.model, true, piece.model.size);
    }
  }

  updateRed(): boolean | 'up' {
    const functionId = this.#functionId;
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(functionId);
    const dot = isOpen && dotBesideHero(functionId);
    showDot(this.node, dot);
    return dot;
  }
}
