import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { oneAtATime } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { setNodeGray } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

const GUILD = Functions.GUILD;

/** Why the server refuses. */
const refusals = new Map([
  [671, '当前已申请进行帮助'],
  [626, '请先加入公会'],
]);

/**
 * The button with which the player asks his guild to shorten something that takes time. It stays hidden until there are
 * guilds. Its view calls `refresh` when it shows the timer, and `ask` for a tap.
 */
export class GuildHelp extends Component {
  button = ref(Node);
  /** One of `CycleOperType`: when it ends. */
  timer: number = CycleOperType.BoxUpgradeEnd;
  /** What players without a guild are told. */
  withoutGuild = '当前未加入公会，无法申请帮助';
  /** Timers for which help has been asked. */
  helpList: number[] = [];

  get #hasGuild(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(GUILD) && Boolean(playerData.guild?.isguild.guildId);
  }

  get #isAsked(): boolean {
    return this.helpList.includes(this.timer);
  }

  async refresh(): Promise<void> {
    this.node.active = sysData.sysFuncOpen.hasScreen(GUILD);
    this.#show();
    if (!this.#hasGuild) return;
    const reply = await gameApi.ask(GameRoute.connector_guildHandler_onReqHelpList, {});
    if (!reply || !this.valid) return;
    this.helpList = reply.helpList ?? [];
    this.#show();
  }

  /** The timer has ended. */
  clear(): void {
    this.helpList = [];
    this.#show();
  }

  /** A second tap while the first one is on its way would only be refused. */
  ask = oneAtATime(async () => {
    if (!sysData.sysFuncOpen.IsOpenFunction(GUILD, true)) return;
    if (!this.#hasGuild || this.#isAsked) {
      viewManage.showTips(this.#hasGuild ? '当前已申请进行帮助' : this.withoutGuild);
      return;
    }
    await gameApi.guildApi?.onReqHelp(this.timer, ({ code, data }) => {
      const refusal = refusals.get(data?.errorCode ?? 0);
      if (code === MsgCode.OK && data) {
        viewManage.showTips('请求帮助成功');
        this.helpList = [...this.helpList, this.timer];
        if (this.valid) void this.refresh();
      } else if (refusal) viewManage.showTips(refusal);
    });
  });

  #show(): void {
    setNodeGray(this.button, !this.#hasGuild || this.#isAsked);
  }
}
