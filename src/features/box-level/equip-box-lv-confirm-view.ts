import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { gameApi, MsgCode } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { pe_adPlayState } from '#startup/platform/definitions';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { sysData } from '#state/sys-data';
import { getSecond, setSprite, showPropSourceView } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';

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
    const item = sysData.sysItem.getItemCfg(itemId);
    if (item) void setSprite(this.icon, DRD.icon.itemPath + item.icon);
    const color = owned >= needed ? '#584C42' : '#f65c4b';
    this.cost.text = `<outline color=#24221f width=0><color=${color}>${owned}</color>/${needed}</outline>`;
  }

  onclickItemSpeedUp(): void {
    if (this.#isCold) return;
    const [itemId, needed] = sysData.sysEquip.equipboxdata.speedUpConsume;
    if (playerData.bag.getAmount(itemId) < needed) showPropSourceView(itemId);
    else this.#reduce(Payment.item);
  }

  onclickAdSpeedUp(): void {
    if (this.#isCold) return;
    cvSdk.showRewardedVideoAd(AD, result => {
      if (result === pe_adPlayState.success) this.#reduce(Payment.ad);
      else this.viewManage.showTips('广告播放失败！');
    });
  }

  get #isCold(): boolean {
    return playerData.cycle.getCysNum(BoxUpgradeAdCold) > getSecond();
  }

  #reduce(payment: number): void {
    gameApi.boxApi.reducetime(payment, result => {
      if (result.code === MsgCode.OK) {
        const { cold = 0, boxUpEnd = 0, consumeItems } = result.data;
        playerData.cycle.updateData(BoxUpgradeAdCold, cold);
        playerData.cycle.updateData(BoxUpgradeEnd, boxUpEnd);
        void playerData.bag.resultData(consumeItems);
      }
      this.close();
    });
  }
}
