/*
 * Checks that the client's skill state equals that of the server's player: levels, stars, chosen
 * group, claimed rewards, and the groups, which the client keeps as JSON text.
 */
import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ skills }: Player): void => {
  const { levels, stars, groups, group, collected = {} } = skills;
  const { skilldata, collectGets } = playerData.skill;
  expect(skilldata).toMatchObject({ skillIdLvs: levels, skillIdStar: stars, skillGroupId: group });
  expect(JSON.parse(skilldata.allGroup)).toEqual(groups);
  expect(collectGets).toEqual(collected);
};
