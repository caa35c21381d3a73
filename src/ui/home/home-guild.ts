import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import type { HomeView } from './home-view';

/** A guild as the player joins it. */
interface JoinedGuild {
  gid: number;
  level: number;
  name: string;
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    SuccessJoinGuild: [guild?: JoinedGuild];
  }
}

/** All steps of the guild's bargain are asked for anew. */
const EVERYTHING = 100;

/** Follows the player into his guild and out of it. */
export class HomeGuild {
  /** The guild's bargain is being asked for. */
  requsetAssist = false;

  constructor(readonly home: HomeView) {}

  listen(): void {
    const on = overallEventTarget.onFor(this.home);
    on('SuccessJoinGuild', this.onSuccessJoinGuild);
    for (const event of ['KickOutGuild', 'DissolveGuild'] as const) on(event, this.onDissolveGuild);
  }

  /** What the guild bargains for today, and whom the player can help. `force` asks again for what is known already. */
  async checkGuildAssistOpen(force: boolean): Promise<void> {
    const { guild, guildAssist } = playerData;
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_BARGAIN)) return;
    if (!guild?.isguild.guildId || !guildAssist || this.requsetAssist) return;
    if (!force && guildAssist.assistHelpInfo) return;
    this.requsetAssist = true;
    try {
      await guildAssist.requestActivityInfo();
      await guildAssist.requestAssistHelpInfoMsg();
      await guildAssist.requestTodaySelectGoods();
      overallEventTarget.emit('GuildAssistStateChange', { state: EVERYTHING });
      overallEventTarget.emit('GuildAssistPricePush');
    } finally {
      this.requsetAssist = false;
    }
  }

  onSuccessJoinGuild = (joined?: JoinedGuild): void => {
    const { guild } = playerData;
    if (!joined || !guild) return;
    Object.assign(guild.isguild, { guildId: joined.gid, level: joined.level, name: joined.name });
    guild.guilddata = joined;
    void this.checkGuildAssistOpen(false);
  };

  onDissolveGuild = (): void => {
    const { guild } = playerData;
    if (!guild) return;
    Object.assign(guild.isguild, { guildId: 0, level: 0, name: '' });
    guild.guilddata = undefined;
    tellRed(RedPointType.guild);
    this.home.updateHomeviewBtn();
  };
}
