/*
 * Shows the wing suits of one page as a scrolling list, marks the pages that have something to
 * collect, and collects it. `WingBookView` makes a slot for each entry of the page's book list,
 * and each slot fills a `WingBookTypeItem`, which passes its book down to shelves, pieces and suit
 * effects. A tap on an arrow travels back up through callbacks to the view, which alone remembers
 * what is folded. Collecting stores the new collection first and then sends the event that makes
 * the view draw itself again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite, showRedPoint } from '#state/utils';
import { Niche } from '#ui/kit/niche';
import { Plaque } from '#ui/kit/plaque';
import { RowList, showRows } from '#ui/kit/row-list';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import type { WingBookRow } from '../rows';
import { showPiece } from '../tips/open-tips';
import { plainPiece } from '../values';
import { Collected } from '../wing-equip-data';
import { WingIconRotate } from '../wing-lookup';

/** What so many pieces of the suit do. */
export class WingBookDescItem extends Component {
  suit_num = ref(Label);
  suit_desc = ref(RichText);

  /**
   * Hides the line when the set has no row, and shows it again when the component is reused for
   * one that has.
   */
  setData(setId: number): void {
    const row = sysData.sysWing.getSuitInfoBySetId(setId);
    this.node.active = row !== undefined;
    if (!row) return;
    this.suit_num.text = `${row.number}件`;
    this.suit_desc.text = row.des;
  }
}

/** A place on the shelf; it stays dark until the piece has come once. */
export class WingBookPiece extends Component {
  niche = ref(Niche);
  red = ref(Node);
  #itemId = 0;

  setData(itemId: number): void {
    this.#itemId = itemId;
    const state = playerData.wingData.getCollectionState(itemId);
    const item = sysData.sysItem.getItemCfg(itemId);
    this.niche.quality = item?.quality ?? 1;
    // Any state but `no` lights the piece up, while the red mark below needs exactly `yes`, so a
    // piece can be lit without a mark.
    this.niche.owned = state !== Collected.no;
    this.niche.bar.node.active = false;
    this.niche.stars.node.active = false;
    this.niche.label.text = item?.name ?? '';
    this.red.active = state === Collected.yes;
    this.niche.icon.node.active = item !== undefined;
    if (item) void setSprite(this.niche.icon, DRD.icon.itemPath + item.icon);
    // Position types count from 1 and the table of angles from 0. A type outside the table leaves
    // the icon upright.
    this.niche.icon.node.angle = WingIconRotate[sysData.sysWing.getPosTypeById(itemId) - 1] ?? 0;
  }

  onClickPiece(): void {
    showPiece(plainPiece(this.#itemId));
  }
}

const PIECES_A_LINE = 6;

/** Two shelves. */
export class WingBookLine extends Component {
  pieces = refs(WingBookPiece);

  /**
   * Places beyond the end of `items` are hidden, so a last line with two pieces shows just those
   * two.
   */
  setData(items: readonly number[]): void {
    for (const [i, piece] of this.pieces.entries()) {
      const itemId = items[i];
      piece.node.active = itemId !== undefined;
      if (itemId) piece.setData(itemId);
    }
  }
}

/** The pieces of a suit on as many shelves as they need, and what they do together. */
export class WingBookItem extends Component {
  lines = ref(Node);
  line = ref(Prefab);
  effects = ref(RowList);
  /** Says what is folded away. */
  folded = ref(Node);
  arrow = ref(Node);
  clickArrowCallBack: ((isExpanded: boolean) => void) | null = null;
  #isCollapsed = false;

  setData({ items, desc }: WingBookRow, _index: number, isCollapsed: boolean): void {
    this.#isCollapsed = isCollapsed;
    const count = Math.ceil(items.length / PIECES_A_LINE);
    // Where each line starts in `items`: 8 pieces need 2 lines, starting at 0 and 6, and the
    // second slice holds the 2 that are left. A suit without pieces gets no lines.
    const starts = Array.from({ length: count }, (_, i) => i * PIECES_A_LINE);
    showRows(this.lines, this.line, starts, WingBookLine, (row, start) =>
      row.setData(items.slice(start, start + PIECES_A_LINE)),
    );
    this.effects.node.active = !isCollapsed;
    this.folded.active = isCollapsed;
    this.effects.showRows(desc, WingBookDescItem, (line, setId) => line.setData(setId));
    this.arrow.angle = isCollapsed ? -90 : 90;
  }

  onClickArrow(): void {
    // Passes on the state to change to, not the present one: a folded row sends true, which asks
    // to be expanded.
    this.clickArrowCallBack?.(this.#isCollapsed);
  }
}

export class WingBookTypeItem extends Component {
  title = ref(Plaque);
  body = ref(WingBookItem);
  clickArrowCallBack: ((isExpanded: boolean, index: number) => void) | null = null;

  /**
   * Draws the first book of the group only, and leaves the row as it was when the group is empty.
   * `index` is handed back unchanged in the callback, so that the owner can tell which row was
   * tapped.
   */
  setData(books: readonly WingBookRow[], index: number, isCollapsed: boolean): void {
    const [book] = books;
    if (!book) return;
    const { wingData } = playerData;
    // The title counts pieces in any state but `no`, so 3 known pieces out of 6 read (3/6).
    const known = book.items.filter(id => wingData.getCollectionState(id) !== Collected.no);
    this.title.quality = sysData.sysItem.qualityOf(book.items[0] ?? 0);
    this.title.label.text = `${book.name} (${known.length}/${book.items.length})`;
    this.body.setData(book, 0, isCollapsed);
    this.body.clickArrowCallBack = isExpanded => this.clickArrowCallBack?.(isExpanded, index);
  }
}

/** All suits of wings, a page for each quality, with the pieces that the player has had. */
export class WingBookView extends HalfFullScreenView {
  scroll = ref(ScrollView);
  suit_pref = ref(Prefab);
  toggles = refs(Toggle);
  btnReward = ref(Node);
  curPage = 3;
  /** Suits whose effects are folded away, by their place on the page. */
  readonly expendMap = new Set<number>();
  #list: XScrollView | null = null;

  override onLoad(): void {
    // `onClickReward` sends this event once the new collection is stored, so the redraw shows the
    // new states.
    overallEventTarget.on('GetWingCollectionReward', this.initView, this);
  }

  override start(): void {
    // Pages count from 1 and toggles from 0, so page 3 is the toggle at index 2. A toggle must
    // exist for `curPage`.
    this.toggles[this.curPage - 1]!.checked = true;
    this.initView();
  }

  initView = (): void => {
    // The list is made once and emptied on later calls, so `initView` can run again after a change
    // of page or a reward.
    this.#list ??= new XScrollView(this.scroll);
    this.#list.clear();
    for (const [key, books] of Object.entries(sysData.sysWing.getWingBookList(this.curPage))) {
      const slot = this.#list.add<WingBookRow[]>(this.suit_pref);
      slot.data = books;
      // The row is looked up inside the callback, as it is the slot that provides `scrollItem`.
      // Folding is read from `expendMap` and not from the row, so it outlives a rebuild of the
      // list.
      slot.initCallback = () => {
        const index = Number(key);
        const row = slot.scrollItem!.getComponent(WingBookTypeItem)!;
        row.setData(slot.data, index, this.expendMap.has(index));
        row.clickArrowCallBack = isExpanded => {
          if (isExpanded) this.expendMap.delete(index);
          else this.expendMap.add(index);
          // Folding shows or hides the effects and so changes the height of the row; the slot has
          // to be fitted after the row is drawn.
          row.setData(slot.data, index, !isExpanded);
          slot.fitRow();
        };
        slot.fitRow();
      };
    }
    this.updateRedPoint();
  };

  updateRedPoint(): void {
    const { wingData } = playerData;
    // One answer for each toggle, in the same order. The reward button shows as soon as one page
    // has a mark, as collecting names no page.
    const reds = this.toggles.map((_, i) => wingData.getCollectPageRed(i + 1));
    for (const [i, { node }] of this.toggles.entries()) showRedPoint(node, reds[i]!);
    this.btnReward.active = reds.includes(true);
  }

  onCheckToggle(_event: unknown, data: string): void {
    // `data` is the page number as text. Choosing the open page again does nothing, which keeps
    // the scroll position.
    if (Number(data) === this.curPage) return;
    this.curPage = Number(data);
    this.initView();
    this.scroll.scrollToTop();
  }

  /** What all new pieces have brought. */
  async onClickReward(): Promise<void> {
    const reply = await gameApi.askOnce(GameRoute.connector_wingHandler_onCollection, {});
    if (!reply) return;
    // Must come before the event below, because the redraw reads the states of the pieces from the
    // player data.
    playerData.wingData.collection = { ...reply.collection };
    playerData.bag.showCommonReward(reply.rewards);
    overallEventTarget.emit('GetWingCollectionReward');
  }
}
