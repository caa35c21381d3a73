/*
 * Lists the applicants that teamData holds for one kind of team, without asking the server itself.
 * Loading builds the list, setData picks the kind and draws, and later refresh events draw again
 * from the same store.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ScrollView } from '#engine/ui/scroll-view';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { TeamApplyItem } from './team-apply-item';

/** Who wants to come to the player's team. Show it, then say which one. */
export class TeamApplyView extends ViewObject {
  svApply = ref(ScrollView);
  pfApply = ref(Prefab);
  nodeEmpty = ref(Node);
  type: CommonTeamType = CommonTeamType.TeamCopy;
  #list!: XScrollView;

  override getViewName(): string {
    return 'TeamApplyView';
  }

  override onLoad(): void {
    this.#list = new XScrollView(this.svApply);
  }

  override start(): void {
    overallEventTarget.on('CommonTeamRefreshApply', this.refreshApplyList, this);
  }

  override onDestroy(): void {
    this.#list.destroy();
  }

  /**
   * Needs onLoad to have run, since drawing uses the list made there.
   */
  setData(type: CommonTeamType): void {
    this.type = type;
    this.refreshApplyList();
  }

  refreshApplyList(): void {
    // The event names no kind, so this also runs for changes in other teams. Without a team the
    // array is empty and nodeEmpty shows.
    const applies = playerData.teamData.getApply(this.type);
    this.nodeEmpty.active = applies.length === 0;
    this.#list.showRows(applies, this.pfApply, TeamApplyItem, (row, applicant) =>
      row.setData(applicant, this.type),
    );
  }
}
