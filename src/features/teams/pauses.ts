import { sysData } from '#state/sys-data';

/** As long as there are no copies, whose parameters hold the pauses of all teams. */
const USUAL = 3;

/** Seconds between two looks at the list of teams, and between two attempts to join one. */
export function pauses(): { refresh: number; join: number } {
  const { TeamCopyRefreshCD = USUAL, TeamCopyJoinCD = USUAL } = sysData.sysCopy.copyParamRef ?? {};
  return { refresh: TeamCopyRefreshCD, join: TeamCopyJoinCD };
}
