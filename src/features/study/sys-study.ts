/*
 * Answers questions about talents from two configuration tables, one row per talent and one per
 * talent level. The player's progress is not kept here: callers hand in a function that tells the
 * level of a talent, and both the opening rule and the sum of effects work through it.
 */
import type { Lent } from '#state/parts';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type { Parents, TalentEffect, TalentLevelRow, TalentRow } from './rows';

declare module '#features/home-park/sys-home' {
  interface SysHome extends Lent<SysStudy> {}
}

export type LevelOf = (talentId: number) => number;

/**
 * Only the first entry counts: an empty list and [[-1]] both mean that no talent is required.
 */
const namesNobody = ([first]: Parents): boolean => !first || first[0] === -1;

/** The talents, for the client and the server. */
export class SysStudy {
  readonly homeTalentRef: readonly TalentRow[];
  readonly #levels: ReadonlyMap<number, TalentLevelRow[]>;

  constructor({ homeTalentRef, homeTalentLvRef }: Configuration) {
    this.homeTalentRef = homeTalentRef;
    this.#levels = groupBy(homeTalentLvRef, ({ id }) => id);
  }

  getTalentCfg(id: number): TalentRow | undefined {
    return this.homeTalentRef.find(row => row.id === id);
  }

  getTalenMaxLv(id: number): number {
    return this.#levels.get(id)?.length ?? 0;
  }

  getTalentLvCfg(id: number, level: number): TalentLevelRow | undefined {
    // Level 1 is at index 0, so the rows of a talent must stand in the table in rising order
    // without gaps. Level 0 looks at index -1 and gives undefined.
    return this.#levels.get(id)?.[level - 1];
  }

  /** Whether those before it have come far enough. */
  isTalentOpen({ fatherNode, fatherNodeAlso }: TalentRow, levelOf: LevelOf): boolean {
    const isMet = ([id, level = 1]: Parents[number]) => levelOf(id) >= level;
    // Where fatherNodeAlso names talents, all of them must be met and fatherNode is not looked at.
    // Otherwise one met entry of fatherNode is enough. An entry without a level asks for level 1.
    if (!namesNobody(fatherNodeAlso)) return fatherNodeAlso.every(isMet);
    return namesNobody(fatherNode) || fatherNode.some(isMet);
  }

  /** What all learned levels together add to something, in units of 100,000. */
  talentEffect(effect: TalentEffect, levelOf: LevelOf): number {
    const values = this.homeTalentRef.map(({ id }) => {
      // Only the row of the current level is read, so its value has to be the total up to that
      // level, not the step. A talent at level 0 has no row and adds 0.
      const [kind, value = 0] = this.getTalentLvCfg(id, levelOf(id))?.effectType ?? [];
      return kind === effect ? value : 0;
    });
    return values.reduce((sum, value) => sum + value, 0);
  }
}
