import type { SkillRow } from '#battle/units/casts/f-skill-data';
import type { HeroRow } from '#features/role/sys-hero';
import type { RecommendRow } from '#features/skills/rows';

interface Tables {
  roleRef: readonly HeroRow[];
  skillRef?: readonly SkillRow[];
  skillRecommend?: readonly RecommendRow[];
}

type ById<T> = Record<number, T>;

interface Skills {
  levels: ById<number>;
  stars: ById<number>;
  /** By group, the skill in each slot, 0 for none. */
  groups: ById<number[]>;
}

/**
 * What becomes of skills when a player goes on with a career of another family or branch: each changes places with its
 * like there, so that nothing he has raised is lost, and a way back restores it.
 */
export class Heritage {
  readonly #skills = new Map<number, number>();
  readonly #branch = new Map<number, number>();
  readonly #sets = new Map<number, number>();
  readonly #usable: ReadonlySet<number>;

  /** `levels` are those of his skills. */
  constructor(
    { roleRef, skillRef = [], skillRecommend = [] }: Tables,
    from: number,
    to: number,
    levels: ById<number> = {},
  ) {
    const rowOf = (id: number) => roleRef.find(row => row.id === id);
    const [before, after] = [from, to].map(id => rowOf(id)?.roleCareerRfid ?? 0) as [number, number];
    const skillsOf = (career: number) => skillRef.filter(({ roleId, item }) => item && roleId === career);
    const careersOf = (family: number) =>
      roleRef.filter(({ stage, roleCareerRfid }) => stage > 1 && roleCareerRfid === family);
    if (before !== after) {
      const others = careersOf(after);
      for (const [i, { id }] of careersOf(before).entries()) {
        pair(this.#skills, skillsOf(id), skillsOf(others[i]?.id ?? 0), ({ Id }) => Id);
      }
      const setsOf = (family: number) => skillRecommend.filter(({ career }) => career === family);
      pair(this.#sets, setsOf(before), setsOf(after), ({ id }) => id);
    }
    const careers = rowOf(to)?.areaCareerSkill ?? [];
    this.#usable = new Set(
      skillRef.filter(({ roleId = 0 }) => roleId === 0 || careers.includes(roleId)).map(({ Id }) => Id),
    );
    // Of the best skills each branch has its own.
    const owned = new Set(Object.keys(levels).map(id => this.skill(Number(id))));
    for (const { Id } of skillRef.filter(row => owned.has(row.Id))) {
      const own = usableLike(skillRef, careers, Id);
      if (own && !owned.has(own.Id)) this.#branch.set(Id, own.Id).set(own.Id, Id);
    }
  }

  /** Skills that the new career cannot use rest in their slots, as negative ids, until one comes that can. */
  skills({ levels, stars, groups }: Skills): Skills {
    const slots = (ids: number[]) =>
      ids.map(slot => {
        const id = this.skill(Math.abs(slot));
        return id === 0 || this.#usable.has(id) ? id : -id;
      });
    return {
      levels: this.bySkill(levels),
      stars: this.bySkill(stars),
      groups: Object.fromEntries(Object.entries(groups).map(([group, ids]) => [group, slots(ids)])),
    };
  }

  /** Whatever else is kept by skill. */
  bySkill<T>(values: ById<T>): ById<T> {
    return renamed(values, id => this.skill(id));
  }

  /** What is kept by recommended set. */
  bySet<T>(values: ById<T>): ById<T> {
    return renamed(values, id => like(this.#sets, id));
  }

  skill(id: number): number {
    return like(this.#branch, like(this.#skills, id));
  }
}

/** The skill at the same place that the careers bring; none for one that they bring themselves. */
export function usableLike(
  skills: readonly SkillRow[],
  careers: readonly number[],
  id: number,
): SkillRow | undefined {
  const skill = skills.find(row => row.Id === id);
  if (!skill?.item || !skill.roleId || careers.includes(skill.roleId)) return undefined;
  return skills.find(
    ({ item, roleId = 0, skillPlace }) => item && skillPlace === skill.skillPlace && careers.includes(roleId),
  );
}

const like = (likes: ReadonlyMap<number, number>, id: number) => likes.get(id) ?? id;

function pair<T>(likes: Map<number, number>, rows: T[], others: T[], idOf: (row: T) => number): void {
  for (const [i, row] of rows.entries()) {
    const other = others[i];
    if (other) likes.set(idOf(row), idOf(other)).set(idOf(other), idOf(row));
  }
}

const renamed = <T>(values: ById<T>, likeOf: (id: number) => number): ById<T> =>
  Object.fromEntries(Object.entries(values).map(([id, value]) => [likeOf(Number(id)), value]));
