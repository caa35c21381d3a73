/*
 * Keeps the tables of the team challenge and answers what screens and fights ask about them. The
 * constructor derives two look-ups once, open days by difficulty and rows by stage, and the
 * methods read from these and from the tables without changing either. A number that no row knows
 * leads to a fallback rather than an error.
 */
import { challengeLevels } from '#features/teams/kinds';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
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
  /** Of the server, from which a difficulty can be played: the first that one of its chapters names. */
  readonly teamChallengeDiffOpenDay: ReadonlyMap<number, number>;
  /** Rows of all difficulties, in their order. */
  readonly teamChallengeLevelStageMap: ReadonlyMap<number, readonly ChapterRow[]>;
  /** The first is that of difficulty 1. */
  readonly diffText = challengeLevels;
  readonly maxChapter = 5;
  readonly maxDiff = ActTeamClgDiff.EXTREME;

  constructor({ teamChallengeParameterRef, teamChallengeLevelRef, teamChallengeBuffRef }: Tables) {
    this.teamChallengeMainConfig = teamChallengeParameterRef;
    this.teamChallengeLevelConfig = teamChallengeLevelRef;
    this.teamChallengeBuffConfig = teamChallengeBuffRef;
    // A Map keeps the last value given for a key, so the rows are turned round to let the first
    // dated one win: days 0, 5 and 7 of one difficulty become 7, 5 and end as 5. The filter has
    // already made a new array, so reversing leaves the table in its order.
    const dated = teamChallengeLevelRef.filter(({ day }) => day > 0).reverse();
    this.teamChallengeDiffOpenDay = new Map(dated.map(({ difficulty, day }) => [difficulty, day]));
    this.teamChallengeLevelStageMap = groupBy(teamChallengeLevelRef, ({ stage }) => stage);
  }

  get maxClgCount(): number {
    return this.teamChallengeMainConfig.freeTimes ?? 0;
  }

  getFightTime(difficulty: number): number {
    return this.teamChallengeMainConfig[difficulty]?.fightTime ?? FIGHT_TIME;
  }

  /** In their order. */
  getChapters(stage: number, difficulty: number): ChapterRow[] {
    // An unknown stage gives an empty list, and the filter keeps the order of the table.
    return (this.teamChallengeLevelStageMap.get(stage) ?? []).filter(row => row.difficulty === difficulty);
  }

  getOpenDay(difficulty: number): number {
    return this.teamChallengeDiffOpenDay.get(difficulty) ?? 0;
  }

  getDiffText(difficulty: number): string {
    // Difficulty 1 reads index 0; one past the end of the list is shown by its number.
    return this.diffText[difficulty - 1] ?? `难度${difficulty}`;
  }
}
