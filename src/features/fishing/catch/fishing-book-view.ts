/*
 * Shows the kinds of fish on two pages, with the details of one chosen sort beside them. The view
 * owns the page and the chosen fish and passes the choice and a callback down through the kinds to
 * their shelves; a click comes back up through that callback and redraws the whole view. Progress
 * is read from the player's fishing data at each drawing, and the FishingGetCollection event
 * triggers a new one.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { gameApi, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { inPieces, setNodeGray, showCommonReward, showRedPoint } from '#state/utils';
import { clearTexts } from '#ui/kit/clear-texts';
import { Niche } from '#ui/kit/niche';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { storeChanges } from '../fishing-data';
import { hasBookReward } from '../fishing-helper';
import { BookType, type FishBookRow, type FishRow } from '../rows';
import { FishingPropItem } from './fishing-prop-item';

/** In the order of the tabs. */
const pages = [BookType.Daily, BookType.Activity] as const;

/**
 * Sorts per shelf: three fill one shelf, and a fourth would start a second. The niches of a shelf
 * must be at least as many, or fish would be left out.
 */
const A_SHELF = 3;

/** Of the heaviest one, as far as the server tells. */
function weightOf({ id, type }: FishRow): string {
  // No collection, no record of this fish and a weight of 0 all end as an empty text, which the
  // callers take to mean that the weight is unknown.
  const { caught = [] } = playerData.fishingData.getFishCollection(type) ?? {};
  const { fishWeight = 0 } = caught.find(({ fishId }) => fishId === id) ?? {};
  return fishWeight > 0 ? sysData.sysFishing.txtWeightUnit(fishWeight) : '';
}

/** A kind of fish: all its sorts on their shelves. */
export class FishingBookItem extends Component {
  shelves = ref(RowList);
  nodeTitle = ref(Node);
  txtTitle = ref(Label);

  setData({ id, name }: FishBookRow, chosen: FishRow | null, choose: (fish: FishRow) => void): void {
    const { fishingData } = playerData;
    const sorts = sysData.sysFishing.getFishByType(id);
    // Status 2 means that the reward has been taken: the button of the view shows it as claimed.
    const isDone = fishingData.getFishCollection(id)?.collectStatus === 2;
    const count = sorts.filter(fish => fishingData.isCaught(fish)).length;
    this.txtTitle.text = `${name} ${count}/${sorts.length}${isDone ? ' 已集齐' : ''}`;
    this.shelves.showRows(inPieces(sorts, A_SHELF), FishingBookShelf, (shelf, fish) =>
      shelf.setData(fish, chosen, choose),
    );
    // The red point marks a kind that can be completed now, by the same test that enables the
    // reward button.
    showRedPoint(this.nodeTitle, fishingData.canComplete(id));
  }
}

export class FishingBookShelf extends Component {
  niches = refs(Niche);
  /**
   * Kept from the last drawing, because a click brings just the place of the niche.
   */
  #fish: readonly FishRow[] = [];
  #choose: ((fish: FishRow) => void) | null = null;

  setData(sorts: readonly FishRow[], chosen: FishRow | null, choose: (fish: FishRow) => void): void {
    this.#fish = sorts;
    this.#choose = choose;
    for (const [i, niche] of this.niches.entries()) {
      const fish = sorts[i];
      // The last shelf of a kind may be short; its spare niches are hidden and skipped.
      niche.node.active = !!fish;
      if (!fish) continue;
      setItemIcon(niche.icon, fish.id);
      niche.quality = fish.quality;
      niche.owned = playerData.fishingData.isCaught(fish);
      niche.label.text = fish.name;
      niche.note.text = weightOf(fish);
      niche.stars.node.active = false;
      niche.bar.node.active = false;
      // Compared by identity, so the table has to hand out the same row objects each time. The
      // scale is written in both cases so that a fish chosen earlier shrinks back.
      niche.node.setScale(fish === chosen ? 1.05 : 1);
    }
  }

  onClickFish(_event: unknown, place: string): void {
    // The place is an index sent as text; one beyond the fish of this shelf finds nothing and is
    // ignored.
    const fish = this.#fish[Number(place)];
    if (fish) this.#choose?.(fish);
  }
}

/** What lives in the pond, and what the player has caught of it. */
export class FishingBookView extends FullScreenView {
  svBook = ref(RowList);
  comItem = ref(FishingPropItem);
  txtHighest = ref(Label);
  txtRange = ref(Label);
  txtName = ref(Label);
  txtDesc = ref(Label);
  nodeTabs = refs(Toggle);
  btnReward = ref(Button);
  txtReward = ref(Label);
  rewards = ref(Node);
  #page: BookType = BookType.Daily;
  #chosen: FishRow | null = null;

  override start(): void {
    // Listening starts before the request, so an event raised by its reply is not missed. Until
    // then the view shows what is already known.
    overallEventTarget.on('FishingGetCollection', this.refresh, this);
    this.refresh();
    void playerData.fishingData.reqFishingCollection();
  }

  override refresh(): void {
    for (const [i, type] of pages.entries()) showRedPoint(this.nodeTabs[i]!.node, hasBookReward(type));
    const books = sysData.sysFishing.getShownFishBooks(this.#page);
    // The choice survives a redraw as long as its kind is on the page. Otherwise, as after a
    // change of tab, the first sort of the first kind is taken, or none if the page is empty.
    if (!books.some(({ id }) => id === this.#chosen?.type))
      this.#chosen = books[0] ? (sysData.sysFishing.getFishByType(books[0].id)[0] ?? null) : null;
    this.svBook.showRows(books, FishingBookItem, (row, book) =>
      row.setData(book, this.#chosen, this.#choose),
    );
    this.#showChosen();
  }

  #choose = (fish: FishRow): void => {
    this.#chosen = fish;
    this.refresh();
  };

  #showChosen(): void {
    const fish = this.#chosen;
    const book = fish && sysData.sysFishing.getFishBook(fish.type);
    // An empty page has no chosen fish, so the texts are cleared rather than left from the fish
    // before.
    if (!fish || !book) {
      clearTexts(this);
      return;
    }
    const { sysFishing } = sysData;
    const { fishingData } = playerData;
    const [least, most] = fish.weight;
    const heaviest = weightOf(fish);
    // A fish can be known as caught without a recorded weight; then the text just says that it was
    // caught.
    const caught = heaviest ? `最重 ${heaviest}` : '已钓到';
    this.comItem.setData({ fishId: fish.id, fishCount: 1 });
    this.txtName.text = fish.name;
    this.txtDesc.text = book.desc;
    this.txtHighest.text = fishingData.isCaught(fish) ? caught : '还没有钓到';
    this.txtRange.text = `${sysFishing.txtWeightUnit(least)} - ${sysFishing.txtWeightUnit(most)}`;
    PropItem.showItems(this.rewards, book.rewards);
    const isDone = fishingData.getFishCollection(fish.type)?.collectStatus === 2;
    // The button works just while the reward is waiting: before the kind is complete and after the
    // claim it is grey and does not react.
    const isWaiting = fishingData.canComplete(fish.type);
    this.txtReward.text = isDone ? '已领取' : '集齐领取';
    this.btnReward.interactable = isWaiting;
    setNodeGray(this.btnReward.node, !isWaiting);
  }

  toggleClick(_event: unknown, page: string): void {
    // The number indexes pages, so the tabs must stand in that order: 0 is the daily page, 1 that
    // of the event.
    this.#page = pages[Number(page)]!;
    this.refresh();
  }

  async btnRewardClick(): Promise<void> {
    // The reward belongs to the kind of the chosen fish, not to the fish itself, so any sort of
    // that kind will do.
    if (!this.#chosen) return;
    const reply = replyOf(await gameApi.fishingApi.reqActiveFishCollection(this.#chosen.type));
    if (reply) {
      storeChanges(reply.rewards);
      showCommonReward(reply.rewards ?? []);
    }
    // Asked for even after a refusal, so that the status on screen can follow the server.
    await playerData.fishingData.reqFishingCollection();
  }
}
