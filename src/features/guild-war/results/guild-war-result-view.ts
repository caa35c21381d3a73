/*
 * Shows how a day has ended from a result handed in by the caller, without asking the server. The
 * status of the day drives the view: it picks the banner and, as an index, the rewards taken from
 * the configuration. The best fighters are passed on to their cells in the order of the list, and
 * from here the player can go on to the ranking or the season.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { WarDayResult, WarHero } from '#messages/records/guild-war';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { GuildWarMvpItem } from './guild-war-mvp-item';

/**
 * The rewards in `initView` are picked by these numbers, so both orders have to change together.
 */
const DayStatus = { won: 1, lost: 2, bye: 3 } as const;

/** How a war day has ended for the player's guild. Its rewards come by mail. */
export class GuildWarResultView extends ViewObject {
  my_kill = ref(Label);
  score = ref(Label);
  total_score = ref(Label);
  mvp_list = refs(GuildWarMvpItem);
  win_node = ref(Node);
  lose_node = ref(Node);
  bye_node = ref(Node);
  content = ref(Node);
  dataList: readonly WarHero[] = [];
  /**
   * Holds the status of the day, which is 3 for a day without an opponent, and so is no plain yes
   * or no.
   */
  isWin = 1;

  initView(result?: WarDayResult): void {
    // Without a result the view stays as it is in the scene.
    if (!result) return;
    const { list = [], status = 0, kill = 0, roundScore = 0, totalScore = 0 } = result;
    this.dataList = list;
    this.isWin = status;
    // A cell beyond the end of the list gets undefined and leaves itself unchanged.
    for (const [i, cell] of this.mvp_list.entries()) cell.setData(i, list[i]);
    this.win_node.active = status === DayStatus.won;
    this.lose_node.active = status === DayStatus.lost;
    this.bye_node.active = status === DayStatus.bye;
    this.my_kill.text = `本场个人击败：${kill}`;
    this.score.text = changeNumToK(roundScore, 1);
    this.total_score.text = changeNumToK(totalScore, 1);
    const { VictoryReward, FailureReward, SingleDayByeBonus } = sysData.sysGuildWar.guilWardParameter;
    // The order is that of `DayStatus`: status 2, a loss, gives index 1 and so `FailureReward`. A
    // missing status is 0, which gives index -1, no rewards and none of the three banners.
    const rewards = [VictoryReward, FailureReward, SingleDayByeBonus][status - 1] ?? [];
    PropItem.showItems(this.content, rewards);
  }

  onClickDetail(): void {
    viewManage.open(DRD.viewObject.guildWarRankView);
  }

  /** To the whole season. */
  onClickSeason(): void {
    viewManage.open('view/guildWarMainView');
  }
}
