export interface Mate {
  isOwn: boolean;
  isReady: boolean;
  isAssisting: boolean;
}

/** A full team needs not be asked whether it wants to begin. */
const FULL = 3;

interface Start {
  /** Why the fight cannot begin. */
  fault?: string;
  lacksTicket?: boolean;
  /** The player has to confirm it first, as the team is small. */
  isAsked?: boolean;
}

/** Outside a team the player is his only mate. */
export function startOf(
  mates: readonly Mate[],
  isInTeam: boolean,
  tickets: number,
  ticketName: string,
): Start {
  const isAlone = mates.length === 1;
  if (isAlone && mates[0]!.isAssisting) return { fault: '助战状态下无法单人挑战' };
  if (mates.every(({ isAssisting }) => isAssisting)) return { fault: '队伍不能全为助战玩家' };
  const isPaid = tickets > 0 || mates.some(({ isOwn, isAssisting }) => !isOwn && !isAssisting);
  if (!isPaid) return { fault: `${ticketName}不足`, lacksTicket: true };
  if (isInTeam && mates.some(({ isOwn, isReady }) => !isOwn && !isReady)) return { fault: '请等待队员准备' };
  return { isAsked: mates.length < FULL };
}
