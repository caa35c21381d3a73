import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { tellSkillRed } from '../skill-levels';

/** Makes new skills of spare copies. Hands back all skills that have changed, none when the server refuses. */
export async function craft(ids: readonly number[]): Promise<number[]> {
  const { code, data, msg } = await gameApi.skillApi.skillCompose(JSON.stringify(ids), 0);
  if (code !== MsgCode.OK) {
    CCError('SkillClick.craftAll:', msg);
    return [];
  }
  const { consumeItems, rewardItems = [] } = data;
  void playerData.bag.resultData(consumeItems);
  playerData.bag.showCommonReward(rewardItems);
  const won = rewardItems.flatMap(({ itemId = 0 }) => sysData.sysSkill.getSkillItem(itemId) ?? []);
  tellSkillRed();
  return [...ids, ...won];
}
