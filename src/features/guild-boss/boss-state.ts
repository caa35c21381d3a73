import { GameRoute } from '#messages/game-route';
import type { ClashInfo } from '#messages/records/guild-boss';
import type { ReplyOf } from '#messages/routes';
import { gameApi } from '#startup/game-api';
import { dayNumber } from '#startup/game-calendar';
import { tellRed } from '#state/dots';
import type { Lent } from '#state/parts';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import type { Configuration } from '#state/tables/configuration';
import { getSecond } from '#state/utils';
import type { GuildData } from '../guild/state/guild-data';
import { guildParts, guildTables } from '../guild/state/guild-parts';
import type { GuildConquersRow } from './rows';

declare module '#features/guild/state/guild-data' {
  interface GuildData extends Lent<GuildBossState> {}
}
declare module '#features/guild/sys-guild' {
  interface SysGuild extends Lent<BossTables> {}
}

/** The levels of the boss. */
export class BossTables {
  readonly guildConquersRefs: readonly GuildConquersRow[];

  constructor({ guildConquersRef = [] }: Configuration) {
    this.guildConquersRefs = guildConquersRef;
  }
}

/** What the player knows of his guild's boss: the next fight, and the boxes of the last. */
export class GuildBossState {
  guildBossData: ReplyOf<'connector.guildPlayerHandler.onGuildBossInfo'> | undefined;
  guidClashBoss: ClashInfo | undefined;
  /** The player has watched the fight, or has nothing left to watch. */
  ischallenged = false;
  /** Of the fight for which that is true. */
  #fightStart: number | undefined;
  readonly #guild: GuildData;

  constructor(guild: GuildData) {
    this.#guild = guild;
  }

  get #isOpen(): boolean {
    const { sysFuncOpen } = sysData;
    return (
      sysFuncOpen.IsOpenFunction(Functions.GUILD) &&
      sysFuncOpen.IsOpenFunction(Functions.GUILD_BOSS) &&
      this.#guild.isguild.guildId !== 0
    );
  }

  // Boxes

  async upBossData(): Promise<boolean> {
    const reply = await gameApi.ask(GameRoute.connector_guildPlayerHandler_onGuildBossInfo, {});
    if (reply) this.guildBossData = reply;
    return this.guildBossData !== undefined;
  }

  /** Boxes of each kind that the player can take now. */
  get boxesLeft(): { usual: number; great: number } {
    const { isguild } = this.#guild;
    const { nBoxHas = 0, nBoxGot = 0, sBoxList = [], sBoxGot = 0 } = this.guildBossData?.boxInfo ?? {};
    const row = sysData.sysGuild.findBylv(isguild.level);
    // They belong to those who were there.
    if (!row || dayNumber(getSecond()) <= dayNumber(isguild.joinGuildTime)) return { usual: 0, great: 0 };
    return {
      usual: Math.max(0, Math.min(nBoxHas, row.guildBossBox) - nBoxGot),
      great: Math.max(0, Math.min(sBoxList.length, row.guildBossBoxBig) - sBoxGot),
    };
  }

  /** `False` stays true while nothing is red. */
  async isBossRedTille() {
    if (this.#isOpen) await this.upBossData();
    return this.#bossRed;
  }

  get #bossRed() {
    const { usual, great } = this.boxesLeft;
    const isOpen = this.#isOpen;
    const red = {
      num: isOpen && (this.guildBossData?.count ?? 0) > 0,
      get1: isOpen && usual > 0,
      get2: isOpen && great > 0,
    };
    return { False: !Object.values(red).includes(true), ...red };
  }

  /** From what is known here. */
  hasBossDot(): boolean {
    return !this.#bossRed.False;
  }

  // The next fight

  initGuildClashBossData(info: ClashInfo | undefined): void {
    if (info && info.fightStart !== this.#fightStart) {
      this.#fightStart = info.fightStart;
      this.ischallenged = false;
    }
    this.guidClashBoss = info;
  }

  /** Without an answer at hand it asks for one, and all dots look again once it is there. */
  getGuildPtyRedPoint(): boolean {
    if (!this.#isOpen) return false;
    if (this.guidClashBoss) return this.updatePtyTimeRed();
    void this.#fetchFight();
    return false;
  }

  async #fetchFight(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.area_guildChallengeHandler_onChallengeInfo, {});
    if (!reply) return;
    this.initGuildClashBossData(reply.Info);
    if (this.updatePtyTimeRed()) tellRed(RedPointType.guild);
  }

  /** The player has yet to sign up, or to look at the fight. */
  updatePtyTimeRed(): boolean {
    const { fightStart = 0, fightEnd = 0, apply } = this.guidClashBoss ?? {};
    const now = getSecond();
    const isOn = now >= fightStart && now < fightEnd;
    return isOn ? apply === 1 && !this.ischallenged : apply !== 1;
  }
}

guildParts.push(GuildBossState);
guildTables.push(BossTables);
