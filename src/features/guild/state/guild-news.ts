import { GameRoute } from '#messages/game-route';
import { gameApi, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { __GuildPosType } from '#state/public-def/guild';
import { sysData } from '#state/sys-data';
import { helped } from '../help/helped';
import type { GuildData } from './guild-data';
import { guildAsks } from './guild-parts';

const { cy, jy } = __GuildPosType;

/** What waits in the guild; the server has to be asked for some of it. */
export class GuildNews {
  /** Members who wait for the player's help, as far as he knows. */
  helpNum: number | undefined;
  readonly #guild: GuildData;

  constructor(guild: GuildData) {
    this.#guild = guild;
  }

  /** `False` stays true while nothing is red. */
  async isRedTille() {
    const red = { False: true, unAdd: false, juanzeng: false, Add: false, help: false };
    if (!sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD)) return red;
    if (!this.#guild.isguild.guildId) {
      this.initHelpNum();
      return { ...red, False: false, unAdd: true };
    }
    red.juanzeng = playerData.cycle.getCysNum(CycleOperType.Day0_guild_donate) === 0;
    const pos = this.#guild.getSelfPos();
    if (pos && pos !== cy && pos !== jy) red.Add = await this.upApplyList();
    red.help = await this.upHelpList();
    red.False = !red.juanzeng && !red.Add && !red.help;
    return red;
  }

  /** Whether something waits in other features of the guild. */
  async hasOtherNews(): Promise<boolean> {
    return (await Promise.all(guildAsks.map(ask => ask()))).includes(true);
  }

  /** Whether somebody wants to join. */
  async upApplyList(): Promise<boolean> {
    const reply = await gameApi.ask(GameRoute.area_guildBaseHandler_onGuildApplyList, {});
    return Boolean(reply?.list?.length);
  }

  /** Whether another member waits for help. */
  async upHelpList(): Promise<boolean> {
    const reply = replyOf(await gameApi.guildApi.onHelpList());
    if (!reply) return false;
    const own = playerData.getPlayerId();
    this.helpNum = (reply.list ?? []).filter(({ help, uid }) => !help && uid !== own).length;
    return this.helpNum > 0;
  }

  getHelpNum(): number {
    return this.helpNum ?? 0;
  }

  initHelpNum(): void {
    this.helpNum = 0;
  }

  /** Shortens the timers of all members who ask for it. */
  async helpAll(): Promise<void> {
    if (helped(await gameApi.guildApi.onHelpAll())) this.initHelpNum();
  }
}
