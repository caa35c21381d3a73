/*
 * Lets the player raise one card by level or by star and shows what the next step brings and
 * costs. CollectionUpgradeView holds one entry and a tab, from which #refresh draws everything, so
 * a change of card, tab or data means setting them and calling it. onclickUpgrade checks the bag;
 * raise then sends the request, passes the answer on to the bag, the entry and the player's
 * collection, and reports success. Changes from elsewhere come in through CollectionChange, on
 * which #renew updates the entry and draws again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { Toggle } from '#engine/ui/toggle';
import type { Collection } from '#messages/records/collection';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { type ItemPair, ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { revealNum, showPropSourceView } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { CollectionItem, fillLines } from '../cards/collection-item';
import { attrLines, bold, type CardEntry, effectText, gain, ownCollection, sumText } from '../cards/entries';
import { CollectionPreviewType } from '../preview/collection-preview';
import { type CollectionView, tellOfCards } from './collection-view';

export const CollectionUpgradeType = { LEVEL: 0, STAR: 1 } as const;
export type CollectionUpgradeType = (typeof CollectionUpgradeType)[keyof typeof CollectionUpgradeType];

const { LEVEL, STAR } = CollectionUpgradeType;
const ENOUGH = '#4B4639';
const SHORT = '#e15654';

/** An item that an upgrade costs. */
export class CollectionCostItem extends Component {
  item = ref(Sprite);
  /** Stands for pieces of the card. */
  frag = ref(Node);
  count = ref(RichText);
  #itemId = 0;

  init([itemId, amount]: ItemPair): void {
    this.#itemId = itemId;
    const isPiece = sysData.sysItem.getItemCfg(itemId)?.type === ItemType.ItemTypeCollectionPiece;
    this.frag.active = isPiece;
    this.item.node.active = !isPiece;
    if (!isPiece) setItemIcon(this.item, itemId);
    const held = playerData.bag.getAmount(itemId);
    // Holding 3 of 5 gives 3/5 with the 3 in the SHORT colour; from 5 on it has the normal one.
    this.count.text = bold(`<color=${held >= amount ? ENOUGH : SHORT}>${held}</color>/${amount}`);
  }

  onclickItem(): void {
    showPropSourceView(this.#itemId);
  }
}

/** One card: what it gives, and its next level or star. */
export class CollectionUpgradeView extends ViewObject {
  collection = ref(CollectionItem);
  attrLayout = ref(RowList);
  attr1Layout = ref(RowList);
  effectLayout = ref(RowList);
  upgradeLayout = ref(RowList);
  maxLvTips = ref(Label);
  upgradeBtn = ref(Label);
  bookBtn = ref(Node);
  /** To the cards before and after this one. */
  turns = ref(Node);
  lvToggle = ref(Toggle);
  starToggle = ref(Toggle);
  tab: CollectionUpgradeType = LEVEL;
  #grid: CollectionView | null = null;
  #entry!: CardEntry;
  /** Its place in the grid. */
  #index = 0;

  override onLoad(): void {
    overallEventTarget.on('CollectionChange', this.#renew, this);
  }

  init(entry: CardEntry, grid: CollectionView | null): void {
    this.#entry = entry;
    this.#grid = grid;
    const cards = grid?.currCollectionList ?? [];
    // Gives -1 without a grid. The place is kept for onclickTurn, in case the card leaves the grid
    // later.
    this.#index = cards.findIndex(({ config }) => config.id === entry.config.id);
    this.turns.active = cards.length > 1;
    const { id } = entry.config;
    const holder = ownCollection();
    // Goes to stars when the star can be raised and the level can't. Otherwise the tab stays, so a
    // player who turns through the cards remains on the chosen one.
    if (!holder.checkCollectionCanLevelUp(id) && holder.checkCollectionCanStarUp(id)) {
      this.tab = STAR;
      // The callback reads the tab again, since the player may have gone back to levels before it
      // runs.
      this.scheduleOnce(() => {
        this.starToggle.checked = this.tab === STAR;
      });
    }
    this.#refresh();
  }

  #renew = (): void => {
    // The event can arrive between onLoad and init, when there is no entry yet.
    if (!this.#entry) return;
    const { id } = this.#entry.config;
    const holder = ownCollection();
    const [lv, star] = [holder.getCollectionLevel(id), holder.getCollectionStar(id)];
    // Changes the entry in place rather than replacing it, so a grid that passed it in sees the
    // new values in the same object.
    Object.assign(this.#entry, { lock: holder.checkCollectionIsLock(id), lv, star });
    this.#refresh();
  };

  #refresh(): void {
    this.collection.init(this.#entry, null);
    this.bookBtn.active = sysData.sysCollection.checkCollectionHasBook(this.#entry.config.id);
    this.refreshAttrInfo(this.#entry);
    this.refreshStarInfo(this.#entry);
    this.refreshUpgradeCostInfo(this.#entry, this.tab);
  }

  refreshAttrInfo({ config: { id }, lv, star }: CardEntry): void {
    const { sysCollection: sys } = sysData;
    // The next row is looked up for the open tab alone, so a gain appears in one of the two lists
    // at most. At the last level or star it is undefined.
    const nextLevel = this.tab === LEVEL ? sys.levelRow(id, lv + 1) : undefined;
    const nextStar = this.tab === STAR ? sys.starRow(id, star + 1) : undefined;
    fillLines(this.attrLayout, attrLines(sys.levelRow(id, lv)?.spEffectsBonus, nextLevel?.spEffectsBonus));
    fillLines(this.attr1Layout, attrLines(sys.starRow(id, star)?.baseEffect, nextStar?.baseEffect));
  }

  refreshStarInfo({ config, star }: CardEntry): void {
    const { sysCollection: sys } = sysData;
    const row = sys.starRow(config.id, star);
    if (!row) {
      fillLines(this.effectLayout, []);
      return;
    }
    const next = this.tab === STAR ? sys.starRow(config.id, star + 1) : undefined;
    const [attribute, value] = row.effect[0] ?? [0, 0];
    // Without a next star, value stands in and the difference is 0. An effect going from 50 to 70
    // gives a gain of 20, and a max going from 10 to 15 raises the limit by 5.
    const more = (next?.effect[0]?.[1] ?? value) - value;
    const moreTimes = (next?.max ?? row.max) - row.max;
    const count = ownCollection().getCollectionEffectCount(config.id);
    const raised = moreTimes > 0 ? `(<color=#659737>上限+${moreTimes}次</color>)` : '';
    fillLines(this.effectLayout, [
      bold(effectText(config, row) + (more > 0 ? gain(revealNum(attribute, more)) : '')),
      ...(row.max === 0
        ? []
        : [bold(`生效次数：${count}/${row.max}${raised}`), bold(`累计效果：${sumText(config, row, count)}`)]),
    ]);
  }

  refreshUpgradeCostInfo({ lock }: CardEntry, tab: CollectionUpgradeType): void {
    const cost = this.#nextCost(tab);
    // Three cases: a locked card shows neither tip nor button, one with a next row shows the
    // button, and one without shows the tip. An empty cost list still counts as a next step.
    this.maxLvTips.node.active = !lock && !cost;
    this.maxLvTips.text = tab === LEVEL ? '已满级' : '已满星';
    this.upgradeBtn.node.parent!.active = !lock && !!cost;
    this.upgradeBtn.text = tab === LEVEL ? '升级' : '升星';
    this.upgradeLayout.showRows(lock ? [] : (cost ?? []), CollectionCostItem, (cell, pair) =>
      cell.init(pair),
    );
  }

  /** Nothing when there is no further level or star. */
  #nextCost(tab: CollectionUpgradeType): ItemPair[] | undefined {
    const { config, lv, star } = this.#entry;
    const { sysCollection: sys } = sysData;
    return (tab === LEVEL ? sys.levelRow(config.id, lv + 1) : sys.starRow(config.id, star + 1))?.cost;
  }

  onClickToggle(_event: unknown, data: string): void {
    this.tab = Number(data) as CollectionUpgradeType;
    this.#refresh();
  }

  /** To the card before, with -1, or the next one. */
  onclickTurn(_event: unknown, data: string): void {
    const cards = this.#grid?.currCollectionList ?? [];
    const turn = Number(data);
    const place = cards.findIndex(({ config }) => config.id === this.#entry.config.id);
    // What can't be raised any more may have left the grid; the card behind it has its place now.
    const index = place >= 0 ? place + turn : this.#index + Math.min(0, turn);
    // The remainder wraps at both ends: with 5 cards, 5 becomes 0, while -1 stays -1, which at()
    // takes as the last. For a card gone from place 2, the next is at 2 and the one before at 1.
    // An empty list gives NaN, which at() reads as 0, and so no card.
    const next = cards.at(index % cards.length);
    if (next) this.init(next, this.#grid);
  }

  async onclickUpgrade(): Promise<void> {
    const cost = this.#nextCost(this.tab);
    // The first item that falls short opens its source view and ends the attempt before a request
    // is sent. At the top there is no cost, and nothing happens.
    const missing = cost?.find(([itemId, amount]) => playerData.bag.getAmount(itemId) < amount);
    if (missing) showPropSourceView(missing[0]);
    if (!cost || missing) return;
    // Kept before the await, because the tab can change while the request runs and the sound must
    // fit what was raised.
    const { tab } = this;
    if (!(await raise(this.#entry, tab))) return;
    audioManage.playOneShot(tab === LEVEL ? 'sound/sound_11' : 'sound/sound_12');
    // View and grid may have closed during the request. The result is stored by then, so just the
    // drawing is skipped.
    if (this.valid) this.#refresh();
    if (this.#grid?.valid) this.#grid.init();
  }

  onclickBook(): void {
    viewManage.open(DRD.viewObject.collectionPreview, view => view.init(CollectionPreviewType.BOOK));
  }

  onclickMax(): void {
    viewManage.shortLoad('view/collection/max_preview', view => {
      view.show();
      view.init(this.#entry);
    });
  }
}

/** The answers about levels and stars, of which each has its own. */
interface Raised {
  level?: number;
  star?: number;
  consumeItems?: ItemChange[];
  /** Other cards that have changed with it. */
  list?: Collection[];
}

/** False when the server refuses or does not answer. */
async function raise(entry: CardEntry, tab: CollectionUpgradeType): Promise<boolean> {
  const { collectionApi } = gameApi;
  const { id } = entry.config;
  const reply: Raised | undefined = await (tab === LEVEL
    ? collectionApi.onCollectionLevelUp(id)
    : collectionApi.onCollectionStarUp(id));
  if (!reply) return false;
  // What the answer leaves out is taken from the entry: after a level-up without a star in the
  // reply, the present star stays.
  const { level = entry.lv, star = entry.star, consumeItems, list = [] } = reply;
  const holder = ownCollection();
  void playerData.bag.resultData(consumeItems);
  Object.assign(entry, { lv: level, star });
  // Spreading the stored record first keeps its other fields while level and star are replaced.
  // The other cards then take the same path as a server push, and tellOfCards comes last, once
  // everything has been handed over.
  holder.updateCollection([{ ...holder.collectionMap.get(id), level, star }]);
  holder.onPushCollection({ list });
  tellOfCards();
  return true;
}
