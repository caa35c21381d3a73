/*
 * Tests the gift groups: what they refuse, and when one follows another. The refusals are a table
 * of name, request and body. The other test moves the clock and reads the days left from the info
 * request, which is also what makes a group begin.
 */
import { expect, it } from 'vitest';
import { Friend } from '#server/testing/friend';
import { startServerInProcess } from '#server/testing/in-process';
import { refusesToPayers } from '#server/testing/payer';
import { DAY } from '#startup/game-calendar';
import { rechargeType } from '#state/public-def/recharge';
import { unlockAll } from '#tests/play/unlock';

const order = (type: rechargeType, typeId: number) => ({ type, typeId });

// Gift 102 is there twice, as each way to it needs its own refusal: one as a free reward, one as a
// purchase.
refusesToPayers([
  ['a gift behind a closed one', 'connector.shopHandler.orderGiftReward', { id: 104 }],
  ['a gift for money as if it were free', 'connector.shopHandler.orderGiftReward', { id: 102 }],
  ['a locked gift for money', 'connector.shopHandler.rechargeCreate', order(rechargeType.orderGift, 102)],
]);

it('a group begins when the one that would hide it is over, and has all of its time', () => {
  const process = startServerInProcess();
  const { server, clock } = process;
  const { ask, player } = new Friend(process, 'ann');
  unlockAll(player);
  const lasting = () =>
    ask('connector.shopHandler.orderGiftInfo', {}).groups?.map(({ groupId, endTime = 0 }) => [
      groupId,
      Math.round((endTime - server.now) / DAY),
    ]);
  expect(lasting()).toEqual([[1, 5]]);
  // Exactly the length of the first group is enough, since an end equal to now counts as over. The
  // second still has five full days because its time starts with the next info request.
  clock.advance(5 * DAY * 1000);
  expect(lasting()).toEqual([[2, 5]]);
});
