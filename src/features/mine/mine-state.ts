import { cardState, PrivilegeCardState } from '#features/recharge/cards/card-state';
import { gameApi, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import type { Lent } from '#state/parts';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_CARD_ID } from '#state/public-def/recharge';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';

declare module '#features/home-park/sys-home' {
  interface SysHome extends Lent<MineDots> {}
}

/** Asks anew; false when the server does not answer. */
export async function requestMineData(): Promise<boolean> {
  const reply = replyOf(await gameApi.homeApi.getMineInfo());
  if (!reply) return false;
  playerData.initHomeMineData(reply);
  tellRed(RedPointType.home);
  return true;
}

/** What waits for the player in his mine. */
export class MineDots {
  /** There is no room for more pickaxes. */
  getMineRedPoint(): boolean {
    const { homeData } = playerData;
    return !!homeData?.gaoziMax && homeData.isFull;
  }

  /** The rewards of today wait on the mine's card. */
  getPrivilegeRedPoint(): boolean {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.MINE)) return false;
    const row = sysData.sysActRechargeGift.powerCardConfDic.get(PRIVILEGE_CARD_ID.RES_CARD);
    const card = playerData.activityRechargeData.getCardInfo(PRIVILEGE_CARD_ID.RES_CARD);
    return !!row && cardState(row, card) === PrivilegeCardState.BUY;
  }
}
