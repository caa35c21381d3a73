/*
 * Supplies the live panel of `FinalRounds` with the finals of the own server. Timetable notices
 * and server pushes become `FinalNews` for `heed`. Loading refreshes `pvpFinalsWatchInfo`, from
 * which the match, the support given and the list of finalists are read, while the round and
 * session that are on follow from the clock. The match is thus the one the server has picked for
 * the player to watch, not one looked up in a bracket.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { Finalist } from '#messages/records/tournament';
import { plainText } from '#state/chat-cards';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { OccuPationPVPEventPush, OccupationPVPTimeStage } from '../kinds';
import { runningWins } from '../matches';
import { LOCAL_SESSIONS, OccupationPVPStageTag } from '../stages';
import type { Fighter } from './fighter-seat';
import { FinalNews, type FinalRound, FinalRounds, type WatchedMatch } from './final-rounds';

/**
 * A stage that is not listed gives undefined, and `heed` ignores it.
 */
const notices = {
  [OccupationPVPTimeStage.FinalRaceFightStart]: FinalNews.fightStart,
  [OccupationPVPTimeStage.FinalRaceFightEnd]: FinalNews.roundEnd,
  [OccupationPVPTimeStage.FinalRaceEnd]: FinalNews.end,
} as Partial<Record<number, FinalNews>>;

/**
 * A new match only reloads the info; a result also fetches the replays.
 */
const pushes = {
  [OccuPationPVPEventPush.AREA_OCC_PVP_FINALS_NEW_ROUND]: FinalNews.match,
  [OccuPationPVPEventPush.AREA_OCC_PVP_FINALS_FIGHT_RESULT]: FinalNews.result,
} as Partial<Record<string, FinalNews>>;

/** The finals of the own server, in the career of the player. */
export class OccupationPVPFinalStage extends FinalRounds {
  /** Over the list of finalists. */
  txtStage = ref(Label);
  /**
   * `OccupationPVPSchedule` reloads its bracket on this event.
   */
  protected readonly playEnded = 'OccPvPFightPlayEnd';
  /**
   * Indexed by round from 1, so round 3 is the last entry; index 0 serves while no finals are on.
   */
  protected readonly titles = ['', '八强赛', '四强赛', '决赛'];

  override start(): void {
    super.start();
    const on = overallEventTarget.onFor(this);
    on('OccPvPStageInfo', notice => void this.heed(notices[notice?.stage ?? -1]));
    on('OccPvPEventPush', ({ event = '' }) => void this.heed(pushes[event]));
  }

  protected get present(): FinalRound | undefined {
    const { occupationPVPData: data } = playerData;
    const { stage, round = 0, session, endTime = 0 } = data.getStageByTime(getSecond());
    // The base reads undefined as no finals being on.
    if (!session) return undefined;
    const times = data.getFinalPVPRoundTime(data.pvpFinalsInfo?.raceTime ?? 0, round);
    return { round, session, endTime, times, isWaiting: stage === OccupationPVPStageTag.FinalRaceWait };
  }

  protected get begin(): number {
    return playerData.occupationPVPData.pvpFinalsInfo?.raceTime ?? 0;
  }

  protected get watched(): WatchedMatch {
    // The round comes from the server along with the players, so replays are requested for the
    // very match that was told.
    const { round = 0, opponents = [] } = playerData.occupationPVPData.pvpFinalsWatchInfo ?? {};
    return { round, ids: opponents };
  }

  protected load() {
    return playerData.occupationPVPData.getAreaOccPvPFinalsWatchInfo();
  }

  protected loadReplays(round: number, playerId: number) {
    return playerData.occupationPVPData.getAreaOccPvPFinalsReplayInfo(round, playerId);
  }

  override updateSession(): void {
    // Has to run first, as it sets the title used in the next line.
    super.updateSession();
    // Round 1 gives 八强赛名单. An empty title stays empty instead of leaving the bare suffix.
    this.txtStage.text = this.txtTitle.text && `${this.txtTitle.text}名单`;
  }

  getPlayerInfo(): readonly (Fighter | undefined)[] {
    const { opponentlist = [], resultlist = [] } = playerData.occupationPVPData.pvpFinalsWatchInfo ?? {};
    // With ids [0, 7] the list holds one player: the left seat gets undefined, and `at(-1)` gives
    // the right seat that single entry. With two players it gives the second.
    const [left = 0, right = 0] = this.watched.ids;
    const wins = runningWins(resultlist, LOCAL_SESSIONS);
    // Those who are there stand in the list without gaps.
    const infos = [left > 0 ? opponentlist[0] : undefined, right > 0 ? opponentlist.at(-1) : undefined];
    // `assist` is left out, which makes the seat hide its count of supporters.
    return infos.map((info, i) => info && { info, winCount: wins[i]! });
  }

  /** Only before a fight of others. */
  updateSupport(): void {
    const { ids } = this.watched;
    const { option = 0 } = playerData.occupationPVPData.pvpFinalsWatchInfo ?? {};
    // Needs two real players, neither of them the player himself: [5, 0] is a bye and fails.
    const isOthers = ids.length === 2 && !ids.includes(0) && !ids.includes(playerData.getPlayerId());
    const [reward] = sysData.sysOccupationPVP.occupationPVPParameter.occupationPVPSupportRewards;
    for (const [i, seat] of this.seats.entries()) {
      seat.support.active = isOthers && !!this.present?.isWaiting;
      // 1 is the left seat and 2 the right; 0 ticks neither.
      seat.btn_support.checked = option === i + 1;
      seat.showReward(reward!);
    }
  }

  /**
   * Only an earlier choice is a reason here, since `updateSupport` shows the button just while the
   * fight is awaited.
   */
  protected get supportFault(): string | undefined {
    return playerData.occupationPVPData.pvpFinalsWatchInfo?.option ? '本场比赛已支持' : undefined;
  }

  protected support(side: number) {
    return playerData.occupationPVPData.getAssistAreaOccPvPFinalsWatchInfo(side);
  }

  updateList(): number {
    const { playerlist = [], round = 1 } = playerData.occupationPVPData.pvpFinalsWatchInfo ?? {};
    // Whoever has won fewer rounds than are over is out. In round 3 the bound is 2, so `process` 1
    // is out and 2 still in. In round 1 the bound is 0 and nobody is out.
    this.xScrollView?.showRows(playerlist, this.pfItem, OccupationPVPFinalStageItem, (row, player) =>
      row.setData(player, (player.process ?? 0) < round - 1),
    );
    return playerlist.length;
  }
}

/**
 * Indexed by `process`: 0 for who has just entered, 3 for the champion.
 */
const processNames = ['八强', '四强', '决赛', '冠军'];

/** A finalist, and how far he has come. */
export class OccupationPVPFinalStageItem extends Component {
  txtName = ref(Label);
  txtState = ref(Label);
  comHead = ref(CommonHead);
  colorIn = '#3f9b45';
  colorOut = '#a2713f';

  setData({ id, name = '', head, roleType, process = 0 }: Finalist, isOut: boolean): void {
    this.txtName.text = plainText(name);
    // Being out replaces the name of the stage reached.
    this.txtState.text = isOut ? '已淘汰' : this.getProcessName(process);
    this.txtState.color = isOut ? this.colorOut : this.colorIn;
    this.comHead.init(id, head, 0, roleType);
  }

  /**
   * A number beyond the names gives an empty text.
   */
  getProcessName(process: number): string {
    return processNames[process] ?? '';
  }
}
