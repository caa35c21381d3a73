/*
 * Fails when the client's bag differs in content from the server's items.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ items }: Player): void => {
  expect(playerData.bag.bagdata).toEqual(items);
};
