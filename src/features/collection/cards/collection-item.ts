import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { inPieces, setSprite } from '#state/utils';
import { Niche } from '#ui/kit/niche';
import { Plaque } from '#ui/kit/plaque';
import { RowList } from '#ui/kit/row-list';
import { type CardEntry, type CardSection, ownCollection, titleOf } from './entries';

type Clicked = ((entry: CardEntry) => unknown) | null;

/** A card on its shelf. */
export class CollectionItem extends Component {
  niche = ref(Niche);
  /** Says that the card can be unlocked. */
  activieNode = ref(Node);
  redNode = ref(Node);
  /** Only shown: no red point. */
  isDisplay = true;
  #entry: CardEntry | null = null;
  #clicked: Clicked = null;

  override onLoad(): void {
    watchDots(this, () => this.updateRedPoint());
  }

  init(entry: CardEntry, clicked: Clicked): void {
    this.#entry = entry;
    this.#clicked = clicked;
    const { config, lock, lv, star, isOwn } = entry;
    const { niche } = this;
    niche.quality = config.quality;
    niche.owned = !lock;
    niche.label.text = config.name;
    niche.note.text = `${lv}级`;
    niche.stars.lit = star;
    void setSprite(niche.icon, DRD.icon.collection + config.icon);
    const [piece, needed] = config.pieceId;
    const held = playerData.bag.getAmount(piece);
    niche.bar.progress = Math.min(1, held / needed);
    niche.num.text = `${held}/${needed}`;
    const isWhole = playerData.bag.getAmount(config.itemId) > 0;
    // Where a tap does nothing, it would mislead.
    niche.ready = lock && !!clicked && (isWhole || held >= needed);
    this.activieNode.active = niche.ready;
    niche.bar.node.active = lock && !isWhole && isOwn;
    this.redNode.active = false;
    this.updateRedPoint();
  }

  updateRedPoint(): void {
    if (this.isDisplay || !this.#entry) return;
    this.redNode.active = ownCollection().checkCollectionCanUpgrade(this.#entry.config.id);
  }

  onclickItem(): unknown {
    return this.#entry && this.#clicked?.(this.#entry);
  }
}

const CARDS_A_SHELF = 3;

/** A board with up to three cards. */
export class CollectionShelf extends Component {
  cells = refs(CollectionItem);

  init(entries: readonly CardEntry[], clicked: Clicked): void {
    for (const [i, cell] of this.cells.entries()) {
      const entry = entries[i];
      cell.node.active = !!entry;
      cell.isDisplay = !clicked;
      if (entry) cell.init(entry, clicked);
    }
  }
}

/** Puts cards on as many shelves as they take. */
export function fillShelves(shelves: RowList, entries: readonly CardEntry[], clicked: Clicked = null): void {
  const boards = inPieces(entries, CARDS_A_SHELF);
  shelves.showRows(boards, CollectionShelf, (shelf, cards) => shelf.init(cards, clicked));
}

/** All cards of a quality. */
export class CollectionQualityItem extends Component {
  /** Where it begins, for lists that scroll to it. */
  top = ref(Node);
  qualtyName = ref(Plaque);
  content = ref(RowList);

  /** Without `clicked` the cards are only shown. */
  init(section: CardSection, clicked: Clicked): void {
    this.qualtyName.quality = section.quality;
    this.qualtyName.label.text = titleOf(section);
    fillShelves(this.content, section.list, clicked);
  }
}

/** A line of text, such as what a card gives. */
export class CollectionLine extends Component {
  text = ref(RichText);

  init(text: string): void {
    this.text.text = text;
  }
}

export function fillLines(list: RowList, lines: readonly string[]): void {
  list.showRows(lines, CollectionLine, (line, text) => line.init(text));
}
