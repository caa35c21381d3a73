import { Component } from '#engine/component';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';

/** Follows the player into his guild and out of it, and knows what it bargains for. */
export class AssistAtHome extends Component {
  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('SuccessJoinGuild', () => void playerData.guildAssist.checkGuildAssistOpen(false));
    for (const event of ['KickOutGuild', 'DissolveGuild'] as const)
      on(event, () => playerData.guildAssist.forget());
    on('updateDayAlarmClock', () => void playerData.guildAssist.checkGuildAssistOpen(true));
  }

  override start(): void {
    void playerData.guildAssist.checkGuildAssistOpen(false);
  }
}
