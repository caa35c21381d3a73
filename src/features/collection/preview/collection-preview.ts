/*
 * Shows a collection to look at: books with their tiers on one tab, the cards in sections on the
 * other. CollectionPreview picks the tab and hands a holder down through the book or card view to
 * the rows, so the same screen serves the player and others. Both tabs are filled anew from the
 * tables and the holder whenever they are refreshed.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { Plaque } from '#ui/kit/plaque';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { CollectionQualityItem, fillShelves } from '../cards/collection-item';
import { entryOf, ownCollection, sectionsOf } from '../cards/entries';
import type { CollectionData } from '../collection-data';
import type { CollectionBookRow } from '../rows';
import { cardsOfTier } from '../values';

export const CollectionPreviewType = { NONE: 0, BOOK: 1, COLLECTED: 2 } as const;
export type CollectionPreviewType = (typeof CollectionPreviewType)[keyof typeof CollectionPreviewType];

const REACHED = '#669837';
const OPEN = '#594E3E';

/** What a book gives once all its cards have so many stars. */
export class CollectionTierLine extends Component {
  label = ref(Label);
  txt_count = ref(Label);

  init(row: CollectionBookRow, tier: number, holder: CollectionData): void {
    const [id, value] = row.attr[0] ?? [0, 0];
    // A locked card counts as star 0, whatever star the holder reports for it.
    const starOf = (cardId: number) =>
      holder.checkCollectionIsLock(cardId) ? 0 : holder.getCollectionStar(cardId);
    const count = cardsOfTier(row, tier, starOf);
    const needed = row.condition.length;
    this.label.text = `全部达到${tier}星:${sysData.sysEquip.attrName(id)}+${revealNum(id, value)}`;
    this.txt_count.text = `${count}/${needed}`;
    // Both texts take the reached colour when the count equals the number of cards: 3 of 4 stays
    // open, 4 of 4 is reached.
    for (const text of [this.label, this.txt_count]) text.color = count === needed ? REACHED : OPEN;
  }
}

/** A book with its cards and tiers. */
export class CollectionBookItem extends Component {
  bookName = ref(Plaque);
  content = ref(RowList);
  effectContent = ref(RowList);

  init(rows: readonly CollectionBookRow[], holder: CollectionData = ownCollection()): void {
    const { collectionMap } = sysData.sysCollection;
    // The rows are the tiers of one book, so the first one supplies cards and name for all. Ids
    // without a table row are dropped, and then the total in the title is smaller than the one in
    // the tier lines, which counts all ids.
    const cards = (rows[0]?.condition ?? []).flatMap(id => {
      const row = collectionMap.get(id);
      return row ? [entryOf(row, holder)] : [];
    });
    fillShelves(this.content, cards);
    const unlocked = cards.filter(({ lock }) => !lock).length;
    this.bookName.label.text = `${rows[0]?.name ?? ''}  (${unlocked}/${cards.length})`;
    // The position makes the tier: the first row means one star, the second two, so the order of
    // the rows matters.
    this.effectContent.showRows(rows, CollectionTierLine, (line, row, i) => line.init(row, i + 1, holder));
  }
}

export class CollectionBookView extends Component {
  bookSV = ref(RowList);

  init(holder: CollectionData): void {
    const books = [...sysData.sysCollection.collectionBookTypeMap.values()];
    this.bookSV.showRows(books, CollectionBookItem, (book, rows) => book.init(rows, holder));
  }
}

/** The cards of a quality, only to look at. */
export class CollectionCollectedItem extends CollectionQualityItem {}

export class CollectionCollectedView extends Component {
  sections = ref(RowList);

  init(holder: CollectionData): void {
    const entries = sysData.sysCollection.collectionRef.map(row => entryOf(row, holder));
    this.sections.showRows(sectionsOf(entries), CollectionCollectedItem, (row, section) =>
      row.init(section, null),
    );
  }
}

/** The books and the cards of the player, or the cards of another. */
export class CollectionPreview extends HalfFullScreenView {
  bookNode = ref(CollectionBookView);
  collectedNode = ref(CollectionCollectedView);
  toggles = ref(Node);
  bookToggle = ref(Toggle);
  collectedToggle = ref(Toggle);
  tab: CollectionPreviewType = CollectionPreviewType.BOOK;
  #holder: CollectionData | undefined;

  /** With a tab, only that one can be seen. */
  init(tab: CollectionPreviewType = CollectionPreviewType.NONE, holder?: CollectionData): void {
    this.#holder = holder;
    this.toggles.active = tab === CollectionPreviewType.NONE;
    // NONE is 0 and so gives way to the tab held here, BOOK at first. COLLECTED, 2, is taken as it
    // is, with the toggles hidden.
    this.refreshView(tab || this.tab, holder);
  }

  /**
   * An undefined holder, from init or from a toggle, becomes the player's own collection through
   * the default.
   */
  refreshView(tab: CollectionPreviewType, holder: CollectionData = ownCollection()): void {
    this.tab = tab;
    const isBook = tab === CollectionPreviewType.BOOK;
    // The tab is stored before the toggle is checked, so a toggle call for the same tab ends in
    // onClickToggle without a second refresh.
    (isBook ? this.bookToggle : this.collectedToggle).checked = true;
    if (isBook) this.bookNode.init(holder);
    else this.collectedNode.init(holder);
  }

  onClickToggle(_event: unknown, data: string): void {
    const tab = Number(data) as CollectionPreviewType;
    if (tab !== this.tab) this.refreshView(tab, this.#holder);
  }
}
