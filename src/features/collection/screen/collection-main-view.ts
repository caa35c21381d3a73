/*
 * Runs the collection screen, which switches between the player's cards and the summon pool. On
 * start it asks the server for the collection, stores the answer in the shared player data and
 * only then fills the current tab, so the tab draws from current data. The red points on the
 * toggles follow the watched dots and are also renewed with each refresh of a tab.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { SummonSysView } from '#features/summon/summon-sys-view';
import { gameApi } from '#startup/game-api';
import { watchDots } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { FullScreenView } from '#ui/views/full-screen-view';
import { ViewEvent } from '#ui/views/view-object';
import { ownCollection } from '../cards/entries';
import { CollectionView } from './collection-view';

export const CollectionViewType = { COLLECTION: 0, SUMMON: 1 } as const;
export type CollectionViewType = (typeof CollectionViewType)[keyof typeof CollectionViewType];

/** Pools that lie on this screen. */
const SCREEN = 2;

/** The pool of cards; all that it does, summons do elsewhere, too. */
export class CollectionSummonSysView extends SummonSysView {}

/** The screen of the collection: the cards, and where they come from. */
export class CollectionMainView extends FullScreenView {
  summonScene = ref(Node);
  summon = ref(CollectionSummonSysView);
  collectView = ref(CollectionView);
  summonToggle = ref(Toggle);
  collectToggle = ref(Toggle);
  tab: CollectionViewType = CollectionViewType.COLLECTION;

  override onLoad(): void {
    watchDots(this, () => this.updateRedPoint());
    this.setEventCallback(event => {
      if (event === ViewEvent.close) overallEventTarget.emit('ChangeFuncIcon');
    });
  }

  override start(): void {
    void this.init();
  }

  async init(): Promise<void> {
    const info = await gameApi.collectionApi.onCollectionInfo();
    // The screen may have been closed during the request, and then it must not be touched. Without
    // an answer it closes itself, since there would be nothing current to show.
    if (!this.valid) return;
    if (!info) {
      this.close();
      return;
    }
    ownCollection().collectionData = info;
    this.refreshView(this.tab);
  }

  onClickToggle(_event: unknown, data: string): void {
    const tab = Number(data) as CollectionViewType;
    if (tab !== this.tab) this.refreshView(tab);
  }

  refreshView(tab: CollectionViewType): void {
    this.tab = tab;
    const isSummon = tab === CollectionViewType.SUMMON;
    (isSummon ? this.summonToggle : this.collectToggle).checked = true;
    this.summonScene.active = isSummon;
    if (isSummon) {
      const pools = sysData.sysSummon.callpropTypeRef.filter(({ openType }) => openType === SCREEN);
      // A pool must both lie on this screen and match the player's pool type; if none does, the
      // summon view is left as it was.
      const pool = pools.find(({ type }) => type === ownCollection().pool);
      if (pool) this.summon.init(pool, null);
    } else this.collectView.init();
    this.updateRedPoint();
  }

  updateRedPoint(): void {
    const holder = ownCollection();
    // The same three checks as the feature's dot in index.ts, split so that the red point sits on
    // the tab where the player can act. A change to one belongs in both.
    const hasCards = holder.checkAllCollectionCanUpgrade() || holder.checkAllCollectionCanActive();
    showRedPoint(this.collectToggle.node, hasCards);
    showRedPoint(this.summonToggle.node, holder.checkCollectionSummonRed());
  }
}
