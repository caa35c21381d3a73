/*
 * Asks the server to unlock a look and, only on `MsgCode.OK`, books the used items and marks the
 * look as unlocked.
 */
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode, type ResultOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import type { DressRow } from '#state/tables/sys-set';

/** For the item that the look asks for. False when it is refused. */
export async function unlockFashion({ id, type }: Pick<DressRow, 'id' | 'type'>): Promise<boolean> {
  const { code, data, msg } = await new Promise<ResultOf<'connector.equipHandler.skinActive'>>(answer =>
    gameApi.boxApi.skinActive(id, answer),
  );
  // A refusal changes neither the bag nor the role; callers learn of it from `false` alone.
  if (code !== MsgCode.OK) {
    CCWarn('解锁失败:', id, msg);
    return false;
  }
  void playerData.bag.resultData(data.consumeItems);
  playerData.role.unlockSkin(type, id);
  return true;
}
