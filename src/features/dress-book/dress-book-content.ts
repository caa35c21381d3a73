/*
 * Fills one block of the dress book with a suit: a heading with the count of active pieces,
 * shelves of cells, and the rows of what the suit brings. `setData` keeps the suit and the shelf
 * width, then `#draw` reads all progress afresh from `playerData`. The `DressBookAct` event runs
 * the same `#draw`, so a block follows an activation in place. The named subclasses for three and
 * four change nothing but the width.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { inPieces, revealNum } from '#state/utils';
import { Plaque } from '#ui/kit/plaque';
import { RowList, showRows } from '#ui/kit/row-list';
import { DressBookAtrrItem, DressBookIconItem, PieceState } from './dress-book-items';
import { pieceOf } from './pieces';
import type { SuitAttrRow, SuitRow } from './rows';

/** A shelf with as many pieces as the block has in a line. */
export class DressBookLine extends Component {
  pieces = refs(DressBookIconItem);
}

/** A suit with its pieces on shelves and what it brings. */
export class DressBookContent extends Component {
  title = ref(Plaque);
  lines = ref(Node);
  line = ref(Prefab);
  attributes = ref(RowList);
  suit: SuitRow | null = null;
  #perLine = 3;

  /**
   * The event may come before `setData`; `#draw` then returns at once, as `suit` is still null.
   */
  override onLoad(): void {
    overallEventTarget.on('DressBookAct', this.#draw, this);
  }

  setData(suit: SuitRow, perLine = 3): void {
    this.suit = suit;
    this.#perLine = perLine;
    this.#draw();
  }

  #draw = (): void => {
    const { suit } = this;
    if (!suit) return;
    const { book_id, type, packageContent, name } = suit;
    const { dressBookData } = playerData;
    const count = dressBookData.getActNumByBid(book_id);
    this.title.label.text = `${name} (${count}/${packageContent.length})`;
    this.title.quality = pieceOf(type, packageContent[0] ?? 0)?.quality ?? 0;
    const stateOf = (id: number): PieceState => {
      // Asked first, because an activated piece normally still passes `bookCanAct` and would
      // otherwise show as ready again.
      if (dressBookData.actDress.includes(id)) return PieceState.active;
      return dressBookData.bookCanAct(type, id) ? PieceState.ready : PieceState.locked;
    };
    const lines = inPieces(packageContent, this.#perLine);
    showRows(this.lines, this.line, lines, DressBookLine, ({ pieces }, ids) => {
      // The loop goes over the cells of the shelf, not over the ids: cells left over in a short
      // last line are hidden, and a width beyond the number of cells would leave ids unshown.
      for (const [i, cell] of pieces.entries()) {
        const id = ids[i];
        cell.node.active = id !== undefined;
        if (id !== undefined) cell.setData(book_id, type, id, stateOf(id));
      }
    });
    const rows = sysData.sysDress.getAttrInfoByBid(book_id) ?? [];
    this.attributes.showRows(rows, DressBookAtrrItem, (item, row) => {
      const [attribute, value] = textsOf(row);
      item.setData(attribute, value, row.activationConditions, count >= row.activationConditions);
    });
  };
}

/** The first attribute and what it gains; further ones follow in the same line. */
function textsOf({ addition }: SuitAttrRow): [name: string, value: string] {
  // Two pairs, A with 5 and B with 7, give the name A and the text "5，B+7" if the values are shown
  // as they are; the item puts the plus before the 5. An empty `addition` gives two empty texts.
  const [[first, ...values] = [], ...others] = addition.map(([id, value]) => [
    sysData.sysEquip.attrName(id),
    revealNum(id, value),
  ]);
  return [first ?? '', [...values, ...others.map(([name, value]) => `${name}+${value}`)].join('，')];
}

export class DressBookContentThree extends DressBookContent {
  override setData(suit: SuitRow): void {
    super.setData(suit, 3);
  }
}

export class DressBookContentFour extends DressBookContent {
  /**
   * The view passes the suit alone, so the width has to be set here.
   */
  override setData(suit: SuitRow): void {
    super.setData(suit, 4);
  }
}

/** A suit of fashions. */
export class DressBookIconContent extends DressBookContent {}
