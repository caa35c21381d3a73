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
import { setNodeGray, showCommonReward, showRedPoint } from '#state/utils';
import { Niche } from '#ui/kit/niche';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { BookType, type FishBookRow, type FishRow } from '../rows';
import { FishingPropItem } from './fishing-prop-item';

const BookPage = { Daily: 0, Activity: 1 } as const;

const caughtOf = (fish: FishRow) =>
  playerData.fishingData.getFishCollection(fish.type)?.caught?.find(({ fishId }) => fishId === fish.id);

/** A kind of fish: its three sorts on a shelf. */
export class FishingBookItem extends Component {
  niches = refs(Niche);
  nodeTitle = ref(Node);
  txtTitle = ref(Label);
  #choose: ((fish: FishRow) => void) | null = null;
  #fish: FishRow[] = [];

  setData({ id, name }: FishBookRow, chosen: FishRow | null, choose: (fish: FishRow) => void): void {
    this.#choose = choose;
    this.#fish = sysData.sysFishing.getFishByType(id);
    const isDone = playerData.fishingData.getFishCollection(id)?.collectStatus === 2;
    const count = this.#fish.filter(caughtOf).length;
    this.txtTitle.text = `${name} ${count}/${this.#fish.length}${isDone ? ' 已集齐' : ''}`;
    for (const [i, niche] of this.niches.entries()) {
      const fish = this.#fish[i];
      niche.node.active = !!fish;
      if (!fish) continue;
      const best = caughtOf(fish);
      setItemIcon(niche.icon, fish.id);
      niche.quality = fish.quality;
      niche.owned = !!best;
      niche.label.text = fish.name;
      niche.note.text = best ? sysData.sysFishing.txtWeightUnit(best.fishWeight ?? 0) : '';
      niche.stars.node.active = false;
      niche.bar.node.active = false;
      niche.node.setScale(fish === chosen ? 1.05 : 1);
    }
    showRedPoint(this.nodeTitle, !isDone && count === this.#fish.length);
  }

  onClickFish(_event: unknown, place: string): void {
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
  #page: number = BookPage.Daily;
  #chosen: FishRow | null = null;

  override start(): void {
    overallEventTarget.on('FishingGetCollection', this.refresh, this);
    this.refresh();
    void playerData.fishingData.reqFishingCollection();
  }

  get #books(): readonly FishBookRow[] {
    const { sysFishing } = sysData;
    return this.#page === BookPage.Activity
      ? sysFishing.getActivityFishBooks(true)
      : sysFishing.fishBook.filter(({ type }) => type === BookType.Daily);
  }

  override refresh(): void {
    const books = this.#books;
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
    if (!fish || !book) return;
    const { sysFishing } = sysData;
    const best = caughtOf(fish);
    const [least, most] = fish.weight;
    this.comItem.setData({ fishId: fish.id, fishCount: 1 });
    this.txtName.text = fish.name;
    this.txtDesc.text = book.desc;
    this.txtHighest.text = best ? `最重 ${sysFishing.txtWeightUnit(best.fishWeight ?? 0)}` : '还没有钓到';
    this.txtRange.text = `${sysFishing.txtWeightUnit(least)} - ${sysFishing.txtWeightUnit(most)}`;
    PropItem.showItems(this.rewards, book.rewards);
    const isDone = playerData.fishingData.getFishCollection(fish.type)?.collectStatus === 2;
    const isComplete = sysFishing.getFishByType(fish.type).every(caughtOf);
    this.txtReward.text = isDone ? '已领取' : '集齐领取';
    this.btnReward.interactable = isComplete && !isDone;
    setNodeGray(this.btnReward.node, !isComplete || isDone);
  }

  toggleClick(_event: unknown, page: string): void {
    this.#page = Number(page);
    this.refresh();
  }

  async btnRewardClick(): Promise<void> {
    if (!this.#chosen) return;
    const reply = replyOf(await gameApi.fishingApi.reqActiveFishCollection(this.#chosen.type));
    if (reply) {
      void playerData.bag.resultData(reply.rewards ?? []);
      showCommonReward(reply.rewards ?? []);
    }
    await playerData.fishingData.reqFishingCollection();
  }
}
