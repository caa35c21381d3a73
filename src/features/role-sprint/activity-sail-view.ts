/*
 * Shows the gifts on two pages together with cards for three careers. onLoad fills the cards,
 * starts the countdown and opens the page of the first waiting gift; later a toggle tap calls
 * #show with its page. #show filters the rows, sorts them by the state that actSailData gives them
 * and hands each gift item the view itself, so that a claimed gift can have the marks on the
 * toggles redrawn through setRed.
 */
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ClickEvent } from '#engine/ui/pressable';
import { Toggle } from '#engine/ui/toggle';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { TaskState } from '#state/task-progress';
import { getSecond, showRedPoint } from '#state/utils';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { inOrder } from '#ui/activities/every-day-item';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ActivitySailGiftItem } from './activity-sail-gift-item';
import { ActivitySailHeroItem } from './activity-sail-hero-item';

/** The first careers of the three families. */
const heroes = [2, 11, 20];

/** The tab for a type of gifts: 0 for those that everybody gets, 1 for those that only the first get. */
const pageOf = (type: number): number => (type === playerData.actSailData.typeId ? 0 : 1);

/** Gifts for new heroes, and the careers that they can choose. */
export class ActivitySailView extends ActivityViewObject {
  timeTxt = ref(Label);
  cards = refs(ActivitySailHeroItem);
  toggles = refs(Toggle);
  gifts = ref(RowList);

  override onLoad(): void {
    watchDots(this, () => this.setRed());
    for (const [i, card] of this.cards.entries()) {
      const hero = sysData.sysHero.findByIdList(heroes[i]!);
      // A career without a row hides its card, and the other cards keep their places.
      card.node.active = !!hero;
      if (!hero) continue;
      card.setData(i, hero);
      card.roleId = heroes[i]!;
      card.selectCallback = this.#showCareer;
    }
    countDown(this.timeTxt, () => playerData.actSailData.endTime - getSecond());
    // Without a waiting gift resHas gives typeId, so page 0 opens.
    this.#show(pageOf(playerData.actSailData.resHas().type));
  }

  onClickToggle(_event: ClickEvent, page: string): void {
    this.#show(Number(page));
    this.gifts.scrollToTop();
  }

  #show(page: number): void {
    this.toggles[page]!.checked = true;
    const { actSailData } = playerData;
    const rows = sysData.sysSail.taskConf.filter(({ type }) => pageOf(type) === page);
    // The order is made only here: a claim redraws its item and the marks, but the row keeps its
    // place until the next #show.
    const sorted = inOrder(rows, row => actSailData.stateOf(row));
    this.gifts.showRows(sorted, ActivitySailGiftItem, (item, row) => item.setData(row, this));
    this.setRed();
  }

  /** Marks the pages on which something waits. */
  setRed(): void {
    const { actSailData } = playerData;
    const waiting = sysData.sysSail.taskConf.filter(row => actSailData.stateOf(row) === TaskState.claimable);
    for (const [i, toggle] of this.toggles.entries())
      showRedPoint(
        toggle.node,
        waiting.some(({ type }) => pageOf(type) === i),
      );
  }

  /**
   * An arrow field, so that this still means the view when a card calls it as its selectCallback.
   */
  #showCareer = (_index: number, roleId: number): void => {
    viewManage.open(DRD.viewObject.careerPreview, view =>
      view.setData(roleId, playerData.role._roleData.level ?? 1),
    );
  };
}
