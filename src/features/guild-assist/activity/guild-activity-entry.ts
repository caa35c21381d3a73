/*
 * Shows the entry to the guild activity while its function is open, and a red dot on it when there
 * is something to see there. Both are worked out anew whenever the component is enabled and on
 * three events, so that the entry follows changes without being reopened.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';

/** On the grounds of the guild: the way to what makes it active. */
export class GuildActivityEntry extends Component {
  entry = ref(Node);

  override onLoad(): void {
    for (const event of ['GuildAssistStateChange', 'TaskUpdate', 'GuildLvChange'] as const)
      overallEventTarget.on(event, this.#showDot, this);
  }

  override onEnable(): void {
    this.#showDot();
  }

  /**
   * An arrow function keeps this when the event target calls it.
   */
  #showDot = (): void => {
    this.entry.active = sysData.sysFuncOpen.IsOpenFunction(Functions.GUILD_BARGAIN);
    showRedPoint(this.entry, playerData.guildAssist.getActivityRed());
  };

  onClick(): void {
    viewManage.open('view/guildActivityView');
  }
}
