import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { checkedText } from '#ui/common/chat/checked-text';
import { isInTeam } from './own-team';

/** Lets the player talk to his team during the fight, which hides the window of the chat. */
export class FightTalk extends Component {
  line = ref(Node);
  editBox = ref(EditBox);

  override onLoad(): void {
    this.node.active = isInTeam();
    this.line.active = false;
    this.editBox.node.on('text-entered', () => void this.onClickSend(), this);
  }

  onClickTalk(): void {
    this.line.active = !this.line.active;
  }

  /** It comes back to him as to all others, and flies across the screen. */
  async onClickSend(): Promise<void> {
    const text = await checkedText(this.editBox.text);
    if (!this.valid || text.trim() === '') return;
    this.editBox.text = '';
    this.line.active = false;
    void playerData.teamData.sendTeamBroadcast(CommonTeamType.TeamCopy, text);
  }
}
