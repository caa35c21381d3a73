/*
 * Shows how many speed-up items the player owns against what one reduction costs, and asks the
 * server for a reduction paid with items or with an advertisement. Both ways of paying are barred
 * during the same cooldown and meet in one request. Its reply updates the shared counters and the
 * bag, from which other views read the new end time. The opener must call `init` to fill in icon
 * and cost.
 */
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { sysData } from '#state/sys-data';
import { getSecond, showPropSourceView } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { watchVideo } from '#ui/widgets/video';

const { BoxUpgradeAdCold, BoxUpgradeEnd } = CycleOperType;
/** The advertisement that shortens the level-up. */
const AD = 1201;
const Payment = { item: 1, ad: 2 } as const;

/** Shortens the level-up of the box, for items or for an advertisement. */
export class EquipBoxLvConfirmView extends ViewObject {
  icon = ref(Sprite);
  cost = ref(RichText);

  init(): void {
    const [itemId, needed] = sysData.sysEquip.equipboxdata.speedUpConsume;
    const owned = playerData.bag.getAmount(itemId);
    setItemIcon(this.icon, itemId);
    // With 3 owned and 5 needed the text reads 3/5 with the 3 in red; 5 of 5 is already enough.
    const color = owned >= needed ? '#584C42' : '#f65c4b';
    this.cost.text = `<outline color=#24221f width=0><color=${color}>${owned}</color>/${needed}</outline>`;
  }

  async onclickItemSpeedUp(): Promise<void> {
    if (this.#isCold) return;
    const [itemId, needed] = sysData.sysEquip.equipboxdata.speedUpConsume;
    if (playerData.bag.getAmount(itemId) < needed) showPropSourceView(itemId);
    else await this.#reduce(Payment.item);
  }

  onclickAdSpeedUp(): void {
    if (this.#isCold) return;
    watchVideo(AD, () => this.#reduce(Payment.ad));
  }

  get #isCold(): boolean {
    // The counter holds the moment the cooldown ends, not a duration, so it is compared with the
    // current second.
    return playerData.cycle.getCysNum(BoxUpgradeAdCold) > getSecond();
  }

  async #reduce(payment: number): Promise<void> {
    const result = await gameApi.boxApi.reducetime(payment);
    if (result.code === MsgCode.OK) {
      const { cold = 0, boxUpEnd = 0, consumeItems } = result.data;
      playerData.cycle.updateData(BoxUpgradeAdCold, cold);
      playerData.cycle.updateData(BoxUpgradeEnd, boxUpEnd);
      void playerData.bag.resultData(consumeItems);
    }
    // Closes after a refusal too; in that case counters and bag stay as they were.
    this.close();
  }
}
