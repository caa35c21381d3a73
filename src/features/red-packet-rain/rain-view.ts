/*
 * Shows the page of a rain of red packets and leads into its game. Whenever refresh finds a
 * record, it redraws three parts: the join button with its count, the reward bar and the list of
 * lucky players. A tick each second moves the countdown and, when the time in #nextChange is
 * reached, redraws the button and the list. Caught packets gather in one array here, which is
 * handed to the data object for settlement when the game view closes.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { winByOption } from '#features/activities/records';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeTxt, setNodeGray } from '#state/utils';
import { TimedPage } from '#ui/activities/timed-page';
import { RowList } from '#ui/kit/row-list';
import { Track, type TrackStep } from '#ui/kit/track';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';
import { ActivityRedPackRainLuckyItem } from './lucky-item';
import { rewardsOf, roundsOf } from './rain-data';
import type { RainRound, RoundTimes } from './rows';

/** Rewards that have room side by side. */
const PAGE = 5;

/** Their places on the bar, as parts of its length. */
export const MARKS = [0.08, 0.28, 0.5, 0.71, 0.92];

/** The list of rounds moves only once there is something to leave behind. */
const START = 0.3;

/** Ends with the first reward that is not reached: what waits stands before it. */
export function shownRewards<Row extends { condition: number }>(rows: readonly Row[], total: number) {
  // With goals 5, 20, 40, 80, 120, 160, 200 and a total of 130, next is 5 (goal 160), end is 6 and
  // start is 1: the page shows 20 to 160, and before is 5. A goal equal to the total counts as
  // reached.
  const next = rows.findIndex(({ condition }) => condition > total);
  // With every goal reached, next is -1 and the last page is shown. Early on, end is raised to
  // PAGE so that the first five stay in place.
  const end = next < 0 ? rows.length : Math.max(PAGE, next + 1);
  // A list shorter than a page would give a negative start, hence the outer limit of 0.
  const start = Math.max(0, Math.min(end, rows.length) - PAGE);
  return { rows: rows.slice(start, start + PAGE), before: rows[start - 1]?.condition ?? 0 };
}

/** Makes places in a row so wide that their middles stand at these parts of its length. */
function placeAt(marks: readonly number[], row: Node): void {
  let edge = 0;
  for (const [i, place] of row.children.entries()) {
    // Each place begins where the last one ended, so its width is twice the way from that edge to
    // its mark. For 0.08 and 0.28 the widths are 0.16 and 0.24, and the second middle is 0.16 +
    // 0.12 = 0.28. The row may not have more children than there are marks.
    const width = 2 * (marks[i]! - edge);
    place.width = width * row.width;
    edge += width;
  }
}

/** The rounds of a rain of red packets, what all packets together bring, and who was lucky. */
export class ActivityRedPacketRainView extends TimedPage {
  nextTxt = ref(RichText);
  countTxt = ref(Label);
  joinBtn = ref(Node);
  joinTxt = ref(Label);
  progress = ref(Track);
  lucky = ref(RowList);
  luckyScroll = ref(ScrollView);
  /** Numbers of the packets that the player has caught in the running game. */
  #redPacketList: number[] = [];
  /** When the present round ends, or the next one begins; in server seconds. */
  #nextChange = Number.POSITIVE_INFINITY;

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    this.title.text = sysData.sysActivity.activityConfigs.get(actId)!.name;
    this.#data.isInView = true;
    // They come with the record.
    for (const node of [this.nextTxt.node, this.countTxt.node, this.joinBtn]) node.active = false;
    overallEventTarget.on('PushActivityDetail', this.updateLuckyInfo, this);
    this.schedule(this.#tick, 1);
    // Packets of an earlier game may still wait for an answer. Without any, this returns at once.
    void this.#data.settleRest();
  }

  override onDestroy(): void {
    // While this flag stands, ActivityRedPacketRainCom opens no popup, so it must fall with the
    // page.
    this.#data.isInView = false;
  }

  get #data() {
    return playerData.actRedPacketRainData;
  }

  /**
   * Hands out the array itself, not a copy: numbers added through it are the ones that #play
   * settles.
   */
  get getRedPacketList(): number[] {
    return this.#redPacketList;
  }

  timesOf(round: number): RoundTimes | undefined {
    return this.#data.getActRedPacketRainData(this._actId)?.timeList[round];
  }

  override refresh(): void {
    // Without a record the nodes that init has hidden stay hidden.
    if (!this.#data.getActRedPacketRainData(this._actId)) return;
    this.refreshRedPacketJoinInfo();
    this.refreshRedPacketProgressReward();
    this.refreshRedPacketRainLuckyInfo();
  }

  updateLuckyInfo = ({ activityId }: { activityId?: number }): void => {
    if (activityId === this._actId) this.refreshRedPacketRainLuckyInfo();
  };

  // Rounds

  get #current() {
    const round = this.#data.getRedPacketRainCurrRound(this._actId);
    return {
      round,
      row: roundsOf(this._actId).find(({ id }) => id === round),
      isGaming: this.#data.checkCurrRoundIsGaming(this._actId, round),
      caught: this.#data.getRedPacketRainRoundCatchCount(this._actId, round),
    };
  }

  refreshRedPacketJoinInfo(): void {
    const { round, row, isGaming, caught } = this.#current;
    const hasNext = roundsOf(this._actId).some(({ id }) => id === round + 1);
    const next = hasNext ? this.timesOf(round + 1) : undefined;
    if (isGaming) this.joinTxt.text = '立即参与';
    else this.joinTxt.text = hasNext ? '未开始' : '活动已结束';
    this.joinBtn.active = true;
    setNodeGray(this.joinBtn, !isGaming);
    // The end of a running round, else the start of the next. Infinity, when neither is known,
    // keeps the tick from ever redrawing.
    this.#nextChange = (isGaming ? this.timesOf(round)?.et : next?.st) ?? Number.POSITIVE_INFINITY;
    this.nextTxt.node.active = !isGaming && !!next;
    this.countTxt.node.active = !!row;
    if (row) this.countTxt.text = `本轮红包：${caught}/${row.max}`;
    this.#showNextTime();
  }

  #showNextTime(): void {
    const left = Math.max(0, this.#nextChange - getSecond());
    if (this.nextTxt.node.active)
      this.nextTxt.text = `<color=#a7e888>${getTimeTxt(left)}</color>后开始下一轮`;
  }

  #tick = (): void => {
    this.#showNextTime();
    // The redraw below sets #nextChange to a later moment, so it happens once per change and not
    // each second.
    if (getSecond() < this.#nextChange) return;
    this.refreshRedPacketJoinInfo();
    this.refreshRedPacketRainLuckyInfo();
  };

  onclickJoinGame(): void {
    const { row, isGaming, caught } = this.#current;
    // Before the first round the number is 0, which no row has. Between two rounds there is a row
    // but no game, so no branch applies and a tap does nothing.
    if (!row) viewManage.showTips('活动未开始');
    else if (isGaming && row.max <= caught) viewManage.showTips('本轮红包已达到上限');
    else if (isGaming) this.#play(row);
  }

  #play(row: RainRound): void {
    // Emptied before the view loads, or packets of the last game would be settled under this
    // round's number.
    this.#redPacketList = [];
    viewManage.shortLoad(DRD.viewObject.activityRedPacketRainGameView, view => {
      view.setEventCallback(event => {
        // The list is read at closing time, when it holds the whole catch.
        if (event === ViewEvent.close) void this.#data.settle(this._actId, row.id, this.#redPacketList);
      });
      view.show();
      void view.init(row, this);
    });
  }

  // Rewards

  refreshRedPacketProgressReward(): void {
    const total = this.#data.getActRedPacketRainData(this._actId)?.total ?? 0;
    const { rows, before } = shownRewards(rewardsOf(this._actId), total);
    const steps = rows.map(({ condition, reward }) => ({
      at: condition,
      reward: reward[0]!,
      isClaimed: this.#data.checkRedPacketRainProgressRewardIsGet(this._actId, condition),
    }));
    this.progress.marks = MARKS;
    this.progress.show(total, steps, step => this.onclickRedPacketRainPReward(step), before);
    placeAt(MARKS, this.progress.steps.content);
  }

  onclickRedPacketRainPReward({ at }: TrackStep): Promise<unknown> {
    // Rewards are claimed by their condition, the same key that processReward uses.
    return winByOption(this._actId, { opt: 4, id: at });
  }

  // Lucky players

  refreshRedPacketRainLuckyInfo(): void {
    const { round, isGaming } = this.#current;
    const rounds = roundsOf(this._actId);
    const luckyPlayers = playerData.activityData.luckyPlayers[this._actId] ?? {};
    this.lucky.showRows(rounds, ActivityRedPackRainLuckyItem, (item, { id }) => {
      const { st = 0, et = 0 } = this.timesOf(id) ?? {};
      item.init({
        startTime: st,
        endTime: et,
        round: id,
        currRount: round,
        showInfo: luckyPlayers[id],
        isGaming,
      });
    });
    // The offset is read in a later callback, after showRows has returned. Of 24 rounds, the
    // seventh (0.29) leaves the list at its start, and the eighth moves it by a third of the
    // greatest offset.
    this.scheduleOnce(() => {
      const share = round / rounds.length;
      const x = share < START ? 0 : share * this.luckyScroll.maxOffset.x;
      this.luckyScroll.scrollToOffset({ x, y: 0 }, 0.1);
    });
  }
}
