/*
 * Asks the player whether he pays the room's master before his halo begins to practise. initData
 * works out the fee from the halo's income and the visited room's buff and rate, and has to run
 * before either button is of use. Both buttons end in the same request, with the fee or with 0.
 */
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { plainText } from '#state/chat-cards';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { showPropSourceView } from '#state/utils';
import { Price } from '#ui/kit/price';
import { ViewObject } from '#ui/views/view-object';
import { feeOf } from '../rules';

/** Whether the player pays the master of the room, who then guards the halo. */
export class PraticeCostView extends ViewObject {
  master = ref(Label);
  rate = ref(Label);
  pay = ref(Price);
  #halo = 0;
  #pos = 0;
  #fee = 0;

  initData(halo: number, pos: number): void {
    const { name, buff, rate } = playerData.pratice.otherPraticeData ?? {};
    this.#halo = halo;
    this.#pos = pos;
    const { immobilizationRewards = [] } = sysData.sysHalo.getHaloAppearanceById(halo) ?? {};
    const [, perMinute] = immobilizationRewards.find(([id]) => id === ItemIdStatic.ItemIdPratice) ?? [0, 0];
    // The buff is a percentage on top: 20 per minute with a buff of 15 gives 20 * 115 / 100 = 23,
    // from which feeOf takes its share. A halo that yields no such coin counts as 0.
    const money = Math.round((perMinute * (100 + (buff?.[0] ?? 0))) / 100);
    this.#fee = feeOf(money, rate ?? 0);
    this.master.text = `${plainText(name ?? '')}收取管理费`;
    this.rate.text = `收益的${rate ?? 0}%`;
    this.pay.show(ItemIdStatic.ItemIdPratice, this.#fee);
  }

  async onclickPay(): Promise<void> {
    if (playerData.bag.getAmount(ItemIdStatic.ItemIdPratice) < this.#fee)
      showPropSourceView(ItemIdStatic.ItemIdPratice);
    else await this.#begin(this.#fee);
  }

  onclickFree(): Promise<void> {
    return this.#begin(0);
  }

  async #begin(fee: number): Promise<void> {
    const hasBegun = await playerData.pratice.begin(this.#halo, this.#pos, fee);
    if (!hasBegun) this.viewManage.showTips('无法在这里修炼');
    // Sent after a failure too, as the choice has been made either way.
    overallEventTarget.emit('PraticeSecCostAndPro');
    if (this.valid) this.close();
  }
}
