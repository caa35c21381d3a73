/*
 * Gathers the route declarations of the area handlers into one list, so that a user of them all
 * needs a single import. Each handler is built in its own module and only listed here.
 */
import { areaActivityTeamHandler } from './area-activity-team-handler';
import { areaCopyHandler } from './area-copy-handler';
import { areaHandler } from './area-handler';
import { arenaHandler } from './arena-handler';
import { friendHandler } from './friend-handler';
import { guildActiveHandler } from './guild-active-handler';
import { guildBaseHandler } from './guild-base-handler';
import { guildBossHandler } from './guild-boss-handler';
import { guildChallengeHandler } from './guild-challenge-handler';
import { guildHelperHandler } from './guild-helper-handler';
import { guildTaoFaHandler } from './guild-tao-fa-handler';
import { guildWarHandler } from './guild-war-handler';
import { homeManorHandler } from './home-manor-handler';
import { homePractiseHandler } from './home-practise-handler';
import { mailHandler } from './mail-handler';
import { occupationPvPHandler } from './occupation-pvp-handler';
import { teamHandler } from './team-handler';

/**
 * `as const` makes this a readonly tuple in which each element keeps the type of its own routes. A
 * new handler must be added here as well as to the imports, or it stays out of the list.
 */
export const areaHandlers = [
  areaHandler,
  arenaHandler,
  occupationPvPHandler,
  homeManorHandler,
  friendHandler,
  mailHandler,
  homePractiseHandler,
  areaCopyHandler,
  guildBaseHandler,
  guildBossHandler,
  guildChallengeHandler,
  guildWarHandler,
  guildActiveHandler,
  guildTaoFaHandler,
  guildHelperHandler,
  teamHandler,
  areaActivityTeamHandler,
] as const;
