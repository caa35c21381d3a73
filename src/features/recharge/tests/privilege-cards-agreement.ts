/*
 * Checks that the purchase counts the client holds for its cards equal those of the server's
 * player, and passes without checking while the client's list is empty.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ privileges }: Player): void => {
  const { cardList } = playerData.activityRechargeData;
  if (cardList.length === 0) return;
  const counts = cardList.flatMap(({ cardId, buyCount }) => (buyCount ? [[cardId, buyCount]] : []));
  expect(Object.fromEntries(counts)).toEqual(
    Object.fromEntries(Object.entries(privileges).map(([id, card]) => [id, card.buyCount])),
  );
};
