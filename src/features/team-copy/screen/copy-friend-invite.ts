/*
 * Lists the online friends who could join the team of the copy and sends an invitation to the one
 * tapped. The friends are fetched once at the start; after that the list is drawn again each
 * second from the stored answer, without those who are already members. Rows receive the view's
 * own invite function and call it with their friend. A sent invitation is noted in copyData, and
 * the next drawing reads it there to grey the button.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { RichText } from '#engine/ui/rich-text';
import { FriendRow } from '#features/friends/cells/friend-row';
import { teamKinds } from '#features/teams/kinds';
import type { FriendEntry } from '#messages/records/friend';
import { gameApi, replyOf } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { ChannelType } from '#state/public-def/chat';
import { CommonTeamType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { setNodeGray } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { allowInvitation, invitation } from '../team-actions';

const { TeamCopy } = CommonTeamType;
const TEAM_SIZE = teamKinds[TeamCopy].size;

/** A friend who can be asked to come along. */
export class InviteFriendItem extends FriendRow {
  btnInvite = ref(Button);
  invite: ((friend: FriendEntry) => Promise<void>) | null = null;

  setData(friend: FriendEntry, invite: (friend: FriendEntry) => Promise<void>): void {
    this.show(friend);
    this.invite = invite;
    const isAsked = playerData.copyData.isHasInvite(this.playerId);
    // Both states are written on each drawing, so a greyed button comes back once copyData no
    // longer reports the invitation.
    this.btnInvite.interactable = !isAsked;
    setNodeGray(this.btnInvite.node, isAsked);
  }

  async onClickInvite(): Promise<void> {
    await this.invite?.(this.data);
  }
}

/** Asks friends into the team of the copy. The invitation comes to them as a private message. */
export class CopyFriendInvite extends ViewObject {
  content = ref(RowList);
  empty_node = ref(Node);
  invite_num = ref(RichText);
  #level = 1;
  /** Until the answer is there, nobody knows who is online. */
  #friends: FriendEntry[] | undefined;

  setData(level: number): void {
    this.#level = level;
  }

  override async start(): Promise<void> {
    this.#refresh();
    this.schedule(this.#refresh, 1);
    const reply = replyOf(await gameApi.friendApi.getOnlineFriends());
    // A failed answer leaves the friends undefined, so the empty sign stays hidden. The view may
    // also have closed during the wait.
    if (!reply || !this.valid) return;
    this.#friends = reply.list ?? [];
    this.#refresh();
  }

  /** Also when a pause is over, or somebody has come. */
  #refresh = (): void => {
    // Without a team this is empty, and the test below then holds for all friends.
    const members = playerData.teamData.getTeam(TeamCopy)?.members ?? [];
    const others = (this.#friends ?? []).filter(({ showInfo }) =>
      members.every(({ id }) => id !== showInfo?.id),
    );
    this.empty_node.active = this.#friends !== undefined && others.length === 0;
    // The player counts even without a team: Math.max(1, 0) shows 1.
    this.invite_num.text = `队伍人数：${Math.max(1, members.length)}/${TEAM_SIZE}`;
    this.content.showRows(others, InviteFriendItem, (row, friend) => row.setData(friend, this.#invite));
  };

  #invite = async ({ showInfo }: FriendEntry): Promise<void> => {
    const { copyData } = playerData;
    const { id = 0, serverId = 0 } = showInfo ?? {};
    if (!copyData.enableInvite()) {
      this.viewManage.showTips(`${copyData.inviteCD}秒后可再次邀请`);
      return;
    }
    // Only 'done' leads to a message; 'refused' gives a tip first, and other outcomes end
    // silently.
    const outcome = await allowInvitation(this.#level, id, serverId);
    if (outcome === 'refused') this.viewManage.showTips('队伍已满');
    if (outcome !== 'done') return;
    copyData.setInvite(id);
    sysData.sysChat.sendCopyTeamInviteMsg(ChannelType.SINGLE, id, invitation(this.#level));
    this.viewManage.showTips('已发送邀请');
    // Noting the invitation above must come first, as this drawing reads it.
    if (this.valid) this.#refresh();
  };
}
