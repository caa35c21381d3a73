/*
 * Shows one applicant and sends the player's answer to the server. Whatever comes of it, the row
 * then has its view load the list again, so it never removes itself.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { GuildApplicant } from '#messages/records/guild';
import { ErrorCodes, showErrorTips } from '#startup/error-utils';
import { gameApi, MsgCode } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { GUILD_DEF_CONST } from '#state/public-def/guild';
import { RedPointType } from '#state/public-def/red-points';
import { CommonHead } from '#ui/common/players/common-head';
import type { GuildHallApplicationView } from './guild-hall-application-view';

const { APPLY_OPT_0, APPLY_OPT_1 } = GUILD_DEF_CONST;

/** Somebody who wants to join. */
export class GuildHallApplicationListItem extends Component {
  icon = ref(CommonHead);
  namelabel = ref(Label);
  lvlabel = ref(Label);
  data: GuildApplicant = {};
  /**
   * Has to be set before a button is clicked, because `onclickButton` reloads through it. The
   * import is of the type alone, so the two modules don't need each other in a circle at run time.
   */
  view!: GuildHallApplicationView;

  init(applicant: GuildApplicant): void {
    const { uid, name = '', lv = 1, head, headF, roleType } = applicant;
    this.data = applicant;
    this.icon.init(uid, head, headF, roleType);
    this.namelabel.text = name;
    this.lvlabel.text = `lv.${lv}`;
  }

  async onclickButton(_event: unknown, button: string): Promise<void> {
    const { uid = 0 } = this.data;
    const opt = button === '1' ? APPLY_OPT_1 : APPLY_OPT_0;
    const { code, data } = await gameApi.guildApi.onGuildApply(uid, opt);
    if (code === MsgCode.OK) {
      // Only an acceptance changes who is in the guild; a refusal just updates the red dot.
      if (opt === APPLY_OPT_1) overallEventTarget.emit('onGuildChange');
      tellRed(RedPointType.guild);
    } else if (data)
      showErrorTips(data.errorCode, undefined, {
        [ErrorCodes.guild_full]: '公会人数已达到上限，无法同意申请',
      });
    // Also after a failure, when the list on the screen may be out of date. The view can have
    // closed during the request.
    if (this.view.valid) await this.view.init();
  }
}
