import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';

/** The whole number at the beginning of what was typed; as JSON it is `null` when there is none. */
const wholeIn = ({ text }: EditBox): number => Number.parseInt(text, 10);

async function command(method: string, params: object, done: string, failed: string): Promise<void> {
  const { code, msg } = await gameApi.boxApi.setGm(method, JSON.stringify(params));
  if (code === MsgCode.OK) viewManage.showTips(done);
  else CCError(failed, msg);
}

export class GMAddWarOrderExp extends ViewObject {
  exp = ref(EditBox);

  onclickButton(): Promise<void> {
    const params = { exp: wholeIn(this.exp) };
    return command('zhanlingAddExp', params, '添加战令经验成功 ', '添加战令经验失败:');
  }
}

/** As if the player had paid, without any goods. */
export class GMRecharge extends ViewObject {
  recharge = ref(EditBox);

  onclickButton(): Promise<void> {
    const params = { recharge: wholeIn(this.recharge) };
    return command('rechargeEvent', params, '模拟充值成功 ', '模拟充值失败:');
  }
}

export class GMRedParket extends ViewObject {
  id = ref(EditBox);

  onclickButton(): Promise<void> {
    return command('redpacketTestAdd', { cfgId: wholeIn(this.id) }, '添加红包成功 ', '添加红包失败:');
  }
}

/** Sends mails to the player himself. */
export class GMMailView extends ViewObject {
  /** Of the row with the text. */
  id = ref(EditBox);
  reward = ref(EditBox);
  /** For the places in the text. */
  args = ref(EditBox);
  numBox = ref(EditBox);

  async onclickButton(): Promise<void> {
    const args = this.args.text;
    const rewards = this.reward.text || '[[]]';
    if (!this.id.text) {
      viewManage.showTips('请输入邮件配置id');
      return;
    }
    if (!args) {
      viewManage.showTips('请输入邮件内容配置参数');
      return;
    }
    const params = { cfgId: wholeIn(this.id), args, rewards };
    const count = Number.parseInt(this.numBox.text || '1', 10) || 0;
    const mails = Array.from({ length: Math.max(0, count) }, () =>
      command('sendMail', params, '发送邮件成功 ', '发送邮件失败:'),
    );
    await Promise.all(mails);
  }
}
