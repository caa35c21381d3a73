/*
 * Fills the mailbox and an opened letter with seven made-up mails that cover every status, without
 * asking a server.
 */
import { rewards } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { MailBoxView } from '#features/mail/mail-box-view';
import type { MailDetailView } from '#features/mail/mail-detail-view';
import { MailStatus, sortKey } from '#features/mail/status';
import { getSecond } from '#state/utils';

const titles = ['来自镇上的信', '次元战争第三赛季跨服排行奖励发放通知', '竞技场每日奖励'];

const mails = [1, 2, 5, 5, 6, 10, 10].map((status, i) => {
  // Only statuses above 2 come with rewards. The slice varies the item shown: the third mail (i =
  // 2) takes the third reward, the fifth (i = 4) the first again.
  const [item] = status > MailStatus.hadRead ? rewards.slice(i % 4) : [];
  return {
    id: i + 1,
    status,
    sort: sortKey(status),
    cfg_id: 1 + (i % 3),
    title: titles[i % 3],
    dt: getSecond() - 4000 * i,
    strlist: ['冒险者小星星', 'Moonlight'],
    rewards: item && rewards,
    showItemId: item?.itemId,
    showItemAmount: item?.amount,
  };
});

export default {
  'view/mailboxView': (view: MailBoxView) => {
    view.start = async () => {
      view.mail_list = mails;
      // Removes nothing, but sorts and draws the list just assigned, as happens after a real
      // answer.
      view.updateMailList([]);
    };
  },
  // It has been read: the server knows nothing of it.
  'view/mail/mail_detail': (view: MailDetailView) => view.init(mails[4]!),
} satisfies Samples;
