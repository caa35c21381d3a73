import { CommonTeamType } from '#state/public-def/cross-server';

interface TeamKind {
  /** Its teams live on the cross server, and people of all areas meet in them. */
  isCross: boolean;
  /** Members at most. */
  size: number;
}

export const teamKinds: Readonly<Record<CommonTeamType, TeamKind>> = {
  [CommonTeamType.CrossFishPlay]: { isCross: true, size: 3 },
  [CommonTeamType.TeamCopy]: { isCross: true, size: 3 },
  [CommonTeamType.TeamChallenge]: { isCross: false, size: 2 },
  [CommonTeamType.CrossTeamChallenge]: { isCross: true, size: 2 },
};

/** Names of the difficulties of a challenge, from the first. */
export const challengeLevels = ['简单难度', '普通难度', '困难难度', '噩梦难度'] as const;

/** The chat channel of the player's own team of that kind. */
export const teamChannel = (teamType: number): number => 2000 + teamType;

/** A player who has cleared so much of the team copy may join teams up to this difficulty. */
export const joinableLevel = (cleared = 0, levels = Number.POSITIVE_INFINITY): number =>
  Math.min((cleared || 1) + 1, levels);

/** The difficulty that a team has chosen, from 1; nothing where its extra data cannot be read. */
export function copyLevelOf({ extraInfo }: { extraInfo?: string }): number | undefined {
  try {
    const level: unknown = JSON.parse(extraInfo ?? '')?.copyLevel;
    return typeof level === 'number' ? level : undefined;
  } catch {
    return undefined;
  }
}
