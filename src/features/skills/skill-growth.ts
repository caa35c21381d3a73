import { SkillTables } from '#battle/field/skill-tables';
import type { SkillLevelRecord, SkillRow, SkillStarRow } from '#battle/units/casts/f-skill-data';
import type { Configuration } from '#state/tables/configuration';
import { entriesOf, groupBy, type StatsEntry } from '#state/utils';
import type { AttrPair } from '../equipment/rows';
import type { HeroRow } from '../role/sys-hero';
import type { CardRow, LevelGroupRow, RecommendRow, SkillConfig, StarAttrRow } from './rows';

/** Skills of this type stand in slots. */
export const ACTIVE = 1;

/** The group of star rows that lists leave out. */
const UNLISTED = 2;

/** Levels and stars of skills, and what they bring, as the tables say. Where a star is 0 or 1, the skill's first one is meant. */
export class SkillGrowth extends SkillTables {
  readonly skilllist: readonly SkillRow[];
  readonly skillattr: readonly { attr: AttrPair[] }[];
  readonly skillStarAttr: readonly StarAttrRow[];
  readonly skillStarQuality: readonly CardRow[];
  readonly skillConfigRef: SkillConfig;
  readonly skillRecommend: readonly RecommendRow[];
  /** By quality, level 1 first. */
  readonly skillLvGroup: ReadonlyMap<number, LevelGroupRow[]>;
  readonly skillPrices: readonly object[];
  /** Copies of a skill's item that one composition takes. */
  readonly craftnum = 3;
  /** Skills that took the place of others. */
  readonly skillDelLink: ReadonlyMap<number, number> = new Map([
    [12314, 12334],
    [12315, 12335],
    [32314, 32334],
    [32315, 32335],
    [22314, 22334],
    [22315, 22335],
  ]);

  constructor(configuration: Configuration) {
    super(configuration);
    const { skillRef = [], skillAttrRef = [], skillRecommend = [], skillPriceRef = [] } = configuration;
    this.skilllist = skillRef;
    this.skillattr = skillAttrRef;
    this.skillStarAttr = configuration.skillStarattr;
    this.skillStarQuality = configuration.skillStaraQuality;
    this.skillConfigRef = configuration.skillConfigRef;
    this.skillRecommend = skillRecommend;
    this.skillPrices = skillPriceRef;
    this.skillLvGroup = groupBy(configuration.skillLvRef, ({ Id }) => Id);
  }

  /** Active skills of a career and of those that it leads to. */
  skillsFrom(roleType: number, careerOf: (id: number) => HeroRow | undefined): SkillRow[] {
    // Career 1 has no next ones of its own.
    const next = careerOf(roleType === 1 ? 2 : roleType)?.roleId ?? [];
    const careers = [roleType, ...next.filter(id => id !== -1)];
    const brought = new Set(careers.flatMap(id => careerOf(id)?.areaCareerSkill ?? []));
    return this.skilllist.filter(({ type, roleId = 0 }) => type === ACTIVE && brought.has(roleId));
  }

  getSkillCfg(id: number): SkillRow | undefined {
    return this.findById(id);
  }

  // Levels

  override findByIdSkilllV(id: number, level: number, star = 1): SkillLevelRecord | undefined {
    const row = this.findById(id);
    if (!row) return undefined;
    const step = this.#levelsOf(id)[level - 1];
    return {
      ...super.findByIdSkilllV(id, level, star),
      skillId: id,
      name: row.name,
      Lv: level,
      consume: step?.consumption ?? 1,
      ComatRef: step?.ComatRef ?? 0,
    };
  }

  findByIdSkillAttr(id: number, level: number): StatsEntry[] {
    return entriesOf(this.#levelsOf(id)[level - 1]?.attr ?? []);
  }

  getSkillMaxLevel(id: number, star: number): number {
    return this.getSkillStarCfg(id, star)?.Maxlevel ?? this.#levelsOf(id).length;
  }

  getMaxSkillLv(id: number, level: number, star: number): boolean {
    return level >= this.getSkillMaxLevel(id, star);
  }

  /** What copies of a skill can make: one of the player's of the next quality or, where there is none, another of the same. */
  madeOf({ Id, equipQualityId: quality = 1 }: SkillRow, own: readonly SkillRow[]): SkillRow[] {
    const better = own.filter(row => row.equipQualityId === quality + 1);
    return better.length > 0 ? better : own.filter(row => row.equipQualityId === quality && row.Id !== Id);
  }

  #levelsOf(id: number): readonly LevelGroupRow[] {
    return this.skillLvGroup.get(this.findById(id)?.equipQualityId ?? 0) ?? [];
  }

  // Stars

  getSkillStarList(id: number): SkillStarRow[] {
    return this.skillStarMap.get(id) ?? [];
  }

  getSkillStarById(id: number, star: number): SkillStarRow | undefined {
    return this.findSkillStarById(id, star);
  }

  /** With the price of the next star. */
  getSkillStarCfg(id: number, star: number): SkillStarRow | undefined {
    return this.findSkillStarById(id, this.shownStar(id, star));
  }

  getSkillMaxStar(id: number): number {
    return this.getSkillStarList(id).at(-1)?.star ?? 0;
  }

  findSkillStarAttr(id: number, star: number): StatsEntry[] {
    const quality = this.findById(id)?.equipQualityId;
    const row = this.skillStarAttr.find(each => each.quality === quality && each.star === star);
    return entriesOf(row?.attr ?? []);
  }

  /** A skill begins with the star of its row. */
  shownStar(id: number, star: number): number {
    return star > 1 ? star : (this.findById(id)?.star ?? 1);
  }

  getSkillStarByQualityStar(quality: number, star: number): CardRow | undefined {
    return this.skillStarQuality.findLast(row => row.skillQuality === quality && row.star <= star);
  }

  /** Of each group the highest star that is reached; then the first ones of groups still to come. */
  getSkillActivedStarList(id: number, star: number): SkillStarRow[] {
    const reached = this.shownStar(id, star);
    const groups = groupBy(this.#listed(id), ({ show = 0 }) => show);
    const shown = [...groups].sort(([a], [b]) => a - b).map(([, rows]) => best(rows, reached));
    return [...shown.filter(({ star }) => star <= reached), ...shown.filter(({ star }) => star > reached)];
  }

  /** All that stars bring beside damage. */
  getSkillActivedStarEffectList(id: number, _star: number): SkillStarRow[] {
    return this.#listed(id).filter(({ txt }) => txt);
  }

  getAllTypeShowStarList(id: number): SkillStarRow[] {
    return this.#listed(id).filter(({ star }) => this.isFirstType(id, star));
  }

  isFirstType(id: number, star: number): boolean {
    const stars = this.getSkillStarList(id);
    const group = stars.find(row => row.star === star)?.show;
    return stars.find(({ show }) => show === group)?.star === star;
  }

  #listed(id: number): SkillStarRow[] {
    return this.getSkillStarList(id).filter(({ show }) => show !== UNLISTED);
  }

  // Recommended sets

  getSkillRecommendList(career: number): RecommendRow[] {
    return this.skillRecommend.filter(row => row.career === career);
  }

  getSkillRecommendCfg(career: number, id: number): RecommendRow | undefined {
    return this.getSkillRecommendList(career).find(row => row.id === id);
  }
}

/** The highest star up to the reached one, or the first. */
function best(rows: readonly SkillStarRow[], reached: number): SkillStarRow {
  const held = rows.filter(({ star }) => star > 0 && star <= reached);
  return held.reduce((a, b) => (b.star > a.star ? b : a), held[0] ?? rows[0]!);
}
