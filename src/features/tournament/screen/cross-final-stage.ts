/*
 * Supplies the live panel of `FinalRounds` with the finals across servers. Notices of the
 * timetable and pushes of the server are translated into `FinalNews` and handed to `heed`, which
 * decides whether to reload, redraw or fetch replays. Loading refreshes `crossFinalsInfo` in
 * playerData; the getters read it anew at each use, and the clock tells which round is on. Below
 * the match, the finalists are listed with their wins and scores.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { CrossFinalist } from '#messages/records/tournament';
import { gameApi } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, getTimeTxt } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { CrossOccPVPEventPush, OccPVPCrossTimeStage } from '../kinds';
import { runningWins } from '../matches';
import { CROSS_SESSIONS, OccPVPCrossStageTag } from '../stages';
import type { Fighter } from './fighter-seat';
import { FinalNews, type FinalRound, FinalRounds, type WatchedMatch } from './final-rounds';

/**
 * Stages without an entry give undefined, for which `heed` does nothing.
 */
const notices = {
  [OccPVPCrossTimeStage.FinalFightStart]: FinalNews.fightStart,
  [OccPVPCrossTimeStage.FinalFightEnd]: FinalNews.roundEnd,
  [OccPVPCrossTimeStage.FinalEnd]: FinalNews.end,
} as Partial<Record<number, FinalNews>>;

const pushes = {
  [CrossOccPVPEventPush.CROSS_OCC_PVP_THIRD_MATCH_OPPONENT]: FinalNews.match,
  [CrossOccPVPEventPush.CROSS_OCC_PVP_THIRD_FIGHT_RESULT]: FinalNews.result,
} as Partial<Record<string, FinalNews>>;

/** The finals across servers. All watch the first match of each round. */
export class OccupationPVPCrossFinalStage extends FinalRounds {
  /**
   * `OccupationPVPCrossFinalChart` listens to this event to load its bracket anew.
   */
  protected readonly playEnded = 'CrossOccPvPFightPlayEnd';
  /**
   * The index is the round, from 1. The empty first entry is the title while no finals are on.
   */
  protected readonly titles = ['', '第一轮', '第二轮', '第三轮'];

  override start(): void {
    super.start();
    // Must be kept: the base starts the timer that drives the countdowns.
    const on = overallEventTarget.onFor(this);
    on('CrossOccPvPStageInfo', notice => void this.heed(notices[notice?.stage ?? -1]));
    on('CrossOccPvPEventPush', ({ event = '' }) => void this.heed(pushes[event]));
  }

  /** Only who watches is told of the matches, until the connection ends. */
  override onShowContent(): Promise<void> {
    // Not awaited, so the panel loads without waiting for the answer.
    void gameApi.occupationPVPApi.reqEnterWatch();
    return super.onShowContent();
  }

  protected get present(): FinalRound | undefined {
    const { occupationPVPData: data } = playerData;
    const { stage, round = 0, session, endTime = 0 } = data.getCrossStageByTime(getSecond());
    // Without a session no final is on; the base then shows its `none` state.
    if (!session) return undefined;
    const times = data.getCrossFinalRoundTime(data.getCrossFinalRoundStartTime(), round);
    return { round, session, endTime, times, isWaiting: stage === OccPVPCrossStageTag.FinalWait };
  }

  protected get begin(): number {
    return playerData.occupationPVPData.getCrossFinalRoundStartTime();
  }

  /** Once all is over, the last fight stays. */
  get #round() {
    const { roundList = [] } = playerData.occupationPVPData.crossFinalsInfo ?? {};
    // The default applies only when nothing is on: a list of 3 rounds then gives round 3. During
    // the finals the clock's round is used, even if the list lacks it.
    const { round = roundList.length } = this.present ?? {};
    return roundList.find(each => each.round === round);
  }

  protected get watched(): WatchedMatch {
    const { round = 0, opponentlist: [match] = [] } = this.#round ?? {};
    // Without a match the ids are empty, and `getReport` then asks for no replays.
    return { round, ids: match?.opponentlist ?? [] };
  }

  protected load() {
    return playerData.occupationPVPData.getCrossOccPvPFinalsInfo();
  }

  /** Group 0 are the finals. */
  protected loadReplays(round: number, playerId: number) {
    return playerData.occupationPVPData.getCrossOccPvPFinalsReplayInfo(0, round, playerId);
  }

  /**
   * Changes the first countdown only; the one to the end of the round stays in plain seconds.
   */
  protected override timeText(seconds: number): string {
    return getTimeTxt(seconds);
  }

  getPlayerInfo(): readonly (Fighter | undefined)[] {
    const { occupationPVPData: data } = playerData;
    const { assists = [] } = data.crossFinalsInfo?.roundAssistInfo ?? {};
    const wins = runningWins(this.#round?.opponentlist?.[0]?.resultlist ?? [], CROSS_SESSIONS);
    return [0, 1].map(side => {
      // `||` also turns 0, which is nobody, into -1, so that an empty seat is not looked up as a
      // player. The undefined that follows makes the base show a bye.
      const info = data.getCrossPlayerInFinals(this.watched.ids[side] || -1)?.playerInfo;
      // `assist` falls back to 0, not undefined, so the seat keeps its count of supporters
      // visible.
      return info && { info, assist: assists[side] ?? 0, winCount: wins[side]! };
    });
  }

  /** Of a round that has just begun the pairs may not be known yet: until then all stays as it was. */
  override updatePlayer(): void {
    if (this.#round) super.updatePlayer();
  }

  updateSupport(): void {
    const { option = 0 } = playerData.occupationPVPData.crossFinalsInfo?.roundAssistInfo ?? {};
    const [reward] = sysData.sysOccupationPVP.occupationPVPParameter.CrossOccupationPVPSupportRewards;
    for (const [i, seat] of this.seats.entries()) {
      // Stays visible during the fight as well; `supportFault` then explains the refusal.
      seat.support.active = !!this.present;
      // `option` is 0 for no choice, 1 for the first seat and 2 for the second. Setting it here
      // also takes back the tick of a refused tap.
      seat.btn_support.checked = option === i + 1;
      seat.showReward(reward!);
    }
  }

  protected get supportFault(): string | undefined {
    // Comes first, so whoever has already chosen is told that, even once the fight is on.
    if (playerData.occupationPVPData.crossFinalsInfo?.roundAssistInfo?.option) return '本场比赛已支持';
    return this.present?.isWaiting ? undefined : '本场比赛已开始';
  }

  /**
   * Here the sides count from 0, unlike `option`.
   */
  protected support(side: number) {
    return playerData.occupationPVPData.getAssistCrossOccPvPFinalsWatchInfo(side);
  }

  updateList(): number {
    const { playerList = [] } = playerData.occupationPVPData.crossFinalsInfo ?? {};
    // Entries without a player are dropped before counting, since the base shows the plan instead
    // of the list when the count is 0.
    const shown = playerList.filter(({ playerInfo }) => playerInfo);
    this.xScrollView?.showRows(shown, this.pfItem, OccupationPVPCrossFinalStageItem, (row, player) =>
      row.setData(player),
    );
    return shown.length;
  }
}

export class OccupationPVPCrossFinalStageItem extends Component {
  comHead = ref(CommonHead);
  txtName = ref(Label);
  txtWin = ref(Label);
  txtScore = ref(Label);

  setData({ playerInfo = {}, winCount = 0, winScore = 0 }: CrossFinalist): void {
    const { id, name = '', head, role_type, serverId } = playerInfo;
    this.comHead.init(id, head, 0, role_type, true, serverId);
    this.comHead.iconbg.node.active = false;
    this.txtName.text = plainText(name);
    this.txtWin.text = String(winCount);
    this.txtScore.text = String(winScore);
  }
}
