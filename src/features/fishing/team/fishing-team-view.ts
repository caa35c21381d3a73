/*
 * Runs the screen where a player founds, finds or leaves a fishing team and, as its leader, sets
 * out for the pond. It has two halves: the player's own team is redrawn from playerData when team
 * events come in, while the teams of others are requested from the server, at the start, at a
 * refresh and at intervals. updateInfo renews both, updateTeamInfo only the first and without a
 * request. Replies may come after the view has closed, so valid is checked before they are drawn.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { Toggle } from '#engine/ui/toggle';
import { sendApproval } from '#features/teams/approval';
import type { TeamRecord } from '#messages/records/team';
import { gameApi, outcomeOf, replyOf } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { sysData } from '#state/sys-data';
import { showRedPoint } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { FullScreenView } from '#ui/views/full-screen-view';
import { GuideFishingTeam } from '../guide/guide-fishing-team';
import { GuideFishingId } from '../names';
import { FishingBuffDisplayCom } from '../pond/fishing-buff-display-com';
import { FishingPlayerItem } from './fishing-player-item';
import { FishingTeamItem, SIZE } from './fishing-team-item';

const { CrossFishPlay } = CommonTeamType;

/** Seconds between two looks at the teams of others. */
const LOOK = 10;

const sizeOf = ({ members = [] }: TeamRecord) => members.length;

/** Teams with room come first, and of these the fullest. */
export function byRoom(a: TeamRecord, b: TeamRecord): number {
  // If SIZE were 3, teams of 1, 3 and 2 members would come out as 2, 1, 3.
  const [isFullA, isFullB] = [sizeOf(a) >= SIZE, sizeOf(b) >= SIZE];
  if (isFullA !== isFullB) return isFullA ? 1 : -1;
  // Full teams are not compared by size. These, like teams of equal size, go by id with the higher
  // first, so the order doesn't depend on how the server listed them.
  const bySize = isFullA ? 0 : sizeOf(b) - sizeOf(a);
  return bySize || (b.id ?? 0) - (a.id ?? 0);
}

/** Where anglers meet before they go to the pond. */
export class FishingTeamView extends FullScreenView {
  comPlayer = refs(FishingPlayerItem);
  comBuff = ref(FishingBuffDisplayCom);
  svTeam = ref(ScrollView);
  pfTeam = ref(Prefab);
  nodeEmpty = ref(Node);
  toggleAudit = ref(Toggle);
  btnEnter = ref(Node);
  txtWait = ref(Node);
  nodeApply = ref(Node);
  /** 0 without a team, 1 in one. */
  comState = ref(CommonStateSwitch);
  teamList: TeamRecord[] = [];
  #list!: XScrollView;

  override getViewName(): string {
    return 'FishingTeamView';
  }

  override onLoad(): void {
    super.onLoad?.();
    this.#list = new XScrollView(this.svTeam);
  }

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('FishingTeamEnterRoom', () => this.updateTeamInfo());
    on('CommonTeamMemberEnter', ({ teamType, memberInfo }) => {
      if (teamType !== CrossFishPlay) return;
      // When it is the player who has entered, the team has to be fetched first. For anybody else,
      // redrawing from playerData is enough.
      if (memberInfo?.id === playerData.getPlayerId()) void this.#fetchOwn();
      else this.updateTeamInfo();
    });
    // Somebody leaving or a team ending can also change which teams belong in the list of others,
    // so both halves are renewed. The events after these concern the player's own team alone.
    for (const event of ['CommonTeamMemberExit', 'CommonTeamOnRelease'] as const)
      on(event, ({ teamType }) => teamType === CrossFishPlay && this.updateInfo());
    for (const event of ['CommonTeamLeaderChange', 'CommonTeamApprovalUpdate'] as const)
      on(event, ({ teamType }) => teamType === CrossFishPlay && this.updateTeamInfo());
    on('CommonTeamApplyUpdate', () => this.updateRedPoint());
    on('CommonTeamRefreshApply', () => this.updateRedPoint());
    on('FishingGetProcess', () => this.updateTeamInfo());
    this.schedule(this.#lookAgain, LOOK);
    this.updateInfo();
  }

  override onDestroy(): void {
    this.#list.destroy();
  }

  reInit(): void {
    this.updateInfo();
  }

  override refresh(): void {
    this.updateInfo();
  }

  updateInfo(): void {
    this.updateTeamInfo();
    void this.getTeamList();
  }

  updateTeamInfo(): void {
    const { fishingData, teamData } = playerData;
    const team = fishingData.teamData;
    const isLeader = teamData.isLeader(CrossFishPlay);
    // Goes through the seats, so that one without a member gets undefined and shows as empty.
    for (const [i, seat] of this.comPlayer.entries()) seat.setData(team?.members?.[i], team?.leader);
    this.comBuff.setData(team?.members?.length ?? 0);
    this.comState.state = team ? 1 : 0;
    this.toggleAudit.node.active = isLeader;
    // Without a team this compares undefined with 0, which leaves the toggle off.
    this.toggleAudit.checked = team?.approval === 0;
    // Button and waiting text never show together: the leader gets the one, anybody else the
    // other, and in the pond both are hidden.
    this.btnEnter.active = isLeader && !fishingData.isInFishPond;
    this.txtWait.active = !isLeader && !fishingData.isInFishPond;
    this.nodeApply.active = isLeader;
    this.updateRedPoint();
  }

  updateRedPoint(): void {
    showRedPoint(this.nodeApply, playerData.fishingData.helper.redPointTeam.rpAll);
  }

  async getTeamList(): Promise<void> {
    this.teamList = [];
    const teams = await this.#otherTeams();
    if (!teams || !this.valid) return;
    // A full renewal sorts all teams afresh, whereas #lookAgain holds on to the places of those
    // already shown.
    this.teamList = teams.sort(byRoom);
    this.#showTeams();
  }

  /** No news tell of others' teams. Those shown keep their places, as the player may be about to tap. */
  #lookAgain = async (): Promise<void> => {
    const teams = await this.#otherTeams();
    if (!teams || !this.valid) return;
    // Takes the new records in the old order; a team that is gone yields an empty array, which
    // flatMap drops. With 5, 8, 3 shown and 3, 9, 5 received, this gives 5, 3, and 9 follows at
    // the end.
    const known = this.teamList.flatMap(({ id }) => teams.find(team => team.id === id) ?? []);
    // includes compares by identity, which works because known holds the very objects found in
    // teams.
    this.teamList = [...known, ...teams.filter(team => !known.includes(team)).sort(byRoom)];
    this.#showTeams();
  };

  /**
   * The callers tell two results apart: undefined, for a request without a reply, makes them stop
   * before drawing, while an empty array is drawn as an empty list.
   */
  async #otherTeams(): Promise<TeamRecord[] | undefined> {
    const { fishingData } = playerData;
    // New players found a team of their own.
    if (fishingData.checkIsGuide(GuideFishingId.Start, 'FishingTeamView.getTeamList')) return [];
    const reply = replyOf(await gameApi.teamApi.reqGetTeamList(fishingData.serverId, CrossFishPlay));
    return reply && (reply.teamList ?? []).filter(({ id = 0 }) => !fishingData.isMyTeam(id));
  }

  #showTeams(): void {
    this.nodeEmpty.active = this.teamList.length === 0;
    this.#list.showRows(this.teamList, this.pfTeam, FishingTeamItem, (row, team) => row.setData(team));
  }

  async #fetchOwn(): Promise<void> {
    // Waits for the fetch, since updateInfo draws from playerData and would otherwise show the
    // state from before.
    await playerData.teamData.reqSelfTeam(CrossFishPlay, playerData.fishingData.serverId);
    if (this.valid) this.updateInfo();
  }

  async btnCreateClick(): Promise<void> {
    const { fishingData } = playerData;
    // Checked first, so that outside the hours neither the guide nor a request is started.
    if (!fishingData.isInFishingTime) {
      const [from, to] = sysData.sysFishing.fishParameter.actTime;
      this.viewManage.showTips(`活动时间为${from}点-${to}点`);
      return;
    }
    // When the guide takes over the tap, no team is requested here.
    if (this.getComponent(GuideFishingTeam)?.exeGuideJoin()) return;
    const result = await gameApi.teamApi.reqCreateTeam(fishingData.serverId, CrossFishPlay);
    // The reply itself isn't drawn; the new team is fetched and then shown.
    if (outcomeOf(result) === 'done') await this.#fetchOwn();
  }

  /** To the pond, with whoever is there. */
  async btnEnterClick(): Promise<void> {
    // A refusal is answered with the opening hours; other outcomes show nothing here.
    if ((await playerData.fishingData.startTeam(0)) === 'refused') {
      const [from, to] = sysData.sysFishing.fishParameter.actTime;
      this.viewManage.showTips(`活动时间为${from}点-${to}点`);
    }
  }

  btnApplyClick(): void {
    this.viewManage.open('view/fishing/apply_view');
  }

  toggleAuditClick(): void {
    void sendApproval(this.toggleAudit, playerData.fishingData.serverId, CrossFishPlay);
  }

  async btnExitClick(): Promise<void> {
    // Nothing is redrawn here: the view changes when CommonTeamMemberExit or CommonTeamOnRelease
    // comes in.
    await gameApi.teamApi.reqExitTeam(playerData.fishingData.serverId, CrossFishPlay);
  }
}
