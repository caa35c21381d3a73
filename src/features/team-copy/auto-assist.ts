/*
 * Shows a guild member a switch for being taken along in the team copy, and keeps it equal to what
 * the server reports. Showing it asks for the setting; a click sends the wish and puts the switch
 * back until the reply is there. Both paths end in #show, and both keep the reply in
 * playerData.guildAssist where that exists.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Toggle } from '#engine/ui/toggle';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { playerData } from '#state/player-data';
import { FubenType } from '#state/public-def/copies';
import { Functions } from '#state/public-def/functions';
import { AUTO_ASSIST_NOTICED } from '#state/public-def/guild';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getLocalStorage, setLocalStorage, showRedPoint } from '#state/utils';

const copyType = FubenType.team;

/** Lets the members of the player's guild take him along when he is away. */
export class AutoAssist extends Component {
  toggle = ref(Toggle);

  override start(): void {
    this.refresh();
  }

  refresh(): void {
    const isMember =
      sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD) && !!playerData.guild.isguild.guildId;
    this.node.active = isMember;
    if (isMember) void this.#initMyAutoAssist();
  }

  async #initMyAutoAssist(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.area_guildHelperHandler_getSelfInfo, { copyType });
    const { guildAssist } = playerData;
    if (guildAssist && reply) guildAssist.assistFight = reply;
    // The reply is stored before this check, so it is kept even if the component has gone while
    // waiting; only its nodes must not be touched any more.
    if (!this.valid) return;
    this.#show((reply ?? guildAssist?.assistFight)?.autoAssist);
    if (!reply) return;
    // The dot needs both: the switch is off, and no click has yet written AUTO_ASSIST_NOTICED.
    // Without a reply it stays as it was.
    showRedPoint(this.node, !this.toggle.checked && !getLocalStorage(AUTO_ASSIST_NOTICED));
  }

  #show(autoAssist = 0): void {
    this.toggle.checked = autoAssist === 1;
  }

  async onClickAutoAssist(): Promise<void> {
    // By now `checked` holds the new wish: a click from off to on gives 1, and the switch then
    // goes back to off until the reply says 1. If no reply comes, it stays at the old value.
    const wanted = Number(this.toggle.checked);
    // It shows what the server knows.
    this.toggle.checked = wanted === 0;
    setLocalStorage(AUTO_ASSIST_NOTICED, '1');
    showRedPoint(this.node, false);
    tellRed(RedPointType.guild);
    const body = { copyType, autoAssist: wanted };
    const reply = await gameApi.ask(GameRoute.area_guildHelperHandler_setAutoPlayerHelper, body);
    if (!reply) return;
    // Merges into the stored record, so whoever holds it sees the change; without a record the
    // reply goes into a throwaway object and only the switch shows it.
    Object.assign(playerData.guildAssist?.assistFight ?? {}, reply);
    if (this.valid) this.#show(reply.autoAssist);
  }
}
