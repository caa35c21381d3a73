/*
 * Lets the player ask the guild for help with the running level-up, and greys the button when
 * there is no guild or help has already been asked. `refresh` fetches the list of timers with a
 * request, `ask` adds one by way of the server, and `clear` empties the list when the level-up
 * ends. The greying is derived from that list and from the guild whenever the button is drawn.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { setNodeGray } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { RUNNING } from '../role/role-box';

const { BoxUpgradeEnd } = CycleOperType;
const GUILD = Functions.GUILD;

/** Why the server refuses. */
const refusals = new Map([
  [671, '当前已申请进行帮助'],
  [626, '请先加入公会'],
]);

/** The button with which the player asks his guild to shorten the level-up. It stays hidden until there are guilds. */
export class GuildHelp extends Component {
  button = ref(Node);
  /** Timers for which help has been asked. */
  helpList: number[] = [];

  get #hasGuild(): boolean {
    return sysData.sysFuncOpen.IsOpenFunction(GUILD) && Boolean(playerData.guild?.isguild.guildId);
  }

  get #isGrey(): boolean {
    return !this.#hasGuild || this.helpList.includes(BoxUpgradeEnd);
  }

  async refresh(): Promise<void> {
    this.node.active = sysData.sysFuncOpen.hasScreen(GUILD);
    // Draws from what is already known, so the button is right while the answer is awaited or if
    // none comes.
    this.#show();
    if (!this.#hasGuild) return;
    const reply = await gameApi.ask(GameRoute.connector_guildHandler_onReqHelpList, {});
    if (!reply) return;
    this.helpList = reply.helpList ?? [];
    // The level-up may have ended during the wait; the button is then left as `clear` drew it.
    if (this.valid && playerData.role._roleData.boxUpStage === RUNNING) this.#show();
  }

  /** The level-up is over. */
  clear(): void {
    this.helpList = [];
    this.#show();
  }

  ask(): void {
    if (!sysData.sysFuncOpen.IsOpenFunction(GUILD, true)) return;
    if (this.#isGrey) {
      viewManage.showTips(this.#hasGuild ? '当前已申请进行帮助' : '当前未加入公会，无法申请帮助');
      return;
    }
    gameApi.guildApi?.onReqHelp(BoxUpgradeEnd, ({ code, data }) => {
      // Without an error code the lookup uses 0, which the map does not hold. Codes unknown to it
      // bring no tip.
      const refusal = refusals.get(data?.errorCode ?? 0);
      if (code === MsgCode.OK && data) {
        viewManage.showTips('请求帮助成功');
        void this.refresh();
      } else if (refusal) viewManage.showTips(refusal);
    });
  }

  #show(): void {
    setNodeGray(this.button, this.#isGrey);
  }
}
