/*
 * Asks the server for the rewards of the given mails and, only after an OK, puts them in the bag,
 * shows them and announces the new status. Callers get no result: views follow the ChangeMailState
 * event, and a refusal is logged and changes nothing in them.
 */
import { CCWarn } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { showCommonReward } from '#state/utils';
import { MailStatus, sortKey } from './status';

/** Takes the rewards out of these mails. */
export async function collectRewards(ids: readonly number[]): Promise<void> {
  const { code, data, msg } = await gameApi.mailApi.getMailReward(JSON.stringify(ids));
  if (code !== MsgCode.OK) {
    CCWarn('领取邮件奖励失败:', msg ?? data);
    return;
  }
  const { rewards = [] } = data;
  void playerData.bag.resultData(rewards);
  showCommonReward(rewards);
  const { readHasGet } = MailStatus;
  overallEventTarget.emit('ChangeMailState', ids, readHasGet, sortKey(readHasGet));
}
