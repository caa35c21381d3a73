/*
 * Lets the player choose a box in the carousel, see its prizes and draw from it once or ten times.
 * `#box` is the chosen box, from which costs, prizes, progress and the draw itself are read; the
 * carousel's callback replaces it and redraws the page. Draws go to the server through `drawIn`,
 * and the won cards are shown from its answer. Changes in the bag redraw only the costs.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { drawIn } from '#features/activities/draws';
import { showWonCards } from '#features/prize-draws/won-cards';
import { activityRecord, groupOf } from '#state/activities';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { changeNumToK, openHelpWindow } from '#state/utils';
import { TimedPage } from '#ui/activities/timed-page';
import { Price } from '#ui/kit/price';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { ActivityMSPrizeDrawBoxCtrl } from './box-carousel';
import type { PrizeBoxRow } from './rows';

/** Boxes with prizes of their own: the player picks one and draws from it. */
export class ActivityMSPrizeDrawView extends TimedPage {
  balance = ref(Label);
  balanceIcon = ref(Sprite);
  propItem = ref(Prefab);
  specialRewardLayout = ref(Node);
  normalRewardLayout = ref(Node);
  luckyPb = ref(ProgressBar);
  luckyVal = ref(Label);
  cost1Btn = ref(Price);
  cost10Btn = ref(Price);
  boxCtrl = ref(ActivityMSPrizeDrawBoxCtrl);
  #box: PrizeBoxRow | undefined;

  override init(parentActId: number, actId: number): void {
    const boxes = sysData.sysActGeneric.prizeBoxes.get(groupOf(actId)) ?? [];
    // The carousel starts at index 0 and doesn't call back from its `init`, so the first box has
    // to be set here to match. Without boxes it stays `undefined`, which the other methods test
    // for.
    this.#box = boxes[0];
    for (const { node } of [this.cost1Btn, this.cost10Btn]) node.active = this.#box !== undefined;
    super.init(parentActId, actId);
    // Set before anybody can roll the boxes; otherwise the middle box and `#box` would differ, and
    // the player would draw from a box he doesn't see.
    this.boxCtrl.selectBoxCallback = box => {
      this.#box = box;
      this.refresh();
    };
    this.boxCtrl.init(boxes);
    // Put off through `scheduleOnce` rather than done within the event.
    overallEventTarget.on('BagItemChange', () => this.scheduleOnce(this.#showCosts), this);
  }

  override refresh(): void {
    if (!this.#box) return;
    const { id, luck, special, normal } = this.#box;
    const record = activityRecord(ACTIVITY_MODE_TYPE.SELECT_BOX_ACTIVITY, this._actId);
    const lucky = record?.luck[id] ?? 0;
    // After 32 draws without a special prize, with a `luck` of 80, the bar stands at 0.4 and the
    // label reads `32/80`.
    this.luckyPb.progress = lucky / luck;
    this.luckyVal.text = `${lucky}/${luck}`;
    this.#showPrizes(this.specialRewardLayout, special);
    this.#showPrizes(this.normalRewardLayout, normal);
    this.#showCosts();
  }

  #showPrizes(layout: Node, prizes: PrizeBoxRow['special']): void {
    showRows(layout, this.propItem, prizes, PropItem, (cell, reward) => cell.setData(reward));
  }

  #showCosts = (): void => {
    if (!this.#box) return;
    const { cost } = this.#box;
    // A box may have no cost; then the whole balance is hidden, not just its number.
    this.balance.node.parent!.active = cost !== undefined;
    if (cost) {
      this.balance.text = changeNumToK(playerData.bag.getAmount(cost[0]), 1);
      setItemIcon(this.balanceIcon, cost[0]);
    }
    this.cost1Btn.showKnown(cost, 1, false);
    this.cost10Btn.showKnown(cost, 10, false);
  };

  /**
   * The number of draws comes from the button as text, so `10` has to be converted first.
   */
  onclickDraw(_event: unknown, times: string): Promise<void> {
    return this.#draw(Number(times));
  }

  #draw = oneAtATime(async (num: number) => {
    // Another box is on its way to the middle.
    if (this.boxCtrl._isRolling || !this.#box) return;
    // Taken out before the request: the player may pick another box while it runs, and the cards
    // must still bear the name of the one drawn from.
    const { id: boxId, name, cost } = this.#box;
    // Ten draws at 30 need 300, so 299 ends here with a tip and no request.
    if (cost && playerData.bag.getAmount(cost[0]) < num * cost[1]) {
      viewManage.showTips(`${sysData.sysItem.getItemCfg(cost[0])?.name}不足`);
      return;
    }
    const drawn = await drawIn(this._actId, { opt: 1, boxId, num });
    if (!drawn) return;
    // Shown even if the page has closed meanwhile, since the prizes are won; only the refresh
    // needs a living page.
    showWonCards(name, drawn.reward);
    if (this.valid) this.refresh();
  });

  onclickOdds(): void {
    if (this.#box) openHelpWindow(this.#box.helpId);
  }
}
