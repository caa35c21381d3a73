/*
 * Keeps the guild expedition's daily windows and the player's progress, and answers from them
 * whether it is open, which boss stands and whether a red dot is due. The server's info is stored
 * whole by one update, and nearly all else is worked out from it and the current second on each
 * call. The data and its tables are lent to the guild's own objects: the module declarations give
 * the types, and the pushes at the end register the classes. Before the first update the checks
 * simply answer no.
 */
import type { ExpeditionWindow } from '#messages/records/guild-expedition';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { DAY } from '#startup/game-calendar';
import { tellRed } from '#state/dots';
import type { Lent } from '#state/parts';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { getSecond } from '#state/utils';
import { guildOpenings, guildParts, guildTables } from '../guild/state/guild-parts';
import type { ExpeditionBossRow, ExpeditionRankRow } from './rows';

/**
 * Only types are merged here; the pushes at the end of the file supply the objects, so the two
 * must be kept in step.
 */
declare module '#features/guild/state/guild-data' {
  interface GuildData extends Lent<ExpeditionPart> {}
}
declare module '#features/guild/sys-guild' {
  interface SysGuild extends Lent<ExpeditionTables> {}
}

export class ExpeditionTables {
  readonly guildConquersMonsterRefs: readonly ExpeditionBossRow[];
  readonly guildRanking: readonly ExpeditionRankRow[];

  /**
   * A configuration without these tables gives empty lists, so lookups find nothing instead of
   * failing.
   */
  constructor({ guildConquersMonsterRef = [], guildRankingRewardRef = [] }: Configuration) {
    this.guildConquersMonsterRefs = guildConquersMonsterRef;
    this.guildRanking = guildRankingRewardRef;
  }
}

type Info = ReplyOf<'area.guildTaoFaHandler.onTaoFaInfo'>;

/** The expedition of the day, and what the player has done in it. */
export class GuildexpeditionData {
  geMainInfo: Info | undefined;
  /** Fights against the boss since the program has started. */
  geClgCount = 0;

  async updateGeMainInfo(): Promise<void> {
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_EXPEDITION)) return;
    const info = await gameApi.guildApi.onTaoFaInfo();
    // A request without an answer leaves the earlier info in place.
    if (info) this.geMainInfo = info;
  }

  #isWithin(isPart: (window: Required<ExpeditionWindow>, now: number) => boolean): boolean {
    const now = getSecond();
    // Times that the server leaves out count as 0. A window with neither start nor end is
    // therefore never on, as now < 0 fails.
    return (this.geMainInfo?.list ?? []).some(window =>
      isPart({ startTime: 0, endTime: 0, startFightTime: 0, endFightTime: 0, ...window }, now),
    );
  }

  checkGuildExpeditionIsOpen(): boolean {
    // The end is excluded: a window from 100 to 200 is on at 199 and off at 200.
    return this.#isWithin(({ startTime, endTime }, now) => startTime <= now && now < endTime);
  }

  checkGuildExpeditionSnatchIsOpen(): boolean {
    return this.#isWithin(
      ({ startFightTime, endFightTime }, now) => startFightTime <= now && now < endFightTime,
    );
  }

  /** The time that is on or comes next, if need be tomorrow. */
  getNearGuildExpeditionOpenTime(): ExpeditionWindow | null {
    const list = this.geMainInfo?.list ?? [];
    // Sorts the stored list itself, by end, so that the first match below is the one ending
    // soonest.
    list.sort((a, b) => (a.endTime ?? 0) - (b.endTime ?? 0));
    const now = getSecond();
    // With windows ending at 100 and 200, the second is found at 150. At 200 none is left, and the
    // first is returned a day later. Null comes only from an empty list.
    const next = list.find(({ endTime = 0 }) => endTime > now);
    const first = list[0];
    if (next || !first) return next ?? null;
    const { startTime = 0, endTime = 0, startFightTime = 0, endFightTime = 0 } = first;
    // A new object, so the stored window keeps its own times. DAY is added to seconds and must be
    // in seconds too.
    return {
      startTime: startTime + DAY,
      endTime: endTime + DAY,
      startFightTime: startFightTime + DAY,
      endFightTime: endFightTime + DAY,
    };
  }

  // The boss

  get #boss(): ExpeditionBossRow | undefined {
    // Undefined before the info has come or when no row has its bossID; the getters below then
    // fall back to 0.
    return sysData.sysGuild.guildConquersMonsterRefs.find(({ id }) => id === this.geMainInfo?.bossID);
  }

  getCurrMonsterCamp() {
    return sysData.sysMonster.findCampById(this.#boss?.monster ?? 0);
  }

  getCurrMonsterId(): number {
    return this.getCurrMonsterCamp().Monstercamp?.[0]?.[0] ?? 0;
  }

  getCurrMonsterBuffId(): number {
    return this.#boss?.monsterBuff ?? 0;
  }

  // What waits

  /** With the one that the player is about to make. */
  costSnatchCount(): number {
    // Capped at the limit: with RobTimes at 5, a count of 2 gives 3, and a count of 5 stays 5.
    return Math.min((this.geMainInfo?.count ?? 0) + 1, sysData.sysGuild.guildParameter.RobTimes);
  }

  getGuildExpeditionChallengeRed(): boolean {
    // A score of 0 counts like a missing one. Without info there is no dot.
    return this.geMainInfo !== undefined && !this.geMainInfo.score;
  }

  getGuildExpeditionSnatchRed(): boolean {
    const { RobTimes } = sysData.sysGuild.guildParameter;
    return this.checkGuildExpeditionSnatchIsOpen() && RobTimes > (this.geMainInfo?.count ?? 0);
  }

  /**
   * The main window must be on for either dot, so a snatch window outside it shows nothing here.
   */
  getGuildExpeditionRed(): boolean {
    return (
      sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_EXPEDITION) &&
      this.checkGuildExpeditionIsOpen() &&
      (this.getGuildExpeditionChallengeRed() || this.getGuildExpeditionSnatchRed())
    );
  }
}

/** Belongs to the guild. */
class ExpeditionPart {
  readonly guildExpeditionData = new GuildexpeditionData();
}

// Gives 0 while the expedition is on, otherwise the second at which it starts.
guildOpenings[Functions.GUILD_EXPEDITION] = async () => {
  const data = playerData.guild.guildExpeditionData;
  const opensAt = () => data.getNearGuildExpeditionOpenTime()?.startTime ?? 0;
  // Who has joined since he logged in knows no hours yet, and others those of an earlier day.
  if (!data.checkGuildExpeditionIsOpen() && opensAt() <= getSecond()) {
    // Reached when no start is known, since 0 is always past, or when the list is old: a window of
    // two days ago moved by one day still lies behind. The update is awaited first, because the
    // dot is worked out from the new info.
    await data.updateGeMainInfo();
    tellRed(RedPointType.guildExpedition);
  }
  // Asked again, not remembered from above, as the update may have changed both answers.
  return data.checkGuildExpeditionIsOpen() ? 0 : opensAt();
};

guildParts.push(ExpeditionPart);
guildTables.push(ExpeditionTables);
