/*
 * Plays the team copy for a simulated hero by the requests alone. A round that gets a new team
 * leaves it open, so that others can join. A round that gets none goes on to fight with the team
 * there is, and leaves it at the end.
 */
import { clearedOf, levelsOf } from '#server/copies';
import { tables } from '#server/tables';
import { CopyType } from '#state/public-def/copies';
import { CommonTeamType } from '#state/public-def/cross-server';
import { Functions } from '#state/public-def/functions';
import type { Habit } from '#tests/pace/habit';

const copyType = CopyType.CopyTypeTeam;
const { item: ticket = 0 } = tables.copyRef.find(({ id }) => id === copyType) ?? {};
/** Seconds. */
const FIGHT = 60;

/** He calls for others, and fights with those who have come until the next round. */
const fightsInTeams: Habit = hero => {
  if (!hero.isOpen(Functions.TEAM_COPY)) return;
  hero.ask('connector.copyHandler.copyItemGet', { copyType });
  if (hero.held(ticket) < 1) return;
  const cleared = clearedOf(hero.player, copyType);
  // Behind the last level there is no row, and infinity then rules out the step upwards.
  const { level = Number.POSITIVE_INFINITY } = levelsOf(copyType)[cleared] ?? {};
  // With 4 levels cleared and enough courage he tries 5, then 4; without it, only 4. `some` stops
  // at the first team created.
  const isNewTeam = [level <= hero.courage ? cleared + 1 : cleared, cleared].some(copyLevel => {
    if (!hero.ask('cross.crossTeamHandler.teamCopyCreate', { copyType, copyLevel })) return false;
    hero.ask('cross.crossTeamHandler.teamCopyMatch', { copyType, copyLevel, isCancel: 0 });
    hero.visits.teamLevel = copyLevel;
    return true;
  });
  if (isNewTeam) return;
  const copy = { copyType, copyLevel: hero.visits.teamLevel ?? cleared };
  if (hero.ask('connector.copyHandler.teamEnterCopy', copy)) {
    hero.ask('connector.copyHandler.copyEnd', copy);
    hero.away += FIGHT;
    // It passes afterwards.
    hero.player.foughtUntil = 0;
  }
  hero.ask('cross.crossTeamHandler.exitTeam', { teamType: CommonTeamType.TeamCopy });
};

export default [fightsInTeams];
