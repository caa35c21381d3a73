import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { escapeRichText } from '#engine/ui/rich-text-parse';
import { teamChannel } from '#features/teams/kinds';
import type { ChatRecord } from '#messages/records/chat';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { colors } from '#ui/theme';
import { viewManage } from '#ui/views/view-manage';

const CHANNEL = teamChannel(CommonTeamType.TeamCopy);

/** What was said last in the team, and the way into its chat. */
export class TeamChatStrip extends Component {
  line = ref(RichText);

  /** It shows as long as the player is in a team. */
  override onEnable(): void {
    overallEventTarget.on('ChatUpdate', this.#show, this);
    this.line.text = '和队友说点什么吧';
    playerData.teamData.getTeamBroadcasts(CommonTeamType.TeamCopy, ({ data }) => {
      const last = data.records.at(-1);
      if (last) this.#show(last);
    });
  }

  override onDisable(): void {
    overallEventTarget.offOwner(this);
  }

  #show({ type, content, voice, showInfo }: ChatRecord): void {
    if (type !== CHANNEL) return;
    const said = content || (voice ? '语音' : '');
    this.line.text = `<color=${colors.link}>【队伍】</color>${escapeRichText(`${showInfo?.name ?? ''}：${said}`)}`;
  }

  onClickChat(): void {
    viewManage.shortLoad(DRD.viewObject.chatView, view => {
      view.show();
      view.initView(CHANNEL);
    });
  }
}
