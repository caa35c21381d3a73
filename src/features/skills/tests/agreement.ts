import { expect } from 'vitest';
import type { Player } from '#server/players';
import { playerData } from '#state/player-data';

export default ({ skills }: Player): void => {
  const { levels, stars, groups, group } = skills;
  const { skilldata } = playerData.skill;
  expect(skilldata).toMatchObject({ skillIdLvs: levels, skillIdStar: stars, skillGroupId: group });
  expect(JSON.parse(skilldata.allGroup)).toEqual(groups);
};
