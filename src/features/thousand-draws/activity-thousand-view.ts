/*
 * Joins the three pages of the activity under toggles. Opening, a tap on a toggle and a change of
 * the dots all end in refresh, which renews the red points of all toggles but fills only the page
 * of the current tab.
 */
import { ref, refs } from '#engine/refs';
import type { ClickEvent } from '#engine/ui/pressable';
import { Toggle } from '#engine/ui/toggle';
import { watchDots } from '#state/dots';
import { playerData } from '#state/player-data';
import { showRedPoint } from '#state/utils';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { ActivityThousandGift } from './activity-thousand-gift';
import { ActivityThousandNew } from './activity-thousand-new';
import { ActivityThousandTurn } from './activity-thousand-turn';

/** Rewards for the way through the stages: milestones, a wheel and gifts. */
export class ActivityThousandView extends ActivityViewObject {
  toggles = refs(Toggle);
  milestones = ref(ActivityThousandNew);
  wheel = ref(ActivityThousandTurn);
  gifts = ref(ActivityThousandGift);
  #tab = 0;

  override init(activityId: number): void {
    super.init(activityId);
    watchDots(this, this.refresh);
    // Has to come before changeTabInd, whose refresh already reads the opening flag. The
    // milestones may then call changeTabInd(1) from within that refresh.
    this.milestones.init(activityId, true, this);
    this.changeTabInd(0);
  }

  onClickToggle(_event: ClickEvent, index: string): void {
    this.changeTabInd(Number(index));
  }

  changeTabInd(index: number): void {
    this.#tab = index;
    this.toggles[index]!.checked = true;
    this.refresh();
  }

  /**
   * An arrow function, since watchDots gets it without its object.
   */
  override refresh = (): void => {
    const { actThousand } = playerData;
    // In the order of the toggles: milestones, wheel, gifts.
    const dots = [
      actThousand.hasMilestone(),
      actThousand.redThousandPass() || actThousand.canPlay(),
      actThousand.hasFreeGift(),
    ];
    for (const [i, toggle] of this.toggles.entries()) showRedPoint(toggle.node, dots[i]!);
    if (this.#tab === 0) this.milestones.setData();
    else if (this.#tab === 1) this.wheel.refresh();
    else this.gifts.setInfo();
  };
}
