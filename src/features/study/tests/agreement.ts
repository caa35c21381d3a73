/*
 * Expects client and server to hold the same talent levels and the same current study, where
 * fields the client lacks count as no talents and 0.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ study }: Player): void => {
  const { talent = [], cur_tid = 0 } = playerData.study.studyData;
  expect(Object.fromEntries(talent.map(({ id, lv }) => [id, lv]))).toEqual(study.levels);
  expect(cur_tid).toBe(study.current);
};
