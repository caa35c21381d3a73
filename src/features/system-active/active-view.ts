/*
 * Runs the page of one event. init only notes the activity; refresh fetches a missing record,
 * leaves if the event is over, and otherwise draws days, rewards, gift and ranking. The parts
 * share #day, where 0 means that none is chosen yet and refresh is to take the present one. A
 * changed record or a new day leads back into the same drawing. The end, found by refresh or by
 * the countdown, closes the page once. The ranking window borrows functions of this page for its
 * data.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { takeReward } from '#features/activities/records';
import type { ActiveScoreRow } from '#features/activities/rows';
import { gameApi } from '#startup/game-api';
import { groupOf } from '#state/activities';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { SystemActiveType } from '#state/public-def/activities';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { changeNumToK, getSecond, setSprite, showRedPoint } from '#state/utils';
import { askToClose } from '#ui/activities/activity-page';
import type { TopList } from '#ui/common/ranks/common-d-rank-view';
import { countDown } from '#ui/kit/count-down';
import { RowList } from '#ui/kit/row-list';
import { HomeEnterViewObject } from '#ui/views/home-enter-view-object';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { tasksOf } from './active-data';
import { ActivityActiveItem } from './active-item';
import { DayGift } from './day-gift';

/** Where the systems are used. */
const systems: Record<number, FunctionOpenId> = {
  [SystemActiveType.homeReap]: Functions.MANOR,
  [SystemActiveType.fish]: Functions.FISHING,
  [SystemActiveType.homeResBox]: Functions.MINE,
  [SystemActiveType.strengthen]: Functions.STRENGTHENING,
};

/** Places in the ranking. */
const PLACES = 50;
/** Of an event whose end is not known. */
const SOME_TIME = 1440;

/** Chooses a day of the event. */
export class ActiveDayButton extends Component {
  text = ref(Label);
  chosen = ref(Node);
  /**
   * Set by the page at each draw of the days; until then a tap does nothing.
   */
  choose: () => void = () => {};

  onclickDay(): void {
    this.choose();
  }
}

/** An event that pays for the use of one system: rewards for each day's score, and a ranking. */
export class ActivityActiveView extends HomeEnterViewObject {
  title = ref(Label);
  countDown = ref(Label);
  banner = ref(Sprite);
  detailBtn = ref(Node);
  days = ref(RowList);
  tasks = ref(RowList);
  gift = ref(DayGift);
  rankItems = ref(Node);
  scoreTxt = ref(Label);
  rankTxt = ref(Label);
  actId = 0;
  /** The chosen one. */
  #day = 0;
  #isOver = false;

  override onLoad(): void {
    watchDots(this, this.#showDays);
    overallEventTarget.on('ActivityRecordChange', this.#recordChanged, this);
    // A new day drops the player's choice, so that the page moves on to the day that has begun.
    overallEventTarget.on('updateDayAlarmClock', this.showToday, this);
  }

  override init(_parentActId: number, actId: number): void {
    this.actId = actId;
  }

  get #group() {
    return sysData.sysActivity.activeActivityMap.get(groupOf(this.actId));
  }

  /** Draws everything, with the present day in front. */
  showToday(): Promise<void> {
    // With 0 here, the assignment in refresh takes the present day.
    this.#day = 0;
    return this.refresh();
  }

  /** The day that the player has chosen stays. */
  override async refresh(): Promise<void> {
    const { activityActiveData, activityData } = playerData;
    const { name = '', iconText = name } = sysData.sysActivity.activityConfigs.get(this.actId) ?? {};
    this.title.text = iconText;
    if (!activityActiveData.getActiveData(this.actId)) {
      const record = await gameApi.activityApi.requestActivityData(this.actId);
      // The page may have been closed while the request was under way.
      if (!this.valid) return;
      // An event without a record is treated like one that has ended.
      if (!record) {
        void this.#end();
        return;
      }
    }
    const end = activityData.activityTimeMap.get(this.actId) ?? getSecond() + SOME_TIME;
    // With the midnight that ends it there is no further day to be drawn.
    if (end <= getSecond()) {
      void this.#end();
      return;
    }
    // Only 0 is replaced, so a day chosen earlier survives each refresh.
    this.#day ||= activityActiveData.getActiveDay(this.actId);
    if (this.#group) void setSprite(this.banner, DRD.icon.activityActive + this.#group.banner);
    this.#draw();
    countDown(
      this.countDown,
      () => end - getSecond(),
      undefined,
      () => void this.#end(),
    );
  }

  #recordChanged = (actId: number): void => {
    // While #day is 0, refresh has not come to its drawing yet and will do it itself.
    if (actId === this.actId && this.#day > 0) this.#draw();
  };

  #draw(): void {
    this.#showDays();
    this.refreshActiveScoreTask();
    void this.refreshActiveRankInfo();
  }

  // The end

  async #end(): Promise<void> {
    // Several refreshes and the countdown can all arrive here; the flag lets the list be requested
    // and the page be closed a single time.
    if (this.#isOver) return;
    this.#isOver = true;
    // Awaited so that HomeEnterUpdate goes out after the list request and not before it.
    await playerData.activityData.activityListView?.requestActivityList();
    overallEventTarget.emit('HomeEnterUpdate');
    askToClose(this._homeEnterView ?? this);
  }

  // Rewards of a day

  #showDays = (): void => {
    const { activityActiveData } = playerData;
    // The dots can call this at a time when refresh does not have the record yet.
    if (!activityActiveData.getActiveData(this.actId)) return;
    const today = activityActiveData.getActiveDay(this.actId);
    // Several rewards share a day, so the Set leaves one button for each: 1, 1, 2, 2, 3 becomes 1,
    // 2, 3.
    const days = [...new Set(tasksOf(this.actId).map(({ day }) => day))];
    this.days.showRows(days, ActiveDayButton, (button, day) => {
      button.text.text = `第${day}天`;
      button.text.node.opacity = day > today ? 120 : 255;
      button.chosen.active = day === this.#day;
      // Set anew at each draw, so that a tap picks the day which the button shows now.
      button.choose = () => this.onclickDayBtn(null, day);
      showRedPoint(button.node, activityActiveData.checkDayActiveTaskRed(this.actId, day));
    });
    showRedPoint(this.detailBtn, activityActiveData.checkActiveDetailRed(this.actId));
  };

  onclickDayBtn(_event: unknown, day: number): void {
    // The day must be set first, because both drawings below read it. The ranking does not depend
    // on the day and is not requested again.
    this.#day = day;
    this.#showDays();
    this.refreshActiveScoreTask();
    this.tasks.scrollToTop();
  }

  refreshActiveScoreTask(): void {
    const { activityActiveData } = playerData;
    const statusOf = (row: ActiveScoreRow) => activityActiveData.getActiveTaskStatus(this.actId, row);
    const rows = tasksOf(this.actId).filter(({ day }) => day === this.#day);
    // Rows follow the numeric order of their status. The sort is stable, so rows of equal status
    // stay in the order in which tasksOf gives them.
    const sorted = rows.toSorted((a, b) => statusOf(a) - statusOf(b));
    this.tasks.showRows(sorted, ActivityActiveItem, (item, row) => item.init(row, this));
    const today = activityActiveData.getActiveDay(this.actId);
    const gifts = sysData.sysActivity.ActiveActivityGiftMap.get(groupOf(this.actId)) ?? [];
    // The gift belongs to today even while another day is chosen. If today has none, undefined
    // hides it.
    this.gift.show(gifts.find(({ day }) => day === today));
  }

  /** The new record draws the page anew. */
  async getActiveTaskReward({ id }: ActiveScoreRow): Promise<void> {
    const rewards = await takeReward(this.actId, 1, id);
    if (rewards) playerData.activityActiveData.updateActiveRedPoint(this.actId);
  }

  // Ranking

  async refreshActiveRankInfo(): Promise<void> {
    const { rankRewardShow = [] } = this.#group ?? {};
    PropItem.showItems(this.rankItems, rankRewardShow);
    this.scoreTxt.text = `积分：${changeNumToK(this.getSelfScore(), 1)}`;
    // Only selfRank is needed here, so the range is kept to the single position 0.
    const ranking = await this.getTopList(0, 0, 0);
    // A rank of 0 or none at all reads as 未上榜.
    if (ranking && this.valid) this.rankTxt.text = `排名：${ranking.selfRank || '未上榜'}`;
  }

  /** Positions count from 0. Places that nobody has reached show what they take. */
  getTopList = async (_type: number, startPos: number, endPos: number): Promise<TopList | undefined> => {
    const reply = await gameApi.activityApi.onRankGet(this.actId, startPos, endPos + 1);
    // Without a reply there is no ranking at all, whereas a reply without a list still yields
    // places to show.
    if (!reply) return undefined;
    const entries = reply.list ?? [];
    // endPos is included and the range is cut at PLACES: 40 to 59 gives min(60, 50) - 40 = 10
    // places, the ranks 41 to 50. A start beyond the last place gives 0, not a negative length.
    const count = Math.max(0, Math.min(endPos + 1, PLACES) - startPos);
    const places = Array.from({ length: count }, (_, i) => startPos + i + 1);
    const list = places.map(rank => {
      // Entries are matched by the rank in valueStr, not by their position in the reply. A rank
      // without an entry gets the id -1 and the least score of its band, such as 800 for rank 7.
      const entry = entries.find(({ valueStr }) => Number(valueStr) === rank);
      return entry ?? { id: -1, value: this.#bandOf(rank)?.minScore ?? 0 };
    });
    return { list, totalLen: PLACES, selfRank: reply.selfRank };
  };

  /**
   * An arrow function, like its neighbours, because onclickRank copies it to another view, where a
   * plain method would lose this page as its this.
   */
  getSelfScore = (): number => playerData.activityActiveData.getActiveData(this.actId)?.score ?? 0;

  getRankRewardRef = (_type: number, rank: number) => this.#bandOf(rank)?.reward;

  getRewardRef = () =>
    this.#bands.map(({ rankMin, rankMax, reward }) => ({ section: [rankMin, rankMax] as const, reward }));

  get #bands() {
    return sysData.sysActivity.activeActivityRankMap.get(groupOf(this.actId)) ?? [];
  }

  #bandOf(rank: number) {
    // Both ends belong to a band: rank 10 lies in 4 to 10, rank 11 in 11 to 50. A rank outside all
    // bands gives undefined.
    return this.#bands.find(({ rankMin, rankMax }) => rankMin <= rank && rank <= rankMax);
  }

  onclickRank(): void {
    viewManage.shortLoad(DRD.viewObject.commonDetailRankView, async view => {
      const { getTopList, getSelfScore, getRankRewardRef, getRewardRef } = this;
      const unit = this.#group?.rankName ?? '积分';
      // The view must have its sources of data before show; its title and init follow once show is
      // done.
      Object.assign(view, { getTopList, getSelfScore, getRankRewardRef, getRewardRef, unit });
      view.toggleName = ['公会排行', '排行榜', '公会奖励', '排行奖励'];
      // JavaScript fills in the unit but leaves #{1} in the text as it stands, for example
      // 强化积分达到#{1}.
      view.conditionTxt = `上榜条件：\n${unit}达到#{1}`;
      await view.show();
      view.title.text = this.title.text;
      view.init(true, true);
    });
  }

  // Ways

  onclickDetail(): void {
    viewManage.shortLoad('view/activity/active/active_detail', view => {
      view.show();
      view.init(groupOf(this.actId), this);
      this.#showDays();
    });
  }

  onclickGoto(): void {
    const system = this.#group?.activityType ?? 0;
    // A type that systems does not list leads nowhere.
    if (systems[system]) sysData.sysFuncOpen.goHome(systems[system]);
  }
}
