/*
 * Indexes the skill, star and buff rows once, when constructed, and answers lookups from those
 * maps, with undefined for an unknown id. The one calculation is the effect of a skill at a level
 * and star, which builds on the skill row and its star row.
 */
import type { Configuration } from '#state/tables/configuration';
import type { SkillBuffRow } from '../buffs/skill-buff-row';
import type { SkillLevelRecord, SkillRow, SkillStarRow } from '../units/casts/f-skill-data';
import { WHOLE } from '../units/damage/fight-attr';

declare module '#state/tables/configuration' {
  interface Configuration {
    skillRef?: SkillRow[];
    skillStarRef?: SkillStarRow[];
    skillbuffRef?: (Omit<SkillBuffRow, 'attr'> & Partial<Pick<SkillBuffRow, 'attr'>>)[];
  }
}

/** Of an effect that grows with level and star. */
const GROWS = 1;

/** What fights look up of skills and buffs. The accessor of the skill screens adds its own to it. */
export class SkillTables {
  readonly skillMap: ReadonlyMap<number, SkillRow>;
  readonly skillStarMap = new Map<number, SkillStarRow[]>();
  readonly skillbuffMap: ReadonlyMap<number, SkillBuffRow>;

  constructor({ skillRef = [], skillStarRef = [], skillbuffRef = [] }: Configuration) {
    this.skillMap = new Map(skillRef.map(row => [row.Id, row]));
    for (const row of skillStarRef) {
      const stars = this.skillStarMap.get(row.Id);
      if (stars) stars.push(row);
      else this.skillStarMap.set(row.Id, [row]);
    }
    // Rows may lack `attr`, so each is copied with an empty list filled in; readers of the map
    // need no check.
    this.skillbuffMap = new Map(skillbuffRef.map(row => [row.key, { ...row, attr: row.attr ?? [] }]));
  }

  findById(id: number): SkillRow | undefined {
    return this.skillMap.get(id);
  }

  findBuffById(key: number): SkillBuffRow | undefined {
    return this.skillbuffMap.get(key);
  }

  findSkillStarById(id: number, star: number): SkillStarRow | undefined {
    return this.skillStarMap.get(id)?.find(row => row.star === star);
  }

  /** A star of 1 is the skill's first one. */
  findByIdSkilllV(id: number, level: number, star = 1): SkillLevelRecord | undefined {
    const row = this.skillMap.get(id);
    if (!row) return undefined;
    const { effect, lvEffect = 0 } = row;
    // An effect that doesn't grow is handed out as the row's own array, so callers must not change
    // it.
    if (effect?.[0] !== GROWS) return { effect };
    // With star 1 and a row whose `star` is 3, the star row of 3 is used. If there is no such row,
    // the base is `WHOLE`.
    const base = this.findSkillStarById(id, star === 1 ? (row.star ?? 1) : star)?.effectstar ?? WHOLE;
    // For effect `[1, 50000]`, `lvEffect` 2,000 and level 4 this adds 50,000 × 8,000 / 100,000 =
    // 4,000 to the base. Levels below 1 count as 1.
    const grown = ((effect[1] ?? 0) * (Math.max(level, 1) * lvEffect)) / WHOLE;
    return { effect: [GROWS, base + grown] };
  }
}
