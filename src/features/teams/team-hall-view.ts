/*
 * Asks the server for the open teams of one kind and shows them as rows, which handle applications
 * to a single team themselves. setData fixes the kind and its custom hooks, start sends the first
 * request, and the buttons ask for a new list or for a seat in any team, each under its own pause.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import type { TeamRecord } from '#messages/records/team';
import { gameApi, MsgCode } from '#startup/game-api';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { getSecond } from '#state/utils';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { pauses } from './pauses';
import { TeamHallItem } from './team-hall-item';
import { type TeamCustomInfo, TeamHelper } from './team-helper';

/** The nearly empty teams first; of these, the newest. */
const bySize = (a: TeamRecord, b: TeamRecord): number =>
  (a.members?.length ?? 0) - (b.members?.length ?? 0) || (b.id ?? 0) - (a.id ?? 0);

/** The open teams of one kind. Modes can derive their own hall from it. */
export class TeamHallView extends ViewObject {
  svTeam = ref(ScrollView);
  pfTeam = ref(Prefab);
  nodeEmpty = ref(Node);
  teamList: TeamRecord[] = [];
  type: CommonTeamType = CommonTeamType.TeamCopy;
  customInfo: TeamCustomInfo | undefined;
  /** Server seconds from which the buttons work again. */
  refreshCDEndTime = 0;
  joinCDEndTime = 0;
  #list!: XScrollView;

  get isDispose(): boolean {
    return !this.node.valid;
  }

  override getViewName(): string {
    return 'TeamHallView';
  }

  override onLoad(): void {
    this.#list = new XScrollView(this.svTeam);
  }

  override start(): void {
    this.refreshTeamList();
  }

  override onDestroy(): void {
    this.#list.destroy();
  }

  /** Before the view is shown. */
  setData(type: CommonTeamType): void {
    // start asks with this kind; set later, it would not change the list until the next refresh.
    this.type = type;
    this.customInfo = TeamHelper.getCustomInfo(type);
  }

  refreshTeamList(): void {
    this.teamList = [];
    const { teamApi } = gameApi;
    teamApi.reqGetTeamList(playerData.teamData.serverOf(this.type), this.type, ({ code, data }) => {
      // The answer may come after the view is gone. On a failure the rows drawn earlier stay,
      // though teamList is already empty.
      if (this.isDispose || code !== MsgCode.OK) return;
      const teams = data.teamList ?? [];
      // A mode's hook may choose or order the teams itself. Without one, teams of 2, 1 and 1
      // members with ids 9, 4 and 7 come out as 7, 4, 9.
      this.teamList = this.customInfo?.funcHallTeamList?.(teams) ?? teams.sort(bySize);
      this.nodeEmpty.active = this.teamList.length === 0;
      this.#list.showRows(this.teamList, this.pfTeam, TeamHallItem, (row, team) =>
        row.setData(team, this.type, this.customInfo),
      );
    });
  }

  override refresh(): void {
    this.refreshTeamList();
  }

  btnRefreshClick(): void {
    // With a pause of 3 begun at second 100, taps are turned down before 103 and work from then
    // on. Only the button is held back: start and refresh skip this check.
    if (this.refreshCDEndTime > getSecond()) {
      this.viewManage.showTips('操作太频繁，请稍后刷新');
      return;
    }
    this.refreshCDEndTime = getSecond() + pauses().refresh;
    this.refreshTeamList();
  }

  /** Any team that has room. Its news tell whether there was one. */
  btnJoinClick(): void {
    if (this.joinCDEndTime > getSecond()) return;
    this.joinCDEndTime = getSecond() + pauses().join;
    gameApi.teamApi.reqQuickApplyTeam(playerData.teamData.serverOf(this.type), this.type);
  }
}
