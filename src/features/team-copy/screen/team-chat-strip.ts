/*
 * Keeps the last message of the team's chat on a single line. Enabling subscribes to `ChatUpdate`,
 * puts a placeholder in place and then asks for the team's broadcasts. The last stored record goes
 * through the same private method as each new one, so both are filtered and drawn alike.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { Sprite } from '#engine/ui/sprite';
import { teamChannel } from '#features/teams/kinds';
import type { ChatRecord } from '#messages/records/chat';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { writeLine } from '#ui/home/info/chat-bar';
import { chatLineOf } from '#ui/home/info/chat-line';
import { viewManage } from '#ui/views/view-manage';

const CHANNEL = teamChannel(CommonTeamType.TeamCopy);

/** What was said last in the team, and the way into its chat. */
export class TeamChatStrip extends Component {
  line = ref(RichText);
  face = ref(Sprite);

  /** It shows as long as the player is in a team. */
  override onEnable(): void {
    overallEventTarget.on('ChatUpdate', this.#show, this);
    this.line.text = '和队友说点什么吧';
    this.face.node.active = false;
    playerData.teamData.getTeamBroadcasts(CommonTeamType.TeamCopy, ({ data }) => {
      const last = data.records.at(-1);
      if (last) this.#show(last);
    });
  }

  override onDisable(): void {
    overallEventTarget.offOwner(this);
  }

  #show(message: ChatRecord): void {
    // A record of another type makes `line` false, and one that yields no chat line ends here too.
    // The strip then keeps what it showed before.
    const line = message.type === CHANNEL && chatLineOf(message);
    if (line) writeLine(line, this.line, this.face);
  }

  onClickChat(): void {
    viewManage.shortLoad(DRD.viewObject.chatView, view => {
      view.show();
      // The same channel by which the strip filters, so the chat opens on the messages seen here.
      view.initView(CHANNEL);
    });
  }
}
