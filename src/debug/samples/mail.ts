/*
 * Fills the mailbox and the mail detail view with made-up mails, so neither needs an answer from
 * the server. One list is built when the module loads and is shared by both samples. Each handler
 * swaps a request of gameApi.mailApi for a function that calls back at once with an OK code, and
 * that replacement stays in place afterwards.
 */
import type { MailBoxView } from '#features/mail/mail-box-view';
import type { MailDetailView } from '#features/mail/mail-detail-view';
import { MailStatus } from '#features/mail/status';
import type { Mail } from '#messages/records/mail';
import { gameApi, MsgCode } from '#startup/game-api';
import { getSecond } from '#state/utils';
import { rewards } from '../sample-data';
import type { Samples } from '../samples';

const titles = ['来自镇上的信', '次元战争第三赛季跨服排行奖励发放通知', '竞技场每日奖励'];

const mails = [1, 2, 5, 5, 6, 10, 10].map((status, i): Mail => {
  // Starting the slice at i % 4 varies the item shown: index 5 takes rewards[1]. For a status not
  // above hadRead, item is undefined, and so are the rewards and both showItem fields.
  const [item] = status > MailStatus.hadRead ? rewards.slice(i % 4) : [];
  return {
    ...{ id: i + 1, status, cfg_id: 1 + (i % 3), title: titles[i % 3], dt: getSecond() - 4000 * i },
    ...{ strlist: ['冒险者小星星', 'Moonlight'], rewards: item && rewards },
    ...{ showItemId: item?.itemId, showItemAmount: item?.amount },
  };
});

export default {
  'view/mailboxView': (_: MailBoxView) => {
    gameApi.mailApi.getMailList = done => done({ code: MsgCode.OK, data: { list: mails } });
  },
  'view/mail/mail_detail': (view: MailDetailView) => {
    gameApi.mailApi.readMail = (_, done) => done({ code: MsgCode.OK, data: {} });
    // The fourth mail has id 4, status 5 and the first title, and is dated 12,000 seconds before
    // the module loaded.
    view.init(mails[3]!);
  },
} satisfies Samples;
