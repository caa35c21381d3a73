import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ScrollView } from '#engine/ui/scroll-view';
import type { FightRecord } from '#messages/records/fight-record';
import { MsgCode, type Result } from '#startup/game-api';
import { calendarTime } from '#startup/game-calendar';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { getSecond } from '#state/utils';
import { CommonStateSwitch } from '#ui/common/controls/common-state-switch';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { viewManage } from '#ui/views/view-manage';
import type { RoundTimes } from '../stages';
import { ContentPanel } from './content-panel';
import { type Fighter, FighterSeat } from './fighter-seat';
import { SessionReplays } from './session-replays';

/** Seconds after which the server has told the champion for sure. */
const LATER = 2;

/** What the panel shows of the match; `none` while no finals are on. */
const MatchState = { waiting: 0, fighting: 1, bye: 2, none: 3 } as const;

/** The final round that is on. */
export interface FinalRound {
  /** From 1, as the session. */
  round: number;
  session: number;
  /** Its fight is still to come. */
  isWaiting: boolean;
  /** Of the waiting, or of the fight. */
  endTime: number;
  times: RoundTimes;
}

/** The match that is shown: both players, where 0 is nobody. */
export interface WatchedMatch {
  round: number;
  ids: readonly number[];
}

/** What makes the panel change: the timetable, or the server. */
export const FinalNews = { fightStart: 0, roundEnd: 1, end: 2, match: 3, result: 4 } as const;
export type FinalNews = (typeof FinalNews)[keyof typeof FinalNews];

function dayAndHour(time: number): string {
  const { month, day, hour, minute } = calendarTime(time);
  return `${month}月${day}日${hour}:${String(minute).padStart(2, '0')}`;
}

/** The finals of a tournament as they happen: one match in its sessions, and all who have come so far. */
export abstract class FinalRounds extends ContentPanel {
  comState = ref(CommonStateSwitch);
  txtTitle = ref(Label);
  /** The session. */
  txtRound = ref(Label);
  /** While no finals are on: when they begin. */
  txtTips = ref(Label);
  /** In place of those who have come so far, until there are some. */
  plan = ref(Node);
  players = ref(Node);
  scrollView = ref(ScrollView);
  pfItem = ref(Prefab);
  /** Until the fight begins or ends, and until the round ends. */
  txtCountdown = ref(Label);
  txtCountdownNext = ref(Label);
  nodePlayerA = ref(FighterSeat);
  nodePlayerB = ref(FighterSeat);
  endTime = 0;
  endTimeNext = 0;
  /** What is shown of the evening: the round, and whether its fight is still to come. */
  #part = '';
  xScrollView: XScrollView | null = null;
  readonly replays = new SessionReplays(this, () => {
    overallEventTarget.emit(this.playEnded);
    void this.reqInfo();
    this.showReport();
  });

  /** Raised after each replay. */
  protected abstract readonly playEnded: 'OccPvPFightPlayEnd' | 'CrossOccPvPFightPlayEnd';
  /** By the numbers of the rounds. */
  protected abstract readonly titles: readonly string[];
  protected abstract get present(): FinalRound | undefined;
  /** When the finals of this tournament begin, or have begun. */
  protected abstract get begin(): number;
  protected abstract get watched(): WatchedMatch;
  protected abstract load(): Promise<unknown>;
  protected abstract loadReplays(
    round: number,
    playerId: number,
  ): Promise<Result<{ replaylist?: readonly FightRecord[] }>>;
  /** Both sides; one without a fighter has none. */
  abstract getPlayerInfo(): readonly (Fighter | undefined)[];
  /** Why the player can stand behind nobody now. */
  protected abstract get supportFault(): string | undefined;
  protected abstract support(side: number): Promise<Result<object>>;
  /** What can be done for both sides, and what the player has done. */
  abstract updateSupport(): void;
  /** Shows all who have come to the finals, and answers how many that are. */
  abstract updateList(): number;

  override onLoad(): void {
    this.xScrollView = new XScrollView(this.scrollView);
    for (const seat of this.seats) {
      seat.player.setDirection(seat === this.nodePlayerA);
      seat.supported = side => this.btnSupportClick(null, side);
    }
  }

  override start(): void {
    this.schedule(this.updateTime, 1);
  }

  protected get seats(): FighterSeat[] {
    return [this.nodePlayerA, this.nodePlayerB];
  }

  protected async heed(news: FinalNews | undefined): Promise<void> {
    const { fightStart, roundEnd, end, match, result } = FinalNews;
    if (news === fightStart) {
      this.updateInfo();
      this.showReport();
    } else if (news === end) {
      this.unschedule(this.updateTime);
      this.scheduleOnce(() => void this.reqInfo(), LATER);
    } else if (news === roundEnd || news === match) await this.reqInfo();
    else if (news === result) {
      await this.reqInfo();
      await this.getReport();
    }
  }

  /** Whoever comes during a fight sees the session that is on. */
  override async onShowContent(): Promise<void> {
    await this.reqInfo();
    if (this.valid && this.present?.isWaiting === false) await this.getReport();
  }

  async reqInfo(): Promise<void> {
    await this.load();
    if (this.valid) this.updateInfo();
  }

  updateInfo(): void {
    const { present } = this;
    this.#part = this.#partNow;
    this.comState.state = !present
      ? MatchState.none
      : present.isWaiting
        ? MatchState.waiting
        : MatchState.fighting;
    this.endTime = present?.endTime ?? 0;
    this.endTimeNext = present?.times.endTime ?? 0;
    this.updateSession();
    this.updateSupport();
    this.updatePlayer();
    this.updateTime();
    this.players.active = this.updateList() > 0;
    this.plan.active = !this.players.active;
    this.txtTips.text = this.#tips;
  }

  /** Until the finals begin, the last ones show. */
  get #tips(): string {
    if (this.begin <= getSecond()) return '本届决赛已结束';
    const next = `决赛将于${dayAndHour(this.begin)}开始`;
    return this.players.active ? `上届决赛已结束\n本届${next}` : next;
  }

  get #partNow(): string {
    const { round = 0, isWaiting = false } = this.present ?? {};
    return `${round} ${isWaiting}`;
  }

  updateTime = (): void => {
    // The server may have told of a round a moment before it begins by our clock.
    if (this.#partNow !== this.#part) {
      this.updateInfo();
      return;
    }
    const now = getSecond();
    this.txtCountdown.text = this.timeText(Math.max(0, this.endTime - now));
    this.txtCountdownNext.text = `${Math.max(0, this.endTimeNext - now)}秒`;
    if (this.replays.sessionEndTime <= now) {
      this.updateSession();
      this.updatePlayer();
    }
    // A window may have lain over it as the session began.
    this.showReport();
  };

  protected timeText(seconds: number): string {
    return `${seconds}秒`;
  }

  updateSession(): void {
    const { round = 0, session, times } = this.present ?? {};
    this.replays.update(times?.session ?? [], getSecond());
    this.txtTitle.text = this.titles[round] ?? '';
    this.txtRound.text = session ? `第${session}场` : '';
  }

  updatePlayer(): void {
    const fighters = this.getPlayerInfo();
    if (this.present && fighters.includes(undefined)) this.comState.state = MatchState.bye;
    for (const [i, seat] of this.seats.entries()) seat.show(fighters[i], this.replays.sessionIndex);
  }

  btnSupportClick = oneAtATime(async (_event: unknown, side: string): Promise<void> => {
    if (this.supportFault) viewManage.showTips(this.supportFault);
    else {
      const { code } = await this.support(side === 'playerA' ? 0 : 1);
      if (code === MsgCode.OK) viewManage.showTips('支持成功');
    }
    // Also after a refusal: the tap has ticked it.
    if (!this.valid) return;
    this.updateSupport();
    this.updatePlayer();
  });

  async getReport(): Promise<void> {
    this.replays.clear();
    const {
      round,
      ids: [first = 0, second = 0],
    } = this.watched;
    if (!first || !second) return;
    const { code, data } = await this.loadReplays(round, first);
    if (code !== MsgCode.OK || !this.valid) return;
    this.replays.keep(round, data.replaylist ?? []);
    // The present session has begun before its record was there.
    this.showReport();
  }

  showReport(): void {
    if (this.present?.isWaiting === false) void this.replays.show(this.present.round);
  }
}
