import type { AttrPair } from '#features/equipment/rows';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { getTipsDataById, setTipsDataById } from '#ui/common/windows/reminders';
import { TalentRules } from './talent/talent-rules';

/**
 * A career. All begin with the first one, whose next careers begin the three families. A player's `roleType` is the id of
 * his career; what all careers of a family share goes by `roleCareerRfid`.
 */
export interface HeroRow {
  id: number;
  name: string;
  /** A few words about it. */
  text: string;
  /** Stands for its looks in the wardrobe. */
  icon: string;
  stage: number;
  /** Careers of one series share their looks. */
  aspectSeries: number;
  /** Exterior ids by part, weapon, hat and body first. */
  clothes: number[];
  /** The careers that lead here and this one; their looks are the player's too. */
  showCareer: number[];
  /** The family, 1 to 3. */
  roleCareerRfid: number;
  /** The next careers; -1 for none. */
  roleId: number[];
  /** 1 for an awakened career. */
  awakening: number;
  openTalentType: number[];
  /** Careers whose skills it has, as `roleId` of the skills names them. */
  areaCareerSkill: number[];
  careerSkill: number;
  /** Skill ids of the basic attacks. */
  attack: number[];
  /** The role level at which the next career opens. */
  lvMAX: number;
  /** What the career itself adds, and what that is worth in a fight. */
  attr: AttrPair[];
  ComatRef: number;
}

export interface RoleLevelRow {
  level: number;
  /** Experience needed to pass the level. */
  consume: number;
  hp: number;
  atk: number;
  def: number;
}

interface CareerFamilyRow {
  id: number;
  name: string;
}

declare module '#state/tables/configuration' {
  interface Configuration {
    roleRef: HeroRow[];
    roleLevelRef: RoleLevelRow[];
    roleCareerRef: CareerFamilyRow[];
    PVPrectify: { fight: number; value: number }[];
    PVPrectify2: { value: number }[];
  }
}

declare module '#state/sys-data' {
  interface SysData {
    sysHero: SysHero;
  }
}

const NO_CAREER = -1;

/** The careers that follow; none after the last one. */
export const nextCareers = (row: HeroRow | undefined): number[] =>
  (row?.roleId ?? []).filter(id => id !== NO_CAREER);

/** Careers, role levels and talents. */
export class SysHero extends TalentRules {
  static readonly byPosition = ['roleLevelRef'] as const;
  readonly list: readonly HeroRow[];
  readonly levelRef: readonly RoleLevelRow[];
  readonly roleCareerRef: readonly CareerFamilyRow[];
  readonly PVPrectify: readonly { fight: number; value: number }[];
  readonly PVPrectify2: { value: number }[];
  /** By row of the window tips: the player wants no more such questions today. */
  readonly getTipsDataById = getTipsDataById;
  readonly setTipsDataById = setTipsDataById;
  readonly #careers: ReadonlyMap<number, HeroRow>;

  constructor(configuration: Configuration) {
    super(configuration);
    this.list = configuration.roleRef;
    if (this.list.length === 0) throw new Error('no careers');
    this.levelRef = configuration.roleLevelRef ?? [];
    this.roleCareerRef = configuration.roleCareerRef ?? [];
    this.PVPrectify = configuration.PVPrectify ?? [];
    this.PVPrectify2 = configuration.PVPrectify2 ?? [];
    this.#careers = new Map(this.list.map(row => [row.id, row]));
  }

  findByIdList(roleId: number): HeroRow | undefined {
    return this.#careers.get(roleId);
  }

  /**
   * The career of a stage in a series of looks; of several, the one on the way to `roleId`. The first career belongs to
   * one series, but leads into all of them.
   */
  findByStageList(stage: number, aspectSeries: number, roleId = 0): HeroRow | undefined {
    const series = this.list.filter(row => row.aspectSeries === aspectSeries);
    const ways = series.flatMap(({ id }) => this.#wayTo(id));
    return [...this.#wayTo(roleId), ...series, ...ways].find(row => row.stage === stage);
  }

  #wayTo(roleId: number): HeroRow[] {
    return (this.findByIdList(roleId)?.showCareer ?? []).flatMap(id => this.findByIdList(id) ?? []);
  }

  getRoleCareerById(roleId: number): number {
    return this.findByIdList(roleId)?.roleCareerRfid ?? 0;
  }

  getRoleCareer(family: number): CareerFamilyRow | undefined {
    return this.roleCareerRef.find(({ id }) => id === family);
  }

  findByExpLevelRef(level: number): RoleLevelRow | undefined {
    return this.levelRef[level - 1];
  }

  /** The divisor of damage between players: that of the highest score that is reached. */
  getPVPrectify(score: number): number {
    return this.PVPrectify.findLast(({ fight }) => fight <= score)?.value ?? 0;
  }

  /** Looks of the careers that led to this one, by their numbers among the exteriors. */
  getSkinByType(roleId: number): { weapon: number[]; cloth: number[] } {
    const sorts = (index: number) =>
      this.#wayTo(roleId).flatMap(
        ({ clothes }) => sysData.sysEquip.findExteriorRefById(clothes[index] ?? 0)?.sort ?? [],
      );
    return { weapon: sorts(0), cloth: sorts(2) };
  }
}
