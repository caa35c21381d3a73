/*
 * Holds the configuration tables of the war and looks up their rows by group, level or day of the
 * server. It also keeps one small flag about the boss of the day, both in memory and in local
 * storage. That flag belongs to one player and one day: reading it yields 0 until initBossTipsInfo
 * has loaded it, while setting it loads it first and then writes it back.
 */
import { PlayDataKey } from '#state/drd';
import { playerData } from '#state/player-data';
import type { Configuration } from '#state/tables/configuration';
import { getLocalStorage, getServerOpenDay, setLocalStorage } from '#state/utils';
import type {
  WarBossRow,
  WarBuffRow,
  WarBuildingRow,
  WarGradeRow,
  WarParameters,
  WarPointsRow,
  WarRankRewardRow,
  WarScoreRewardRow,
} from './rows';

/**
 * Declaration merging gives sysData.sysGuildWar its type; it creates no instance.
 */
declare module '#state/sys-data' {
  interface SysData {
    sysGuildWar: SysGuildWar;
  }
}

/** Whether the player has been shown today's boss. */
interface BossTips {
  /** Of the server. */
  day: number;
  /**
   * Begins at 0 on a new day; setBossInfoTips stores what its caller passes.
   */
  isClick: number;
}

/** The tables of the war, and what this device keeps of it. */
export class SysGuildWar {
  readonly warReward: readonly WarRankRewardRow[];
  readonly warScoreReward: readonly WarScoreRewardRow[];
  readonly guilWardParameter: WarParameters;
  readonly guildWarDan: readonly WarGradeRow[];
  readonly battleBuff: readonly WarBuffRow[];
  readonly battlePoints: readonly WarPointsRow[];
  readonly guildWarBuild: readonly WarBuildingRow[];
  readonly guildWarBoss: readonly WarBossRow[];
  bossTipsInfo: BossTips | null = null;
  /**
   * The storage key from which bossTipsInfo was loaded, kept to notice a change of player.
   */
  #tipsOf = '';

  constructor(tables: Configuration) {
    // A table that is absent becomes an empty list, so lookups find nothing instead of throwing.
    this.warReward = tables.guildWarRewardsRef ?? [];
    this.warScoreReward = tables.guildWarPersonalRewardsRef ?? [];
    this.guilWardParameter = tables.guildWarParametersRef;
    this.guildWarDan = tables.guildWarRanksRef ?? [];
    this.battleBuff = tables.battleBuffRef ?? [];
    this.battlePoints = tables.battlePointsRef ?? [];
    this.guildWarBuild = tables.guildWarBuildRef ?? [];
    this.guildWarBoss = tables.guildWarMonster ?? [];
  }

  // Today's boss

  get #tipsKey(): string {
    // Contains the player's id, so players who share a device keep separate flags.
    return `${PlayDataKey.guildWarBossTips}+${playerData.getPlayerId()}`;
  }

  initBossTipsInfo(): void {
    const day = getServerOpenDay();
    // Another player may have logged in since.
    if (this.bossTipsInfo?.day === day && this.#tipsOf === this.#tipsKey) return;
    this.#tipsOf = this.#tipsKey;
    const known = readTips(getLocalStorage(this.#tipsKey));
    // A record of another day is dropped. If day 12 is stored and today is 13, the result is day
    // 13 with 0; storage keeps the old text until the flag is set.
    this.bossTipsInfo = known?.day === day ? known : { day, isClick: 0 };
  }

  /** 0 until it has been read. */
  getBossInfoTips(): number {
    const { day, isClick = 0 } = this.bossTipsInfo ?? {};
    // Day and player are checked again here, since either may change after loading.
    return day === getServerOpenDay() && this.#tipsOf === this.#tipsKey ? isClick : 0;
  }

  setBossInfoTips(isClick: number): void {
    // Guarantees a record of today and of this player, on which the assertion below relies.
    this.initBossTipsInfo();
    this.bossTipsInfo!.isClick = isClick;
    setLocalStorage(this.#tipsKey, JSON.stringify(this.bossTipsInfo));
  }

  // Rows

  getGuildWarReward(group: number): WarRankRewardRow[] {
    return this.warReward.filter(row => isOf(row, group));
  }

  getGuildWarScoreReward(group: number): WarScoreRewardRow[] {
    return this.warScoreReward.filter(row => isOf(row, group));
  }

  /** Levels count from 1. */
  getGuildWarBuildCfg(level: number): WarBuildingRow | undefined {
    // Level 0 or one above the maximum gives undefined.
    return this.guildWarBuild[level - 1];
  }

  getGuildWarMaxBuildLv(): number {
    return this.guildWarBuild.length;
  }

  getGuildWarBossMonster(): WarBossRow | undefined {
    const day = getServerOpenDay();
    // Both ends belong to the range, and the first matching row wins.
    return this.guildWarBoss.find(({ openDays2: [first, last] }) => first <= day && day <= last);
  }
}

/**
 * The end is excluded, so ranges may share a border: with [1, 8] and [8, 15], group 8 belongs only
 * to the second.
 */
const isOf = ({ day: [first, end] }: { day: readonly [number, number] }, group: number): boolean =>
  first <= group && group < end;

function readTips(text: string): BossTips | undefined {
  // Text that is not JSON throws here, and so does the text null, which cannot be destructured.
  // Both count as no record, as do fields of the wrong type.
  try {
    const { day, isClick } = JSON.parse(text) as BossTips;
    return typeof day === 'number' && typeof isClick === 'number' ? { day, isClick } : undefined;
  } catch {
    return undefined;
  }
}
