/*
 * Decides whether the player sees a red dot for the guild war. No answer is kept: each is worked
 * out at the moment of the call from the war data, the clock, the bag and the function table. Two
 * private conditions, a strict one for taking part and a wider one for the guild, gate the four
 * checks that hasRed joins.
 */
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import type { GuildWarData } from './guild-war-data';
import { GuildWarStateEnum } from './kinds';
import { isSameDay } from './timetable';

const { Sign, Adjust } = GuildWarStateEnum;

/** What waits for the player in the war. */
export class WarDots {
  readonly #war: GuildWarData;

  constructor(war: GuildWarData) {
    this.#war = war;
  }

  get isOpen(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_WAR) && playerData.guild.isguild.guildId !== 0;
  }

  /** The player can take part. */
  get #mayJoin(): boolean {
    // A missing crossGroup counts as 0 and passes, while a missing canPlayer fails; the -1 set
    // when the guild is lost fails too.
    const { crossGroup = 0, canPlayer } = this.#war.guildWarDetail;
    return this.isOpen && crossGroup > -1 && canPlayer === 1;
  }

  /** His guild does. */
  get #isWatching(): boolean {
    const { crossGroup = 0, canPlayer } = this.#war.guildWarDetail;
    return this.isOpen && (crossGroup > -1 || canPlayer === 1);
  }

  getCanJoinGuildWarRed(): boolean {
    const { phase } = this.#war;
    const { inRoad = 0 } = this.#war.guildWarDetail;
    return this.#mayJoin && (phase === Sign || phase === Adjust) && inRoad === 0;
  }

  getCanJoinGuildGodRed(): boolean {
    if (!this.#mayJoin || !sysData.sysFuncOpen.IsOpenFunction(Functions.ARTIFACTS_IN_WAR)) return false;
    if (this.#war.phase !== Adjust) return false;
    // A placement from an earlier day no longer counts, so a road chosen yesterday brings the dot
    // back in today's Adjust phase.
    return this.#war.godRoadStatus === 0 || !isSameDay(this.#war.godRoadStatusTime, getSecond());
  }

  getGuildWarBuildRed(): boolean {
    const { sysGuildWar } = sysData;
    if (this.#war.buildLv >= sysGuildWar.getGuildWarMaxBuildLv() || !this.#isWatching) return false;
    // Only the first material of the first level is looked at, and a single piece of it is enough.
    const [material = 0] = sysGuildWar.getGuildWarBuildCfg(1)?.cost[0] ?? [];
    return playerData.bag.getAmount(material) > 0;
  }

  getGuildWarBossTipsRed(): boolean {
    const hasBoss = this.#isWatching && this.#war.getChallengeBossLeftTime() > 0;
    return hasBoss && sysData.sysGuildWar.getBossInfoTips() === 0;
  }

  hasRed(): boolean {
    return (
      this.getCanJoinGuildWarRed() ||
      this.getCanJoinGuildGodRed() ||
      this.getGuildWarBuildRed() ||
      this.getGuildWarBossTipsRed()
    );
  }
}
