/*
 * Plays the mailbox by taps and checks the server's mails, the bag and the screen against each
 * other. The first test collects everything at once with the answer cut, then reads and deletes
 * all; the second opens a single letter and empties it. Each step relies on the statuses left by
 * the one before, so their order matters.
 */
import { expect, test } from 'vitest';
import { MailDetailView } from '#features/mail/mail-detail-view';
import { MailItem } from '#features/mail/mail-item';
import { MailStatus } from '#features/mail/status';
import { sendMail, waitingMails } from '#server/people/mail';
import { playerData } from '#state/player-data';
import { expectAgreement } from '#tests/play/agreement';
import { type Play, startPlay } from '#tests/play/bench';

const GIFT = 3;
const BOX = 1003;

const titles = (play: Play) =>
  play
    .find('mailboxView')!
    .getComponentsInChildren(MailItem)
    .map(({ txt_title }) => txt_title.text);
const statuses = ({ player }: Play) => player.mails!.map(({ status }) => status);

test('all rewards are collected once, though the answer is lost, and then nothing waits', async () => {
  const play = await startPlay();
  await play.run(0.5);
  expect(playerData.role.getEamilRed()).toBe(true);
  const before = playerData.bag.getAmount(BOX);
  await play.tap('email');
  await play.until(() => !!play.find('mailboxView/一键领取'), 'the mailbox is open');
  sendMail(play.player, GIFT, ['小星', '青柠'], [[BOX, 7]]);
  await play.run(0.3);
  // The new mail shows up although the box was open before it was sent. The two with rewards stand
  // above the one without, and the newer of them is first.
  expect(titles(play)).toEqual(['镇上朋友的礼物', '欢迎来到冒险世界', '给新冒险者的建议']);

  // Only the answer is lost: the server does pay, and the client has to find that out by itself.
  play.server.faults.plan('area.mailHandler.getMailReward', 'cut');
  await play.tap('mailboxView/一键领取');
  await play.until(() => !!play.find('mailboxView/一键已读'), 'the box is true again');
  // Of the 77 boxes, 7 were attached to the gift above. Rewards paid twice would make 154.
  expect([playerData.bag.getAmount(BOX) - before, waitingMails(play.player)]).toEqual([77, 0]);
  expect(play.text('sys_clayjar_gettips'), 'tips tell what the answer would have shown').toContain('+77');
  // The red point has to go out as well, though no answer told the client that the mails are
  // empty.
  expect(playerData.role.getEamilRed()).toBe(false);
  expectAgreement(play);

  await play.tap('mailboxView/一键已读', 0.3);
  // Reading all changes just the plain mail, from 1 to 2; the two collected ones have status 10
  // already and keep it.
  expect(statuses(play)).toEqual([MailStatus.hadRead, MailStatus.readHasGet, MailStatus.readHasGet]);
  await play.tap('mailboxView/一键已读', 0.3);
  expect(play.find('邮件已全部读取')).toBeDefined();
  await play.tap('mailboxView/删除已读', 0.5);
  // By now each mail is read or emptied, so deleting leaves none on the screen or on the server.
  expect([titles(play), play.player.mails]).toEqual([[], []]);
  expect(play.find('mailboxView/邮箱里空空的')).toBeDefined();
});

test('a letter is read and emptied by itself, and is not deleted before', async () => {
  const play = await startPlay();
  await play.run(0.5);
  await play.tap('email');
  await play.until(() => !!play.find('mailboxView/欢迎来到冒险世界'), 'the mails are there');
  await play.tap('mailboxView/欢迎来到冒险世界', 0.5);
  expect(play.text('mail_detail')).toContain('见面礼');
  // Opening the letter is enough to turn its 5 into 6 on the server; the other mail stays unread.
  expect(statuses(play)).toEqual([MailStatus.unRead, MailStatus.readUnGet]);
  await play.tap('mail_detail/领取', 0.5);
  expect(statuses(play)).toEqual([MailStatus.unRead, MailStatus.readHasGet]);
  expectAgreement(play);
  await play.tap('rewardView/确定', 0.3);
  // The letter is still open, but its button is hidden once the status is 10.
  expect(play.find('mail_detail/领取')).toBeUndefined();
  // Without a list of its contents a mail shows what stands for them in the mailbox.
  play
    .find('mail_detail')!
    .getComponent(MailDetailView)!
    .init({ id: 9, status: MailStatus.readUnGet, showItemId: BOX, showItemAmount: 6 });
  await play.run(0.1);
  expect(play.text('mail_detail')).toContain('6');
});
