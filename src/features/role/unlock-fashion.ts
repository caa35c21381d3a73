import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import type { DressRow } from '#state/tables/sys-set';

/** For the item that the look asks for. False when it is refused. */
export async function unlockFashion({ id, type }: Pick<DressRow, 'id' | 'type'>): Promise<boolean> {
  const { code, data, msg } = await gameApi.boxApi.skinActive(id);
  if (code !== MsgCode.OK) {
    CCWarn('解锁失败:', id, msg);
    return false;
  }
  void playerData.bag.resultData(data.consumeItems);
  playerData.role.unlockSkin(type, id);
  return true;
}
