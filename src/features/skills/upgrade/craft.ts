import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { tellSkillRed } from '../skill-levels';

/** Makes new skills of spare copies. Hands back all skills that have changed, none when the server refuses. */
export function craft(ids: readonly number[]): Promise<number[]> {
  return new Promise(resolve => {
    gameApi.skillApi.skillCompose(JSON.stringify(ids), 0, result => {
      if (result.code !== MsgCode.OK) {
        CCError('SkillClick.craftAll:', result.msg);
        resolve([]);
        return;
      }
      const { consumeItems, rewardItems = [] } = result.data;
      void playerData.bag.resultData(consumeItems);
      playerData.bag.showCommonReward(rewardItems);
      const won = rewardItems.flatMap(({ itemId = 0 }) => sysData.sysSkill.getSkillItem(itemId) ?? []);
      tellSkillRed();
      resolve([...ids, ...won]);
    });
  });
}
