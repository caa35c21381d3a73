/*
 * Lets the player use one ticket at a time and leads to the shop when none is left. What it shows
 * comes from `playerData.fishingData` and is drawn again whenever fishing data, added time or the
 * bag change. `openTicketUse` hands over a callback, which runs only after a ticket was accepted
 * and the view has closed.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';

/** Offers to use a ticket; `used` runs after each one. */
export function openTicketUse(used?: () => void): void {
  viewManage.open(DRD.viewObject.fishingOverTimeView, view => view.setUsedCallback(used ?? null));
}

/** Uses tickets: while the player fishes they prolong his time, otherwise they wait for the next cast. */
export class FishingOverTimeView extends ViewObject {
  comItem = ref(PropItem);
  txtNum = ref(Label);
  txtFree = ref(Label);
  txtWaiting = ref(Label);
  #used: (() => void) | null = null;

  setUsedCallback(used: (() => void) | null): void {
    this.#used = used;
  }

  override start(): void {
    for (const event of ['FishingGetData', 'FishingGetAddTime', 'BagItemChange'] as const)
      overallEventTarget.on(event, this.refresh, this);
    this.refresh();
  }

  override refresh(): void {
    const { tickets, serverData, freeTicketMax } = playerData.fishingData;
    const { dayFreeFishing = 0, preUseFishCount = 0 } = serverData;
    this.comItem.setData({ itemId: ItemIdStatic.ItemFishingTimeItem, amount: tickets });
    this.txtNum.text = `拥有${tickets}张`;
    // The number of free tickets used may exceed the limit, so the rest is kept from falling below
    // 0: with 3 a day and 1 used it reads 2/3.
    this.txtFree.text = `今日免费 ${Math.max(0, freeTicketMax - dayFreeFishing)}/${freeTicketMax}`;
    this.txtWaiting.node.active = preUseFishCount > 0;
    this.txtWaiting.text = `待使用${preUseFishCount}张`;
  }

  async btnUseClick(): Promise<void> {
    const { fishingData } = playerData;
    if (fishingData.tickets < 1) {
      this.btnBuyClick();
      return;
    }
    // Time that ends 430 seconds from now is prolonged at once, with 0. If it is over or was never
    // set, 1 is sent and the ticket waits for the next cast.
    const isRunning = (fishingData.serverData.fisingEndTime ?? 0) > getSecond();
    const { code } = await fishingData.reqAddFishingTime(isRunning ? 0 : 1);
    // The view may have been closed while the answer was on its way; then neither closing nor the
    // callback follows.
    if (code !== MsgCode.OK || !this.valid) return;
    const used = this.#used;
    this.close();
    used?.();
  }

  btnBuyClick(): void {
    this.viewManage.open('view/fishing/ticket_view', view =>
      view.setCallback(() => this.valid && this.refresh()),
    );
  }
}
