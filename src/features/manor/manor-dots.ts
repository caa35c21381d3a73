/*
 * Works out which red dots the manor deserves from the stored record, the bag and the card data,
 * without a request. checkManorCondition joins the narrower checks into one answer for the home
 * screen and also reports a theft in progress. The narrower checks take the manor as an argument
 * and can be called alone, as the manor's own view does for the card. The methods hold no state
 * and are reached through sysData.sysHome.
 */
import { cardState, PrivilegeCardState } from '#features/recharge/cards/card-state';
import type { ManorInfo } from '#messages/records/manor';
import type { Lent } from '#state/parts';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { HomeManorItem } from '#state/public-def/items';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { cellOf, GroundState, getBuildData, getState, openPlots } from './manor';

declare module '#features/home-park/sys-home' {
  interface SysHome extends Lent<ManorDots> {}
}

const { Item_seed_1, Item_seed_2, Item_seed_3 } = HomeManorItem;
export const seeds = [Item_seed_1, Item_seed_2, Item_seed_3] as const;

/** What waits for the player in his manor, as far as it is known without asking. */
export class ManorDots {
  /** `isSteal`: a thief is at work. */
  checkManorCondition(): { red: boolean; isSteal: boolean } {
    const { sysFuncOpen, sysHome } = sysData;
    if (!sysFuncOpen.IsOpenFunction(Functions.MANOR)) return { red: false, isSteal: false };
    // Has to come before the checks: a house whose work has ended gets its new level and time 0
    // here. Left out, checkManorBuildUpgrage would take it for busy and give no dot.
    playerData.manorData.finishBuildings();
    const { manor } = sysHome.homeReadPointData;
    // Before the server has told of any plots, a seed in the bag is the only reason for a dot.
    if (!manor?.cell) return { red: this.checkBagSeedCount(), isSteal: false };
    const isSteal = manor.cell.map(getState).includes(GroundState.stealing);
    const red =
      manor.cell.some(({ time = 0 }) => time > 0 && time <= getSecond()) ||
      sysHome.homeFincaRefs.some(({ id }) => this.checkManorCellRedPoint(id, manor)) ||
      [1, 2, 3].some(id => this.checkManorBuildUpgrage(id, manor)) ||
      this.checkManorPowerCardRedPoint();
    return { red, isSteal };
  }

  /** The plot lies open and free, and there is a seed for it. */
  checkManorCellRedPoint(plot: number, manor: ManorInfo | undefined): boolean {
    // A plot missing from the record counts as free, since getState answers ready for no cell.
    // openPlots includes the plots that the card adds.
    return (
      plot <= openPlots(manor) &&
      getState(cellOf(manor, plot)) === GroundState.ready &&
      this.checkBagSeedCount()
    );
  }

  checkBagSeedCount(): boolean {
    return seeds.some(seed => playerData.bag.getAmount(seed) > 0);
  }

  /** Plots without those of the card. */
  getCurrentCellCount(manor: ManorInfo | undefined): number {
    return sysData.sysHome.plotsAt(manor?.lv ?? 1);
  }

  checkManorBuildUpgrage(id: number, manor: ManorInfo | undefined): boolean {
    const { lv = 0, time = 0 } = getBuildData(manor, id) ?? {};
    // The level serves as the position in the list, so a house at level 2 is measured against the
    // third entry. A house missing from the record reads the first one.
    const consume = sysData.sysHome.getManorBuildById(id)?.list[lv]?.consume ?? [];
    // The length test matters because every() is true for an empty list: a house with no further
    // entry would otherwise show a dot for good.
    return (
      time === 0 &&
      consume.length > 0 &&
      consume.every(([item, amount]) => playerData.bag.getAmount(item) >= amount)
    );
  }

  /** The rewards of today wait on the manor's card. */
  checkManorPowerCardRedPoint(): boolean {
    const row = sysData.sysActRechargeGift.powerCardConfDic.get(PRIVILEGE_CARD_ID.MANOR_CARD);
    const card = playerData.activityRechargeData.getCardInfo(PRIVILEGE_CARD_ID.MANOR_CARD);
    return !!row && cardState(row, card) === PrivilegeCardState.BUY;
  }
}
