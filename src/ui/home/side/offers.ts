import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { holders } from '../neighbours';
import { showEntryDot } from './entry-dot';
import { SideDots } from './side-dots';

export function tellRed(...types: RedPointType[]): void {
  for (const type of types) overallEventTarget.emit('UpdateRedPoint', { type });
}

/** Shows and hides the buttons of offers when what the player has bought or is offered changes. */
export abstract class Offers extends SideDots {
  refreshShouChongButton = (): void => {
    this.updateShouChongTime();
    this.updateShouChongExTime();
  };

  refreshXianShiButton = (): void => this.updateXianshiTime();

  refreshZhiGouButton = (): void => {
    const hasOffer =
      playerData.zhigou.length > 0 && sysData.sysFuncOpen.IsOpenFunction(FunctionOpenId.openid_170002);
    this.showSide(this.zhigouBtn, hasOffer && !playerData.isReview);
  };

  refreshDianFengButton = (): void => this.updateDianFengTime();

  rechargeSuccess = (): void => {
    this.refreshShouChongButton();
    this.refreshXianShiButton();
    this.refreshZhiGouButton();
    tellRed(RedPointType.rechargeGift, RedPointType.shouchong);
    overallEventTarget.emit('HomeEnterUpdate');
  };

  setSailRed = (): void => showEntryDot(this.sailBtn, holders().actSailData?.resHas().red === 1);
}
