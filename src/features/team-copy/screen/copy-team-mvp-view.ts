/*
 * Ranks the winners by damage and shows up to three of them, each on a stone. The view sorts the
 * fight records and hands each stone its place, its record and the member list; the stone finds
 * its member there by id, to learn server and friendship. Closing the view makes the team screen
 * beneath it active again.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Button } from '#engine/ui/button';
import { Label } from '#engine/ui/label';
import type { CopyEndReply } from '#features/copies/copy-api';
import type { TeamScreen } from '#features/copies/rewards/copy-reward-view';
import { gradeName } from '#features/copies/rewards/grades';
import type { FighterRecord } from '#messages/records/fight-record';
import type { TeamMemberInfo } from '#messages/records/team';
import { gameApi } from '#startup/game-api';
import { PlayerData, playerData } from '#state/player-data';
import { loadUIRole, setNodeGray } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';

/** Ids up to here are no players. */
const LAST_RESERVED = 1000;

const FRIEND = 1;

/** One of those who have won, on his stone. */
export class CopyPlayerMvp extends Component {
  node_mvp = ref(Node);
  btn_add = ref(Button);
  model_node = ref(Node);
  txt_name = ref(Label);
  txt_level = ref(Label);
  data: FighterRecord = {};
  #serverId = 0;

  initData(place: number, record: FighterRecord, memberList: readonly TeamMemberInfo[]): void {
    const { id = 0, level = 1, name = '', role_type = 1, skins } = record;
    // Who has left the team since is not found. His server is then 0, and the info request would
    // carry that 0.
    const member = memberList.find(each => each.id === id);
    this.data = record;
    this.#serverId = member?.serverId ?? 0;
    this.txt_level.text = `Lv.${level}`;
    this.txt_name.text = name;
    this.node_mvp.active = place === 0;
    const isNeighbour = this.#serverId === playerData.role._roleData.serverId;
    // Set after data and #serverId, which it reads. The button shows only for another player of
    // the same server who is not yet a friend.
    this.btn_add.node.active = this.#isOther && isNeighbour && member?.friendType !== FRIEND;
    void loadUIRole(PlayerData.getOtherPlayerModel(role_type, skins), this.model_node);
  }

  get #isOther(): boolean {
    const { id = 0 } = this.data;
    // A missing id counts as 0 and so as reserved: 1000 is no player, 1001 is one.
    return id > LAST_RESERVED && id !== playerData.getPlayerId();
  }

  addFriend(): void {
    gameApi.friendApi.addFriend(JSON.stringify([this.data.id]), () => {});
    // Locked at once, without waiting for the answer, so a second tap sends nothing.
    this.btn_add.interactable = false;
    setNodeGray(this.btn_add.node, true);
  }

  onClickInfo(): void {
    if (this.#isOther) gameApi.setApi.getPlayerDetailInfo(this.data.id!, this.#serverId);
  }
}

/** Who has done most for the victory of a team. */
export class CopyTeamMvpView extends ViewObject {
  /** The grade. */
  img_score = ref(Label);
  /** The best stands in the middle. */
  node_list = refs(CopyPlayerMvp);
  copyTeamView: TeamScreen | null = null;

  override getViewName(): string {
    return 'CopyTeamMvpView';
  }

  initData(
    fightList: readonly FighterRecord[],
    { scoreLevel }: CopyEndReply,
    memberList: readonly TeamMemberInfo[],
    teamView: TeamScreen | null,
  ): void {
    // Kept before the return on an empty list, because close needs it even then.
    this.copyTeamView = teamView;
    if (fightList.length === 0) return;
    // Damage comes as text. Missing or unreadable text gives 0, so the sort never meets NaN.
    const damageOf = ({ fightScore = '0' }: FighterRecord) => Number.parseInt(fightScore, 10) || 0;
    const places = [...fightList].sort((a, b) => damageOf(b) - damageOf(a));
    const [left, middle, right] = this.node_list;
    // Place 0 goes to the middle, 1 to the left, 2 to the right; a stone without a record is
    // hidden.
    for (const [place, stone] of [middle, left, right].entries()) {
      const record = places[place];
      stone!.node.active = !!record;
      if (record) stone!.initData(place, record, memberList);
    }
    this.img_score.text = gradeName(scoreLevel);
  }

  noClose(): void {
    this.close();
  }

  /** Also when the next fight begins: the screen under it is never lost. */
  override close(): void {
    super.close();
    // The screen may have been destroyed in the meantime.
    if (this.copyTeamView?.node.valid) this.copyTeamView.node.active = true;
  }
}
