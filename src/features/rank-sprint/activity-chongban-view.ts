/*
 * Lists the sprints that run, each row with its name, days, countdown, leading rewards and red
 * dot. The view fetches the sprints when it is enabled and hands one to each
 * `ActivityChongbanItem`, which keeps the group, activity and times for later. The dot is worked
 * out again whenever the watched dots change, and a tap passes the kept values on to the sprint's
 * own page.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import type { ActivityRow } from '#features/activities/rows';
import { calendarTime } from '#startup/game-calendar';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeDayString, setSprite } from '#state/utils';
import { closeAtEnd } from '#ui/activities/activity-page';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { conditionOf, runningSprints, type Sprint } from './activity-rank-promote-data';
import type { SprintGroupRow } from './rows';

/**
 * Month and day without leading zeros, such as `3/9`.
 */
function dayText(second: number): string {
  const { month, day } = calendarTime(second);
  return `${month}/${day}`;
}

/** Rewards of a place that have room; the sprint's own page shows all. */
const SHOWN = 3;

/** A sprint that runs, with the way to its page. */
export class ActivityChongbanItem extends Component {
  bg = ref(Sprite);
  icon = ref(Sprite);
  red = ref(Node);
  /** What the first places bring, and take. */
  awards = refs(Node);
  conditions = refs(Label);
  /** The name, the days and the time that is left. */
  lbList = refs(Label);
  info: SprintGroupRow | null = null;
  ainfo: ActivityRow | null = null;
  openTime = 0;
  endTime = 0;

  override onLoad(): void {
    watchDots(this, this.setNewRed);
  }

  /**
   * May be called again for another sprint, so it sets each text, picture and reward anew.
   */
  setData({ group, activity, openTime, endTime }: Sprint): void {
    this.info = group;
    this.ainfo = activity;
    this.openTime = openTime;
    this.endTime = endTime;
    const [name, days] = this.lbList;
    name!.text = group.name;
    days!.text = `活动时间：${dayText(openTime)}-${dayText(endTime)}`;
    void setSprite(this.bg, DRD.icon.activityChongban + group.activityBg);
    void setSprite(this.icon, DRD.icon.activityIcon + activity.icon);
    for (const [i, items] of this.awards.entries()) {
      // Places count from 1 and the nodes from 0, so the first node shows place 1. Where a place
      // has no award, its condition is emptied. `conditions` needs a label for each node in
      // `awards`.
      const award = sysData.sysActRankPromote.getRankRewardByRank(group.id, i + 1);
      PropItem.showItems(items, award?.reward.slice(0, SHOWN));
      this.conditions[i]!.text = award ? conditionOf(award) : '';
    }
    this.setNewRed();
    // At the end it keeps its last text.
    const words = (left: number) => `活动倒计时：${getTimeDayString(left)}`;
    // The countdown works from this call's `endTime`, not from the field. The empty function
    // stands in for what would otherwise happen at the end.
    countDown(
      this.lbList[2]!,
      () => endTime - getSecond(),
      words,
      () => {},
    );
  }

  /**
   * An arrow function, because `watchDots` gets it without its object. It can run before
   * `setData`; the dot is then off.
   */
  setNewRed = (): void => {
    const { info, ainfo } = this;
    this.red.active = !!info && !!ainfo && playerData.actRankPromote.redActivityById(info.id, ainfo.id);
  };

  onClickBtn(): void {
    // Taken out before the view loads, so that the page opens for the sprint that was tapped even
    // if the row has been given another one meanwhile.
    const { info, ainfo, endTime } = this;
    if (!info || !ainfo) return;
    viewManage.shortLoad(DRD.viewObject.activityRankPromoteView, view => {
      // The data goes in before the page is shown. `closeAtEnd` then ties the page to the
      // activity, as its own countdown does not close it.
      view.initData(info, ainfo, endTime);
      void view.show();
      closeAtEnd(view, ainfo.id);
    });
  }
}

/** The sprints that run now. */
export class ActivityChongbanView extends HalfFullScreenView {
  scr = ref(RowList);
  /** None runs. */
  node_tips = ref(Node);

  override onEnable(): void {
    // Read once per enabling, and the same list decides both the rows and the hint that there are
    // none.
    const sprints = runningSprints();
    this.scr.showRows(sprints, ActivityChongbanItem, (item, sprint) => item.setData(sprint));
    this.node_tips.active = sprints.length === 0;
  }

  onClickShop(): void {
    sysData.sysFuncOpen.goHome(Functions.RANK_SPRINT_SHOP);
  }
}
