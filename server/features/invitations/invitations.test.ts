/*
 * Plays logins through the web route with and without an inviter code, then claims rewards as the
 * inviter. The server runs in the same process, so bob's count can be read back by asking for it.
 */
import { expect, it } from 'vitest';
import { answerWeb } from '#server/connection/web-routes';
import { asks } from '#server/testing/asks';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { Functions } from '#state/public-def/functions';
import { unlock } from '#tests/play/unlock';

it('counts friends who come by an invitation, and only those who are new', () => {
  const process = startServerInProcess();
  const bob = new Friend(process, 'bob');
  const { server } = process;
  unlock(bob.player, Functions.INVITATIONS);
  const come = (param1: string, query: object) =>
    answerWeb(server, 'login', { param1, param2: 'secret', options: JSON.stringify({ query }) });
  const invitation = { inviter_code: `${bob.player.id}` };
  come('ann', invitation);
  // The same name again is no new friend, so bob's count stays at 1.
  come('ann', invitation);
  come('cid', {});
  come('dan', { inviter_code: '77' });
  // Options that parse to null must not break a login.
  answerWeb(server, 'login', { param1: 'eve', param2: 'secret', options: 'null' });
  const claim = (rewardId: number) => () => bob.ask('connector.playerHandler.getInviteReward', { rewardId });
  expect(asks(claim(1), claim(1), claim(2), claim(9))).toEqual([true, false, false, false]);
  // Of five logins by four names only ann's first one counted, and only reward 1 was recorded.
  expect(bob.ask('connector.playerHandler.getInviteInfo', {})).toMatchObject({ amount: 1, hadGet: '1' });
});
