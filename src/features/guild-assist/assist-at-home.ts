import { Component } from '#engine/component';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';

/** Each guild bargains for something else each day, and lends other helpers; whoever leaves it bargains no more. */
export class AssistAtHome extends Component {
  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    for (const event of ['KickOutGuild', 'DissolveGuild'] as const)
      on(event, () => playerData.guildAssist.forget());
    for (const event of ['SuccessJoinGuild', 'updateDayAlarmClock'] as const)
      on(event, () => {
        void playerData.guildAssist.checkGuildAssistOpen(true);
        if (playerData.guild.isguild.guildId) playerData.guildAssist.getGuildAssistFightInfo();
      });
  }
}
