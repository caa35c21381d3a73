/*
 * Draws the shelves of the dressing view, one decoration to a piece. Stars, ownership and
 * readiness are read from the player's data while drawing and aren't kept, so a change shows only
 * after the next show. A tap goes back through the callback with the id that was drawn last.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite, showRedPoint } from '#state/utils';
import { Niche } from '#ui/kit/niche';
import { type DecorationRow, pratice_deco_type } from '../rows';

/** Of the makes for a fixed place, from the one that everybody has; and of what stands about. */
const qualities = [2, 4, 5, 6];
const FREE = 4;

/** A decoration on the shelf. */
export class PraticeDressItem extends Component {
  niche = ref(Niche);
  /** It is the one whose details are shown. */
  secIcon = ref(Node);
  clickCallback: (id: number) => void = () => {};
  #id = 0;

  setData({ id, name, icon, tacitly, type }: DecorationRow, isChosen: boolean): void {
    const { pratice } = playerData;
    const star = pratice.getAllDecoStarById(id);
    const { niche } = this;
    this.#id = id;
    this.secIcon.active = isChosen;
    void setSprite(niche.icon, DRD.icon.itemPath + icon);
    const make = sysData.sysHome.getPratiseDecoraConfByType(type).findIndex(row => row.id === id);
    // For a fixed place the position among the rows of its type decides: the first gets 2, the
    // second 4, and from the fourth on it stays 6.
    niche.quality = type === pratice_deco_type.deco ? FREE : (qualities[make] ?? qualities.at(-1)!);
    // What everybody has counts as owned even with 0 stars.
    niche.owned = star > 0 || !!tacitly;
    niche.ready = pratice.canRaise(id);
    niche.label.text = name;
    niche.note.text = pratice.isShown(id) ? '展示中' : niche.owned ? '' : '未激活';
    niche.note.node.active = true;
    niche.stars.lit = star;
    niche.stars.node.active = star > 0;
    niche.bar.node.active = false;
    showRedPoint(this.node, pratice.canRaise(id));
  }

  onClickButton(): void {
    this.clickCallback(this.#id);
  }
}

/** Three of them. */
export class PraticeShelf extends Component {
  pieces = refs(PraticeDressItem);

  show(rows: readonly DecorationRow[], chosen: number, choose: (id: number) => void): void {
    for (const [i, piece] of this.pieces.entries()) {
      const row = rows[i];
      // A last shelf may have fewer rows than pieces; those left over are hidden, not emptied.
      piece.node.active = !!row;
      if (row) piece.setData(row, row.id === chosen);
      piece.clickCallback = choose;
    }
  }
}
