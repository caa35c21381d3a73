/*
 * Redeems gift codes through the window that also serves for renaming, with its texts and length
 * limit replaced. The confirmed text goes to redeem, which ends in rewards, in a refusal with its
 * reason, or in a hint to look in the bag later when no answer is known.
 */
import { GameRoute } from '#messages/game-route';
import { gameApi, outcomeOf, replyOf } from '#startup/game-api';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

const LONGEST = 20;

export function openGiftCode(): void {
  viewManage.shortLoad(DRD.viewObject.changeName, view => {
    view.show();
    view.setTopTitle('兑换码');
    view.setTitle('请输入您的礼包兑换码');
    view.setInputDesc('请输入兑换码');
    view.setBtnName('兑换');
    view.setMaxLength(LONGEST);
    view.setCallback = code => void redeem(code);
  });
}

async function redeem(text: string): Promise<void> {
  const result = await gameApi.request(GameRoute.connector_playerHandler_rewardCodeUse, { code: text });
  const reply = replyOf(result);
  if (reply) {
    const { rewards = [] } = reply;
    void playerData.bag.resultData(rewards);
    showCommonReward(rewards);
  } else if (outcomeOf(result) === 'refused') {
    // A refusal may carry no data, so an empty object stands in; without errorMsg no tip appears.
    const { errorMsg } = (result.data ?? {}) as { errorMsg?: string };
    if (errorMsg) viewManage.showTips(reasonOf(errorMsg));
  } else viewManage.showTips('未收到答复，请稍后查看背包');
}

/** What players are told; the server's words are for its log. */
export function reasonOf(message: string): string {
  // 'code had use' ends here, while a text with 'had get' gets the next line's first answer.
  if (message.includes('code invalid') || message.includes('code had use')) return '礼包码失效或领完';
  return message.includes('had get') ? '你已使用过该礼包码' : '礼包码输入错误';
}
