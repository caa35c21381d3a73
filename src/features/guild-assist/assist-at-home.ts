import { Component } from '#engine/component';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';

/** Each day the guild bargains for something else and others can be invited, and whoever leaves it bargains no more. */
export class AssistAtHome extends Component {
  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    for (const event of ['KickOutGuild', 'DissolveGuild'] as const)
      on(event, () => playerData.guildAssist.forget());
    on('updateDayAlarmClock', () => {
      void playerData.guildAssist.checkGuildAssistOpen(true);
      if (playerData.guild.isguild.guildId) playerData.guildAssist.getGuildAssistFightInfo();
    });
  }
}
