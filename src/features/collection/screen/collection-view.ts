/*
 * Draws the cards by quality, narrows them by quality and by collected or raisable state, and
 * turns a tap on a card into an unlock request or a details view. The chosen filters live in
 * filterType and filterQuality, and refreshCollectionView rebuilds the sections from the card
 * table, the player's own cards and these two fields. Filter taps, a successful unlock and the
 * closing of the details view lead back to that method, so a handler has to set its field before
 * calling it. Requests may outlast the view, which is why valid is checked after waiting.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { EquipButton } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { scrollToTarget } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';
import { CollectionQualityItem } from '../cards/collection-item';
import { type CardEntry, entryOf, ownCollection, qualityName, sectionsOf } from '../cards/entries';

/** Which cards the grid lists. */
export const CollectionFilterType = { ALL: 0, COLLECTED: 1, CAN_UPGRADE: 2 } as const;
export type CollectionFilterType = (typeof CollectionFilterType)[keyof typeof CollectionFilterType];

/** In the order of their buttons; 0 stands for all. */
const FILTERS = [8, 7, 6, 4, 0];
const ALL_COLOR = '#F9F1BE';
const OUTLINE = '#3b2a1a';

function showQuality(label: Label, quality: number): void {
  label.text = quality === 0 ? '全部' : qualityName(quality);
  // Qualities count from 1 but the colours from 0, so quality 4 reads color_list[3]. A quality
  // without a colour falls back to the one used for all.
  label.color = quality === 0 ? ALL_COLOR : (sysData.sysEquip.color_list[quality - 1] ?? ALL_COLOR);
  label.outlineColor = OUTLINE;
  label.outlineWidth = 2;
}

/** A quality that the grid can be narrowed to. */
export class CollectionFilterItem extends Component {
  label = ref(Label);
  #quality = 0;
  #clicked: (quality: string) => void = () => {};

  init(quality: number, clicked: (quality: string) => void): void {
    this.#quality = quality;
    this.#clicked = clicked;
    showQuality(this.label, quality);
  }

  onclickFilter(): void {
    // Sent as text because onclickFilterQBtn takes its data as a string and turns it back into a
    // number.
    this.#clicked(String(this.#quality));
  }
}

/** Only whole cards are named: several may be unlocked at once. */
interface Unlocked {
  /**
   * Read only after a request for whole cards; if it is absent, no card is added.
   */
  collectionList?: number[];
  consumeItems?: ItemChange[];
}

/** What has changed by an unlocked or raised card, beside the card itself. */
export function tellOfCards(): void {
  overallEventTarget.emit('AttrChange');
  playerData.attr.addOrreduce(0);
}

/** All cards on their shelves, the best ones on top. */
export class CollectionView extends Component {
  qualitySV = ref(ScrollView);
  sections = ref(RowList);
  currFilterQName = ref(Label);
  filterQContent = ref(RowList);
  arrow = ref(Node);
  /** Covers the rest of the screen while qualities can be chosen; a tap ends that. */
  safeArea = ref(Node);
  nothing = ref(Node);
  nothingText = ref(Label);
  collectedToggle = ref(Toggle);
  upgradeToggle = ref(Toggle);
  filterType: CollectionFilterType = CollectionFilterType.ALL;
  /** 0 for all. */
  filterQuality = 0;
  /** The cards as they are shown. */
  currCollectionList: CardEntry[] = [];

  override onLoad(): void {
    // The event runs init again, which resets neither filter, so the player's choice survives a
    // change of the cards.
    overallEventTarget.on('CollectionChange', this.init, this);
  }

  init(): void {
    this.initQualityFilterBtn();
    this.refreshCollectionView(this.filterType);
  }

  refreshCollectionView(filterType: CollectionFilterType): void {
    this.filterType = filterType;
    const holder = ownCollection();
    // A card has to pass both filters: with quality 7 and COLLECTED chosen, a locked card of
    // quality 7 is left out, and so is an unlocked one of quality 6.
    const isShown = ({ config, lock }: CardEntry) => {
      if (this.filterQuality > 0 && config.quality !== this.filterQuality) return false;
      if (filterType === CollectionFilterType.COLLECTED) return !lock;
      return filterType !== CollectionFilterType.CAN_UPGRADE || holder.checkCollectionCanUpgrade(config.id);
    };
    const entries = sysData.sysCollection.collectionRef.map(row => entryOf(row, holder)).filter(isShown);
    const sections = sectionsOf(entries);
    // Taken from the sections rather than from entries, so that the list has the same order as the
    // shelves.
    this.currCollectionList = sections.flatMap(({ list }) => list);
    // The first card in shelf order that can be unlocked now; the view moves to its section.
    const first = this.currCollectionList.find(({ config }) => holder.checkCollectionCanActive(config.id));
    this.sections.showRows(sections, CollectionQualityItem, (row, section) => {
      row.node.name = String(section.quality);
      row.init(section, entry => this.onclickCollectionItem(entry));
      // Compares by identity, which works because first was found among the entries of these same
      // sections.
      if (first && section.list.includes(first)) this.#scrollLater(row.top);
    });
    // Without such a card, a scroll still waiting from an earlier refresh would move the view for
    // no reason.
    if (!first) this.unscheduleAll();
    showQuality(this.currFilterQName, this.filterQuality);
    this.nothing.active = sections.length === 0;
    const canRaise = filterType === CollectionFilterType.CAN_UPGRADE;
    this.nothingText.text = canRaise ? '暂无可增幅藏品' : '暂无已收集藏品';
    tellRed(RedPointType.collection);
  }

  #scrollLater(target: Node): void {
    this.unscheduleAll();
    // The delayed scroll replaces the one before it, so two quick refreshes end in a single move
    // to the newer target. Since unscheduleAll is used for this, other callbacks scheduled on this
    // component would be dropped too.
    this.scheduleOnce(() => scrollToTarget(target, this.qualitySV), 1);
  }

  // Filters

  initQualityFilterBtn(): void {
    this.filterQContent.showRows(FILTERS, CollectionFilterItem, (button, quality) =>
      button.init(quality, data => this.onclickFilterQBtn(null, data)),
    );
  }

  onclickFilterQBtn(_event: unknown, quality: string): void {
    // The button for all sends '0', which becomes 0 and switches the quality check in isShown off.
    this.filterQuality = Number(quality);
    this.#openFilters(false);
    this.refreshCollectionView(this.filterType);
  }

  onclickFilterName(): void {
    // The cover's own active state tells whether the choice is open, so no separate flag has to be
    // kept in step.
    this.#openFilters(!this.safeArea.active);
  }

  onclickSafeArea(): void {
    this.#openFilters(false);
  }

  #openFilters(isOpen: boolean): void {
    this.safeArea.active = isOpen;
    this.arrow.angle = isOpen ? 90 : -90;
  }

  onclickFilterType(_event: unknown, data: string): void {
    const { ALL, COLLECTED } = CollectionFilterType;
    const isCollected = Number(data) === COLLECTED;
    const [chosen, other] = isCollected
      ? [this.collectedToggle, this.upgradeToggle]
      : [this.upgradeToggle, this.collectedToggle];
    // The two toggles exclude each other, yet both may be off: tapping the chosen one again leaves
    // it unchecked, and the list goes back to ALL.
    other.checked = false;
    this.refreshCollectionView(chosen.checked ? (Number(data) as CollectionFilterType) : ALL);
  }

  // Cards

  async onclickCollectionItem(entry: CardEntry): Promise<void> {
    const { config, lock } = entry;
    const holder = ownCollection();
    const canUnlock = lock && holder.checkCollectionCanActive(config.id);
    // A refused or lost unlock falls through to the details, as does a card that is already
    // unlocked or cannot be unlocked yet.
    if (canUnlock && (await this.#unlock(config.id, holder.hasWholeCard(config.id)))) return;
    if (this.valid) this.#explain(entry);
  }

  async #unlock(id: number, isWhole: boolean): Promise<boolean> {
    const { collectionApi } = gameApi;
    // The request for whole cards names no card, so its reply has to list what was unlocked; the
    // one for pieces concerns just this id.
    const reply: Unlocked | undefined = await (isWhole
      ? collectionApi.onCollectionActive()
      : collectionApi.onCollectionActivePiece(id));
    if (!reply) return false;
    const ids = isWhole ? (reply.collectionList ?? []) : [id];
    // The reply carries no levels or stars, so the client enters the starting values of a new card
    // itself.
    const isNew = { star: 1, level: 1, effect: 0, val: 0 };
    void playerData.bag.resultData(reply.consumeItems);
    // The holder has to know the new cards before others are told and the grid is redrawn, because
    // the redraw reads their state from it.
    ownCollection().updateCollection(ids.map(id => ({ id, ...isNew })));
    tellOfCards();
    audioManage.playOneShot('sound/sound_3');
    // refreshCollectionView updates the red point itself; a view closed during the request must
    // not be redrawn, so then the point is updated alone.
    if (this.valid) this.refreshCollectionView(this.filterType);
    else tellRed(RedPointType.collection);
    overallEventTarget.emit('UpdateFuncEntranceRed', EquipButton.collection);
    return true;
  }

  #explain(entry: CardEntry): void {
    viewManage.shortLoad(DRD.viewObject.collectionUpgraideView, view => {
      view.setEventCallback(event => {
        // A card raised in the details may no longer pass the current filter, so the grid is
        // rebuilt when they close.
        if (event === ViewEvent.close && this.valid) this.refreshCollectionView(this.filterType);
      });
      view.show();
      view.init(entry, this);
    });
  }

  // What all cards do together

  onclickBooks(): void {
    viewManage.open(DRD.viewObject.collectionPreview, view => view.init());
  }

  onclickEffects(): void {
    viewManage.open('view/collection/acc_effects', view => view.init());
  }
}
