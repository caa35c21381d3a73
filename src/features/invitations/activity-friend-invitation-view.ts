/*
 * Shows the rewards for invited friends, and lets the player invite more and claim what is
 * reached. Opening only sends a request; the list is drawn when RED_HOMEVIEW_OTHER comes with the
 * number of the invitations. setData derives a state for each row from playerData.role and hands
 * it to a cell. After a claim the cell calls back through getGiftReturn, which notes the id and
 * draws the list again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions, HELP_VIEW_ID } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { dropItems, openHelpWindow, pick } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { requestInviteMsg } from './request-invite-msg';
import type { InviteRewardRow } from './sys-activity-invite-friend';

/** In the order of the buttons. */
const TierState = { reached: 0, open: 1, claimed: 2 } as const;
type TierState = (typeof TierState)[keyof typeof TierState];

/** A reward for so many invited friends. */
export class ActivityFriendInvitationItem extends Component {
  titLb = ref(Label);
  item = ref(PropItem);
  bar = ref(ProgressBar);
  barCurTxt = ref(Label);
  barMaxTxt = ref(Label);
  btnList = refs(Node);
  #view!: ActivityFriendInvitationView;
  #row!: InviteRewardRow;

  setData(view: ActivityFriendInvitationView, state: TierState, invited: number, row: InviteRewardRow): void {
    this.#view = view;
    this.#row = row;
    this.titLb.text = row.Name;
    const needed = row.EventConfig[1] ?? 0;
    // Capped, so that 7 friends for a reward that needs 5 read as 5/5 and the bar stays within its
    // length.
    const shown = Math.min(invited, needed);
    this.barCurTxt.text = `${shown}`;
    this.barMaxTxt.text = `/${needed}`;
    // With 3 of 5 friends the bar stands at 0.6. A reward that needs nobody counts as full, which
    // avoids dividing by zero.
    this.bar.progress = needed > 0 ? shown / needed : 1;
    this.item.setData(row.Rewards);
    // The state is also the index of its button, so the order of btnList in the prefab must match
    // TierState.
    for (const [i, button] of this.btnList.entries()) button.active = i === state;
  }

  onClickInvite(): void {
    const card = sysData.sysInvite.getInviteAd(pick(this.#row.ad) ?? 0);
    // Without a card for the picked ad no share menu opens.
    if (card) cvSdk.showShareMenu(card.name, card.adLind, card.ID);
  }

  async onClickGet(): Promise<void> {
    const { ID } = this.#row;
    const reply = await gameApi.askOnce(GameRoute.connector_playerHandler_getInviteReward, { rewardId: ID });
    if (!reply) return;
    void playerData.bag.resultData(reply.rewards);
    // The window may have closed while the server answered. The falling items need the cell, but
    // the claimed id must be noted in any case, so the call below is made without this check.
    if (this.valid) dropItems(reply.rewards, this.node, true);
    this.#view.getGiftReturn(ID);
  }
}

/** Rewards for friends who have come into the game by the player's invitation. */
export class ActivityFriendInvitationView extends HalfFullScreenView {
  content = ref(Node);
  item = ref(Prefab);

  override onLoad(): void {
    overallEventTarget.on('RED_HOMEVIEW_OTHER', this.#heard, this);
  }

  /** The list shows when the answer is there. */
  override start(): void {
    void requestInviteMsg();
  }

  #heard = ({ id }: { id: number }): void => {
    // The event also carries news of other functions, which must not redraw this list.
    if (id === Functions.INVITATIONS) this.setData();
  };

  /** What can be claimed comes first, what has been claimed last. */
  setData(): void {
    const { inviteFriendNum, inviteFriendGiftList } = playerData.role;
    const stateOf = ({ ID, EventConfig: [, needed = 0] }: InviteRewardRow): TierState => {
      // The list holds ids as strings, so a bare number would never be found in it. This comes
      // first because a claimed reward is still a reached one.
      if (inviteFriendGiftList.includes(String(ID))) return TierState.claimed;
      return needed <= inviteFriendNum ? TierState.reached : TierState.open;
    };
    const tiers = sysData.sysInvite.inviteFriendRR.map(row => ({ row, state: stateOf(row) }));
    // The numbers of TierState are the order on the screen: reached 0, open 1, claimed 2. Rows of
    // equal state keep the order of the table.
    tiers.sort((a, b) => a.state - b.state);
    showRows(this.content, this.item, tiers, ActivityFriendInvitationItem, (item, { row, state }) =>
      item.setData(this, state, inviteFriendNum, row),
    );
  }

  /** A reward has been claimed. */
  getGiftReturn(tier: number): void {
    playerData.role.inviteFriendGiftList.push(String(tier));
    if (this.valid) this.setData();
  }

  onShowHelp(): void {
    openHelpWindow(HELP_VIEW_ID.friend_invite);
  }

  override hide(): void {
    super.hide();
    // Claims made here may have changed what is left to take, so the red point is worked out again
    // on closing and sent to those who listen.
    const red = playerData.role.getRedInviteFriend();
    overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.INVITATIONS, red });
  }
}
