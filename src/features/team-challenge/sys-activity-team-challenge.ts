import { challengeLevels } from '#features/teams/kinds';
import type { Configuration } from '#state/tables/configuration';
import type { ChallengeBuffRow, ChallengeParameters, ChapterRow } from './rows';

declare module '#state/sys-data' {
  interface SysData {
    sysActTeamChallenge: SysActivityTeamChallenge;
  }
}

export const ActTeamClgDiff = { EASY: 1, NORMAL: 2, HARD: 3, EXTREME: 4 } as const;

/** Seconds, where no row says otherwise. */
const FIGHT_TIME = 40;

type Tables = Pick<
  Configuration,
  'teamChallengeParameterRef' | 'teamChallengeLevelRef' | 'teamChallengeBuffRef'
>;

export class SysActivityTeamChallenge {
  readonly teamChallengeMainConfig: ChallengeParameters;
  readonly teamChallengeLevelConfig: readonly ChapterRow[];
  readonly teamChallengeBuffConfig: readonly ChallengeBuffRow[];
  /** The first is that of difficulty 1. */
  readonly diffText = challengeLevels;
  readonly maxChapter = 5;
  readonly maxDiff = ActTeamClgDiff.EXTREME;

  constructor({ teamChallengeParameterRef, teamChallengeLevelRef, teamChallengeBuffRef }: Tables) {
    this.teamChallengeMainConfig = teamChallengeParameterRef;
    this.teamChallengeLevelConfig = teamChallengeLevelRef;
    this.teamChallengeBuffConfig = teamChallengeBuffRef;
  }

  get maxClgCount(): number {
    return this.teamChallengeMainConfig.freeTimes ?? 0;
  }

  getFightTime(difficulty: number): number {
    return this.teamChallengeMainConfig[difficulty]?.fightTime ?? FIGHT_TIME;
  }

  /** In their order. */
  getChapters(stage: number, difficulty: number): ChapterRow[] {
    return this.teamChallengeLevelConfig.filter(row => row.stage === stage && row.difficulty === difficulty);
  }

  /** Day of the server from which the difficulty can be played: the first that one of its chapters names. */
  getOpenDay(difficulty: number): number {
    const rows = this.teamChallengeLevelConfig;
    return rows.find(row => row.difficulty === difficulty && row.day > 0)?.day ?? 0;
  }

  getDiffText(difficulty: number): string {
    return this.diffText[difficulty - 1] ?? `难度${difficulty}`;
  }
}
