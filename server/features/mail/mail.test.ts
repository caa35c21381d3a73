/*
 * Overfills a box, then claims, reads and deletes, checking that each reward reaches the bag
 * exactly once. The box is emptied first, so that mails sent at the beginning do not shift the
 * numbers.
 */
import { expect, test } from 'vitest';
import { MailStatus } from '#features/mail/status';
import { held } from '#server/items';
import { sendMail } from '#server/people/mail';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';

const TEXT = 2;
const ITEM = 1008;

test('a full box hands over what lay in its oldest mails, and rewards come out once', () => {
  const game = startServerInProcess();
  const { ask, player, heard } = new Friend(game, 'ann');
  player.mails = [];
  // Of 103 mails the first three have to go. Mails 0 and 1 carry 3 items each, which makes the 6
  // below; mail 50 stays in the box with its own 3.
  for (let i = 0; i < 103; i++) sendMail(player, TEXT, [], i < 2 || i === 50 ? [[ITEM, 3]] : []);
  const list = () => ask('area.mailHandler.getMailList', {});
  expect(list()).toMatchObject({ rewards: [{ itemId: ITEM, amount: 6, newAmount: 6 }] });
  expect([list().rewards, list().list?.length]).toEqual([undefined, 100]);
  expect(heard('onRedPoint').at(-1)).toEqual({ type: 1, value: 1 });

  const full = player.mails.find(({ status }) => status === MailStatus.unReadUnGet)!;
  const collect = (idList: string) => ask('area.mailHandler.getMailReward', { idList }).errorCode ?? 0;
  // Text that names no mail of his has to end in an error code.
  for (const idList of ['', 'null', '[-1]', '[99999]', '{}']) expect(collect(idList)).toBeGreaterThan(0);
  ask('area.mailHandler.onKeyRead', {});
  ask('area.mailHandler.delMail', {});
  // Reading and deleting everything leaves only the mail whose reward is still unclaimed.
  expect(player.mails).toEqual([full]);
  // The id given twice pays once, so the bag holds 6 + 3 = 9.
  expect([collect(`[${full.id},${full.id}]`), collect(`[${full.id}]`) > 0, held(player, ITEM)]).toEqual([
    ...[0, true, 9],
  ]);
});
