/*
 * Checks the rules of the team challenge that need no running fight: which chapter comes next,
 * when red dots show, when a difficulty opens, and how ranking entries pair up. Every case begins
 * with a fresh player, so marks set by one don't reach the next.
 */
import { beforeEach, expect, it } from 'vitest';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { startPlayer } from '../../../tests/player-stage';
import type { ChapterMarks } from './rows';
import { teamsOf } from './screen/rank-view';
import { SysActivityTeamChallenge } from './sys-activity-team-challenge';

beforeEach(() => {
  startPlayer();
});

const all = { 1: 1, 2: 1, 3: 1, 4: 1, 5: 1 };
const data = () => playerData.actTeamChallengeData;
/**
 * Replaces the whole record, so a list that isn't given is unknown, not empty.
 */
const know = (passList?: ChapterMarks, rewardList?: ChapterMarks) => {
  data().teamChallengeData = { passList, rewardList };
};

// The third column is the next chapter to pass, 0 when none is left. Chapters 1 and 2 passed give
// 3. A mark of 2 doesn't count as passed, so 1 stays next, yet it does call for the reward.
it.each<[string, ChapterMarks, next: number, opensSecond: boolean, reward: boolean]>([
  ['nothing', {}, 1, false, false],
  ['some chapters', { 1: { 1: 1, 2: 1 } }, 3, false, true],
  ['a chapter that is marked otherwise', { 1: { 1: 2 } }, 1, false, true],
  ['all of them', { 1: all }, 0, true, true],
])('who has passed %s', (_, passList, next, opensSecond, reward) => {
  know(passList);
  expect([
    data().checkDiffIsPass(1),
    data().checkDiffIsOpen(2).passCondition,
    data().checkTeamChallengeRewardRed(),
  ]).toEqual([next, opensSecond, reward]);
});

it('challenges are pointed out once a day, as long as there is something to pass', () => {
  expect(data().checkTeamChallengeCountRed()).toBe(false);
  know({});
  expect(data().checkTeamChallengeCountRed()).toBe(true);
  data().setTeamChallengeCountRedData();
  expect(data().checkTeamChallengeCountRed()).toBe(false);
});

it('a difficulty opens on the first day that one of its chapters names', () => {
  const { sysActTeamChallenge } = sysData;
  const days = [0, 5, 7].map((day, i) => ({
    stage: 1,
    difficulty: 3,
    level: i + 1,
    day,
    rewards: [],
    monster: [],
  }));
  const rows = new SysActivityTeamChallenge({
    teamChallengeParameterRef: sysActTeamChallenge.teamChallengeMainConfig,
    teamChallengeLevelRef: days,
    teamChallengeBuffRef: [],
  });
  expect([rows.getOpenDay(3), rows.getOpenDay(1)]).toEqual([5, 0]);
  expect(sysActTeamChallenge.getFightTime(9)).toBe(40);
});

it('two entries of a ranking are a team, and one without a partner is none', () => {
  const entry = (id: number, valueStr: string) => ({ id, value: 4, valueStr });
  // Entries 1 and 2 share a team: 90 is its time, 5 and 7 are the damage of each, and the value 4
  // becomes the rank. Entry 3 is left over.
  const teams = teamsOf([entry(1, '90,5,1'), entry(2, '90,7'), entry(3, '')]);
  expect(teams).toMatchObject([{ rank: 4, time: 90, damage: [5, 7], players: [{ id: 1 }, { id: 2 }] }]);
});
