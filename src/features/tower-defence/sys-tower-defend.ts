/*
 * Takes the tower defence tables out of the configuration and builds lookups over them once, in
 * the constructor. Plain lists keep the order of the table, while the maps give rows by id or in
 * groups by chapter, type or growth. The methods on top answer single questions and mostly return
 * undefined for an unknown key; a monster level above the table and an unknown reward group have
 * answers of their own.
 */
import { CCError } from '#startup/cc-log';
import type { Configuration } from '#state/tables/configuration';
import { groupBy } from '#state/utils';
import type {
  TDAttrAddRow,
  TDChapterRow,
  TDEnhRow,
  TDMainConfig,
  TDMonsterLevelRow,
  TDMonsterRow,
  TDPetRow,
  TDRewardRow,
  TDSkillRow,
  TDSummonRow,
  TDTaskRow,
  TDTextRow,
  TDWaveRow,
} from './rows';

/**
 * Extends the type only, so that sysData.sysTowerDefend is known to the compiler; it creates
 * nothing at run time.
 */
declare module '#state/sys-data' {
  interface SysData {
    sysTowerDefend: SysTowerDefend;
  }
}

/** The tables of the tower defence. */
export class SysTowerDefend {
  readonly tdMainConfig: TDMainConfig;
  readonly tdAttrConfig: readonly TDPetRow[];
  readonly tdSkillConfig: readonly TDSkillRow[];
  /** The chapter n stands at n - 1. */
  readonly tdChapterConfig: readonly TDChapterRow[];
  readonly tdRewardConfig: readonly TDRewardRow[];
  readonly tdSummonConfig: readonly TDSummonRow[];
  readonly tdEnhConfig: readonly TDEnhRow[];
  readonly tdTaskConfig: readonly TDTaskRow[];
  readonly tdCompanionlevelAttrAddRef: readonly TDAttrAddRow[];
  readonly tdAttrInfoConfig: readonly { icon: string }[];
  readonly tdTextConfig: readonly TDTextRow[];
  readonly tdCompanionlevelMonster: Readonly<Record<number, TDMonsterRow>>;
  /** Levels by growth type. */
  readonly tdCompanionlevelmonsterTextRef: ReadonlyMap<number, readonly TDMonsterLevelRow[]>;
  readonly tdAttrConfigMap: ReadonlyMap<number, TDPetRow>;
  readonly tdPetArchTypeMap: ReadonlyMap<number, readonly TDPetRow[]>;
  readonly tdSkillConfigMap: ReadonlyMap<number, TDSkillRow>;
  /** Waves by chapter. */
  readonly tdtowerDefendWaveConfigMap: ReadonlyMap<number, readonly TDWaveRow[]>;
  readonly tdTaskConfigMap: ReadonlyMap<number, readonly TDTaskRow[]>;

  constructor(config: Configuration) {
    this.tdMainConfig = config.companionlevelConfigRef;
    this.tdAttrConfig = config.companionlevelAttrRef;
    this.tdSkillConfig = config.companionlevelSkillRef;
    this.tdChapterConfig = config.companionlevelRef;
    this.tdRewardConfig = config.companionlevelAwardRef;
    this.tdSummonConfig = config.companionlevelSummonRef;
    this.tdEnhConfig = config.companionlevelEnhRef;
    this.tdTaskConfig = config.companionlevelTaskRef;
    this.tdCompanionlevelAttrAddRef = config.companionlevelAttrAddRef;
    this.tdAttrInfoConfig = config.companionlevelBuffRef;
    this.tdTextConfig = config.companionlevelTextRef;
    // If two rows had the same companion, the later one would win here, while the list would still
    // hold both.
    this.tdAttrConfigMap = new Map(this.tdAttrConfig.map(row => [row.companion, row]));
    // Rows whose Mark is 0 or absent stay out, which is what makes the assertion in the grouping
    // below hold.
    const marked = this.tdAttrConfig.filter(({ Mark }) => Mark);
    this.tdPetArchTypeMap = groupBy(marked, ({ Mark }) => Mark!);
    this.tdSkillConfigMap = new Map(this.tdSkillConfig.map(row => [row.id, row]));
    this.tdtowerDefendWaveConfigMap = groupBy(config.companionlevelNextRef, ({ type }) => type);
    this.tdCompanionlevelMonster = config.companionlevelMonster;
    this.tdCompanionlevelmonsterTextRef = groupBy(
      config.companionlevelmonsterTextRef,
      ({ growthType }) => growthType,
    );
    // The first number of eventConfig is the type of the task and serves as the key.
    this.tdTaskConfigMap = groupBy(this.tdTaskConfig, ({ eventConfig: [type] }) => type);
  }

  getTowerDefendWaveConfigs(chapterId: number): readonly TDWaveRow[] | undefined {
    return this.tdtowerDefendWaveConfigMap.get(chapterId);
  }

  getTDMonsterConfig(monsterId: number): TDMonsterRow | undefined {
    return this.tdCompanionlevelMonster[monsterId];
  }

  /**
   * Levels count from 1 and are found by position, so the rows of a growth type must stand in
   * ascending order without gaps. With 50 rows, level 50 reads index 49, and level 60 logs an
   * error and gets the last row. An unknown growth type logs too, but gives undefined.
   */
  getTDMonsterLvConfig(growthType: number, level: number): TDMonsterLevelRow | undefined {
    const rows = this.tdCompanionlevelmonsterTextRef.get(growthType);
    if (!rows) {
      CCError('getTDMonsterLvConfig 类型不存在', growthType, level);
      return undefined;
    }
    if (level > rows.length) {
      CCError('getTDMonsterLvConfig 超出范围', growthType, level);
      return rows.at(-1);
    }
    return rows[level - 1];
  }

  getTDTextConfig(id: number): TDTextRow | undefined {
    // Returns the first row with this id, or undefined.
    return this.tdTextConfig.find(row => row.id === id);
  }

  /** The rewards of a group. */
  awardOf(group: number): TDRewardRow['award'] {
    // The first row of the group counts. An unknown group gives an empty list, so callers can go
    // through the result without a check.
    return this.tdRewardConfig.find(row => row.group === group)?.award ?? [];
  }
}
