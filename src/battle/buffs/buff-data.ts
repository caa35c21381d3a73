import type { CObject } from '../units/c-object';
import type { BuffValues, SkillBuffRow } from './skill-buff-row';

declare module '#state/slots/hero-buffs' {
  interface HeroBuff extends BuffData {}
}

/** A buff that a unit brings into the fight. */
export class BuffData {
  A: CObject | null = null;

  constructor(
    readonly __skillbuffRef: SkillBuffRow | undefined,
    /** In place of the row's own. */
    readonly values?: BuffValues,
    readonly extData?: object,
  ) {}
}
