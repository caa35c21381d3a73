/*
 * Turns the times of the tournament that has its turn into a sorted queue of notices, runs what is
 * due once a second, and keeps the entrance on the home screen and its red dot up to date. init
 * fetches the data and sets isInit, without which timer, entrance and dot do nothing; updateTimer
 * then rebuilds the queue. Most notices emit a stage event, and the detector listens to these
 * events itself, to clear calendar marks and to flag news. The entrance is also checked on
 * enabling, on task updates and when the timer is reset.
 */
import { Component } from '#engine/component';
import { guarded } from '#engine/errors';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { host } from '#host/current';
import { watchDots } from '#state/dots';
import type { EventPayloads } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond } from '#state/utils';
import { showEntryDot } from '#ui/home/side/entry-dot';
import { SideList } from '#ui/home/side/entry-rail';
import { viewManage } from '#ui/views/view-manage';
import { OccPVPCrossTimeStage, OccupationPVPTimeStage } from './kinds';
import { offerNews } from './news';
import type { OccupationPVPView } from './screen/tournament-view';
import {
  CrossOccPVPFinalTotalRound,
  CrossOccPVPQualifyTotalRound,
  OccPVPCrossStageTag,
  OccPVPFinalTotalRound,
  OccupationPVPStageTag,
} from './stages';

/** Seconds after which a new day has begun for the server, too. */
const LATER = 5;

/** Seconds after which the server has put away the guesses of the last contest. */
const GUESSES_LATER = 1;

/** Rows of the activity calendar. */
const LOCAL_ROW = 6;
const CROSS_ROW = 7;

/**
 * The payload is optional for listeners, but the notices sent from here always carry one.
 */
type LocalNotice = NonNullable<EventPayloads['OccPvPStageInfo'][0]>;
type CrossNotice = NonNullable<EventPayloads['CrossOccPvPStageInfo'][0]>;

const Time = OccupationPVPTimeStage;
const CrossTime = OccPVPCrossTimeStage;

/** Stages in which there is nothing to be seen. */
const localOff = new Set<OccupationPVPStageTag>([
  OccupationPVPStageTag.Unstart,
  OccupationPVPStageTag.DisplayEnd,
]);
const crossOff = new Set<OccPVPCrossStageTag>([OccPVPCrossStageTag.Unstart, OccPVPCrossStageTag.DisplayEnd]);

/**
 * Rounds count from 1: rounds(3) is [1, 2, 3].
 */
const rounds = (count: number): number[] => Array.from({ length: count }, (_, i) => i + 1);

/** Follows the timetable of the tournaments as long as the home screen lives, and shows the way there. */
export class OccupationPVPDetector extends Component {
  nodeEntrance = ref(Node);
  /**
   * Set after the first fetch and never taken back; later fetches work on with the data at hand.
   */
  isInit = false;
  /** What is still to come, by the server's clock: frames don't count while the device sleeps. */
  #notices: { at: number; run: () => void }[] = [];
  /**
   * Ends the subscription to the host, which onDestroy has to do by hand.
   */
  #stopWatching: (() => void) | null = null;

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('DayAlarmClock', this.onDayAlarmClock);
    on('OccPvPResetTimer', this.onOccPvPResetTimer);
    on('StageTaskUpdate', this.onStageTaskUpdate);
    on('OccPvPStageInfo', this.occPvPStageInfo);
    on('CrossOccPvPStageInfo', this.crossOoccPvPStageInfo);
    watchDots(this, this.#showDot);
    this.#stopWatching = host.life.onShow(() => void this.onShow());
    this.schedule(this.#tick, 1);
    void this.init();
  }

  /**
   * Does nothing before the first fetch is done. Later it catches up with what has changed while
   * the node was disabled.
   */
  override onEnable(): void {
    this.updateTimer();
    this.updateEntrance();
  }

  override onDestroy(): void {
    this.#stopWatching?.();
  }

  async init(): Promise<void> {
    await playerData.occupationPVPData.fetch();
    // The home screen may have gone during the fetch.
    if (!this.valid) return;
    this.isInit = true;
    this.updateTimer();
    this.updateEntrance();
  }

  /** Pushes may have been missed meanwhile: all is fetched anew, and the open page with it. */
  async onShow(): Promise<void> {
    // The first fetch is still under way then, and start takes care of it.
    if (!this.isInit) return;
    // The page is refreshed after the wait, so that it draws the new data.
    await this.init();
    this.#view?.refresh();
  }

  get #view(): OccupationPVPView | null {
    return viewManage.getViewByName<OccupationPVPView>('OccupationPVPView');
  }

  /** Apart from the notices, which are set anew whenever the player comes back. */
  onDayAlarmClock = (): void => this.scheduleOnce(this.#fetchLater, LATER);

  #fetchLater = (): void => void this.init();

  onStageTaskUpdate = (): void => this.updateEntrance();

  /**
   * Whoever emits this has fetched the data already, so only queue and entrance are renewed.
   */
  onOccPvPResetTimer = (): void => {
    this.updateTimer();
    this.updateEntrance();
  };

  // The way there

  updateEntrance = (): void => {
    if (!this.isInit) return;
    const { occupationPVPData: data } = playerData;
    const now = getSecond();
    // The entrance shows from the first stage after Unstart until DisplayEnd, judged by the
    // contest that has its turn.
    const isOn = data.isCrossNow()
      ? !crossOff.has(data.getCrossStageByTime(now).stage)
      : !localOff.has(data.getStageByTime(now).stage);
    const isOpen = sysData.sysFuncOpen.IsOpenFunction(this.#functionId);
    // The entrance needs both: the function open for the player, and a stage with something to
    // see.
    this.getComponent(SideList)?.controlHVStayEnter(this.nodeEntrance, isOpen && isOn);
    this.#showDot();
    // Asked for even when the entrance is hidden by its stage; offerNews itself checks whether
    // there is anything to tell.
    if (isOpen) offerNews();
  };

  get #functionId() {
    return playerData.occupationPVPData.isCrossNow() ? Functions.CROSS_TOURNAMENT : Functions.TOURNAMENT;
  }

  #showDot = (): void => {
    const { occupationPVPData: data } = playerData;
    // Dots may be told before the first fetch, when there is nothing to judge by.
    if (!this.isInit || !data) return;
    const isRed = data.hasRedPoint() || data.hasRedPoint4Check() || data.hasCrossRedPoint();
    showEntryDot(this.nodeEntrance, isRed);
  };

  onClickEntrance(): void {
    sysData.sysFuncOpen.goHome(this.#functionId);
  }

  // Notices

  updateTimer(): void {
    if (!this.isInit) return;
    // What was due while the device slept is not lost with the old ones.
    this.#tick();
    // Emptied after the tick and before refilling; otherwise each rebuild would leave every
    // pending notice in the queue twice.
    this.#notices = [];
    if (playerData.occupationPVPData.isCrossNow()) this.updateCrossTimer();
    else this.updateLocalTimer();
    // #tick looks at the head alone, so the earliest must stand first. Notices of the same second
    // keep the order in which they were added.
    this.#notices.sort((a, b) => a.at - b.at);
  }

  /** What has passed is left out. */
  #add(at: number, run: () => void): void {
    // The counterpart to #tick, which takes what is at or before now. Times that are missing come
    // in as 0 and drop out here.
    if (at > getSecond()) this.#notices.push({ at, run });
  }

  #tick = (): void => {
    const now = getSecond();
    // A notice leaves the queue before it runs, so one that fails isn't tried again each second.
    // After a long sleep the loop works off all that is due, in order of time.
    while (this.#notices[0] && this.#notices[0].at <= now) guarded('tournament', this.#notices.shift()!.run);
  };

  /**
   * Queues sign-up, preliminaries and finals of the own server. Each part depends on its own
   * record, so one that is absent doesn't hold up the others, and the finals come last because of
   * the early return.
   */
  updateLocalTimer(): void {
    const { occupationPVPData: data } = playerData;
    const { pvpInfo, pvpPreInfo, pvpFinalsInfo } = data;
    const tell = (...notices: LocalNotice[]) => {
      for (const notice of notices) overallEventTarget.emit('OccPvPStageInfo', notice);
    };
    if (pvpInfo) {
      this.#add(pvpInfo.openTime ?? 0, () => {
        this.updateEntrance();
        tell({ stage: Time.SignUpStart });
      });
      this.#add(pvpInfo.closeTime ?? 0, () => tell({ stage: Time.SignUpEnd }));
      // No stage is told here; the entrance is merely checked again, and goes once the stage is
      // DisplayEnd.
      this.#add(data.getPVPDisplayEndTime(), this.updateEntrance);
    }
    if (pvpPreInfo) {
      const { raceStartTime = 0 } = pvpPreInfo;
      const last = sysData.sysOccupationPVP.occupationPVPParameter.occupationPVPPreliminaryRounds;
      this.#add(raceStartTime, () => tell({ stage: Time.PreRaceStart }));
      for (const round of rounds(last)) {
        const { startFightTime, endTime } = data.getPrePVPRoundTime(raceStartTime, round);
        this.#add(startFightTime, () => tell({ stage: Time.PreRaceFightStart, round }));
        // With 5 rounds, the end of round 5 tells PreRaceFightEnd and then PreRaceEnd in one
        // notice; rounds 1 to 4 tell just the first.
        const end = round === last ? [{ stage: Time.PreRaceEnd }] : [];
        this.#add(endTime, () => tell({ stage: Time.PreRaceFightEnd, round }, ...end));
      }
    }
    if (!pvpFinalsInfo) return;
    const { raceTime = 0 } = pvpFinalsInfo;
    this.#add(raceTime, () => tell({ stage: Time.FinalRaceStart }));
    for (const round of rounds(OccPVPFinalTotalRound)) {
      const { startFightTime, endTime } = data.getFinalPVPRoundTime(raceTime, round);
      this.#add(startFightTime, () => tell({ stage: Time.FinalRaceFightStart, round }));
      const end = round === OccPVPFinalTotalRound ? [{ stage: Time.FinalRaceEnd }] : [];
      this.#add(endTime, () => tell({ stage: Time.FinalRaceFightEnd, round }, ...end));
    }
  }

  updateCrossTimer(): void {
    const { occupationPVPData: data } = playerData;
    if (!data.crossInfo) return;
    const { guessOpenTime = 0, guessCloseTime = 0, raceOpenTime = 0 } = data.crossInfo;
    const tell = (...notices: CrossNotice[]) => {
      for (const notice of notices) overallEventTarget.emit('CrossOccPvPStageInfo', notice);
    };
    // Players are fetched before the stage is told, so that listeners to GuessStart find them in
    // place. An opening at 1000 is told at 1001 at the earliest.
    this.#add(guessOpenTime + GUESSES_LATER, async () => {
      await data.getCrossOccPvPPlayerInfo();
      if (!this.valid) return;
      this.updateEntrance();
      tell({ stage: CrossTime.GuessStart });
    });
    this.#add(guessCloseTime, () => tell({ stage: CrossTime.GuessEnd }));
    this.#add(raceOpenTime, () => tell({ stage: CrossTime.QualifyStart }));
    for (const round of rounds(CrossOccPVPQualifyTotalRound)) {
      const { startTime, endTime } = data.getCrossQualifyRoundTime(raceOpenTime, round);
      this.#add(startTime, () => tell({ stage: CrossTime.QualifyFightStart, round }));
      const end = round === CrossOccPVPQualifyTotalRound ? [{ stage: CrossTime.QualifyEnd }] : [];
      this.#add(endTime, () => tell({ stage: CrossTime.QualifyFightEnd, round }, ...end));
    }
    // The finals have no time of their own in the fields read above; their start is asked of the
    // data and serves as the base for each final round.
    const start = data.getCrossFinalRoundStartTime();
    this.#add(start, () => tell({ stage: CrossTime.FinalStart }));
    for (const round of rounds(CrossOccPVPFinalTotalRound)) {
      const { startFightTime, endTime } = data.getCrossFinalRoundTime(start, round);
      this.#add(startFightTime, () => tell({ stage: CrossTime.FinalFightStart, round }));
      const end = round === CrossOccPVPFinalTotalRound ? [{ stage: CrossTime.FinalEnd }] : [];
      this.#add(endTime, () => tell({ stage: CrossTime.FinalFightEnd, round }, ...end));
    }
    this.#add(data.getCrossPVPDisplayEndTime(), this.updateEntrance);
  }

  /** Finals are something to look at, and over then. */
  occPvPStageInfo = (notice?: LocalNotice): void => {
    if (notice?.stage === Time.FinalRaceEnd) {
      // The contest is over, so its mark in the calendar goes.
      this.#forget(LOCAL_ROW);
      // It tells when the next one begins.
      void playerData.occupationPVPData.getPVPInfo();
    }
    if (notice?.stage === Time.FinalRaceStart || notice?.stage === Time.FinalRaceEnd) this.#tellNews();
  };

  crossOoccPvPStageInfo = (notice?: CrossNotice): void => {
    if (notice?.stage === CrossTime.FinalEnd) this.#forget(CROSS_ROW);
    if (notice?.stage === CrossTime.FinalStart || notice?.stage === CrossTime.FinalEnd) this.#tellNews();
  };

  /** To who doesn't see it anyway. */
  #tellNews(): void {
    // No open page counts as not seeing it, since a missing view yields undefined here. The flag
    // must be set before updateEntrance, which redraws the dot from it.
    if (!this.#view?.hasItsTurn) playerData.occupationPVPData.redPoint4Check = true;
    this.updateEntrance();
  }

  #forget(row: number): void {
    playerData.actCalendarData.activityCalendarRedMap.delete(row);
  }
}
