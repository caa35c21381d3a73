/*
 * Shows finals as brackets: by career on the own server, by group across servers, and for the last
 * rounds across servers. A panel has playerData load, waits, and then draws from what playerData
 * holds, so choosing another tab or group needs no new request. The clock or the results decide
 * which rounds are revealed. A tap on a match comes back from the board as a number, which is
 * looked up in `board.reports` to open the report view. The panels themselves keep little more
 * than the chosen career or group.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import type { PlayerShow } from '#messages/records/player-show';
import type { TournamentMatch, TournamentRound } from '#messages/records/tournament';
import { DRD } from '#state/drd';
import type { EventPayloads } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { OccPVPCrossTimeStage, OccupationPVPTimeStage } from '../kinds';
import { parseOpponent } from '../matches';
import { OccPVPCrossStageTag, OccupationPVPStageTag } from '../stages';
import { BracketBoard } from './bracket-board';
import { ContentPanel } from './content-panel';
import { HeadStyle, OccupationPVPHead } from './player-cards';

const { FinalRaceWait, FinalRaceFight } = OccupationPVPStageTag;

/** The finals of one career of the own server. */
export class OccupationPVPChart extends Component {
  board = ref(BracketBoard);
  curOccupation = 0;

  override onLoad(): void {
    // The handler is an arrow field, so it keeps its `this` when the board calls it.
    this.board.checked = this.btnCheckClick;
  }

  /**
   * Redraws even for the career already shown; the schedule relies on that after loading new data.
   */
  setData(career: number): void {
    this.curOccupation = career;
    this.updateUI();
  }

  /** Until new finals begin, all of the last ones can be seen. */
  updateUI(): void {
    const { occupationPVPData: data } = playerData;
    const { stage, round: present = 0 } = data.getStageByTime(getSecond());
    const isFinal = stage === FinalRaceWait || stage === FinalRaceFight;
    this.board.draw({
      rounds: data.getOccupationGroup(this.curOccupation)?.roundlist ?? [],
      // Rounds count from 1. With round 2 of the finals on, 1 < 2 reveals the first round, while 2
      // and 3 stay hidden. In any other stage `isFinal` is false and all are revealed.
      isRevealed: round => !isFinal || round < present,
      champion: data.getOccupationChampion(this.curOccupation),
    });
  }

  btnCheckClick = (number: number): void => {
    // The match is picked before the view loads, so a redraw in the meantime cannot change which
    // report opens. A number without a report does nothing.
    const report = this.board.reports.get(number);
    if (!report) return;
    viewManage.shortLoad(DRD.viewObject.occupationPVPReport, view => {
      view.show();
      void view.setData(report.match, report.round);
    });
  };
}

/** Careers in the order of their tabs. */
const careers = [1, 3, 2];

/** The same, with a tab for each career. */
export class OccupationPVPSchedule extends ContentPanel {
  comChart = ref(OccupationPVPChart);
  toggleContainer = refs(Toggle);
  curOccupation = careers[0]!;

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('OccPvPStageInfo', this.#onOccPvPStageInfo);
    // Raised by the final stage after a replay, when results held back until then may be shown.
    on('OccPvPFightPlayEnd', this.reqInfo);
  }

  /**
   * Of the stages only the end of a fight leads to a new request; a missing notice is ignored too.
   */
  #onOccPvPStageInfo = (notice: EventPayloads['OccPvPStageInfo'][0]): void => {
    if (notice?.stage === OccupationPVPTimeStage.FinalRaceFightEnd) void this.reqInfo();
  };

  override onShowContent(): Promise<void> {
    return this.reqInfo();
  }

  /**
   * The career is read after the wait, so a tab chosen meanwhile is the one drawn. The panel may
   * be gone by then, hence the check of `valid`.
   */
  reqInfo = async (): Promise<void> => {
    await playerData.occupationPVPData.getAreaOccPvPFinalsGroupInfo(0);
    if (this.valid) this.comChart.setData(this.curOccupation);
  };

  /**
   * The tab is an index as text: "1" gives `careers[1]`, which is career 3. Only 0 to 2 have a
   * career.
   */
  onToggleCheck(_event: unknown, tab: string): void {
    this.curOccupation = careers[Number(tab)]!;
    this.comChart.setData(this.curOccupation);
  }
}

/** The groups from which the finalists across servers come, one at a time. */
export class OccupationPVPCrossChart extends ContentPanel {
  board = ref(BracketBoard);
  txtGroup = ref(Label);
  /** From 1. */
  group = 1;

  override onLoad(): void {
    this.board.checked = this.btnCheckClick;
  }

  override start(): void {
    overallEventTarget.on('CrossOccPvPEventPush', this.#changed, this);
  }

  #changed = (): void => {
    // While hidden it skips the request, because `onShowContent` loads anyway when the tab is
    // chosen.
    if (this.node.activeInScene) void this.reqInfo();
  };

  override onShowContent(): Promise<void> {
    return this.reqInfo();
  }

  async reqInfo(): Promise<void> {
    await playerData.occupationPVPData.getCrossOccPvPFinalsGroupInfo(0);
    if (this.valid) this.updateUI();
  }

  updateUI(): void {
    const groups = playerData.occupationPVPData.crossFinalsGroupInfos ?? [];
    // A group that is not there, or data not yet loaded, falls back to empty lists and so to an
    // empty bracket.
    const { roundlist = [], playerlist = [] } = groups.find(({ group }) => group === this.group) ?? {};
    const playerOf = (id: number) => playerlist.find(player => player.id === id);
    this.txtGroup.text = `第${this.group}组`;
    // With three rounds in the list, 1 and 2 are revealed at once, since a later one exists. Round
    // 3 has no successor to prove it over, so it waits until one of its matches has a result.
    this.board.draw({
      rounds: roundlist,
      // A round is fought in one go, and the next one begins as soon as it is over. Some have nobody to fight.
      isRevealed: round => round < roundlist.length || hasBeenFought(roundlist[round - 1]),
      champion: playerOf(winnerOf(roundlist.at(2)?.opponentlist?.[0])),
      style: HeadStyle.server,
      isBestOfFive: true,
      playerOf,
    });
  }

  /** The next group, or the one before. */
  btnGroupClick(_event: unknown, by: string): void {
    // At least 1, since a remainder by 0 would make the group NaN.
    const count = Math.max(1, playerData.occupationPVPData.crossFinalsGroupInfos?.length ?? 1);
    // Wraps at both ends. With 4 groups, "-1" from group 1 gives (0 - 1 + 4) % 4 + 1 = 4, and "1"
    // from group 4 gives (3 + 1 + 4) % 4 + 1 = 1. Adding `count` keeps the remainder from being
    // negative.
    this.group = ((this.group - 1 + Number(by) + count) % count) + 1;
    this.updateUI();
  }

  btnCheckClick = (number: number): void => {
    openReport(this.board, number, this.group);
  };
}

/** The finals across servers, with those who stand beside the champion. */
export class OccupationPVPCrossFinalChart extends ContentPanel {
  board = ref(BracketBoard);
  nodeSecond = ref(Node);
  nodeThird = ref(Node);
  second = ref(OccupationPVPHead);
  third = ref(OccupationPVPHead);

  override onLoad(): void {
    this.board.checked = this.btnCheckClick;
  }

  override start(): void {
    const on = overallEventTarget.onFor(this);
    on('CrossOccPvPStageInfo', this.#noticeCame);
    on('CrossOccPvPFightPlayEnd', this.reqInfo);
  }

  #noticeCame = (notice: EventPayloads['CrossOccPvPStageInfo'][0]): void => {
    if (notice?.stage === OccPVPCrossTimeStage.FinalFightEnd) void this.reqInfo();
  };

  override onShowContent(): Promise<void> {
    return this.reqInfo();
  }

  /**
   * An arrow field, because it is also handed over as a listener.
   */
  reqInfo = async (): Promise<void> => {
    await playerData.occupationPVPData.getCrossOccPvPFinalsInfo();
    if (this.valid) this.updateUI();
  };

  updateUI(): void {
    const { occupationPVPData: data } = playerData;
    const { roundList = [], winnerId = 0 } = data.crossFinalsInfo ?? {};
    const { stage, round: present = 0 } = data.getCrossStageByTime(getSecond());
    const isFinal = stage === OccPVPCrossStageTag.FinalWait || stage === OccPVPCrossStageTag.FinalFight;
    const playerOf = (id: number) => data.getCrossPlayerInFinals(id)?.playerInfo;
    // Held back during the finals. Second and third place depend on it below, so they stay hidden
    // with it.
    const champion = isFinal ? undefined : playerOf(winnerId);
    this.board.draw({
      rounds: roundList,
      isRevealed: round => !isFinal || round < present,
      champion,
      style: HeadStyle.server,
      isBestOfFive: true,
      playerOf,
    });
    // Both players of the third round's first match, which is the final itself.
    const last = roundList.at(2)?.opponentlist?.[0]?.opponentlist ?? [];
    // With [7, 9] and winner 9 this finds 7. If nobody is found, 0 is looked up instead.
    this.#show(this.nodeSecond, this.second, champion && playerOf(last.find(id => id !== winnerId) ?? 0));
    this.#show(this.nodeThird, this.third, champion && this.#third(last));
  }

  /** Of those who have lost before the final, the one with most victories. */
  #third(finalists: readonly number[]): PlayerShow | undefined {
    const { playerList = [], roundList = [] } = playerData.occupationPVPData.crossFinalsInfo ?? {};
    // The players of the second round. If they are [1, 2, 3, 4] and the finalists [2, 3], then 1
    // and 4 are left to compare.
    const before = roundList.at(1)?.opponentlist?.flatMap(({ opponentlist = [] }) => opponentlist) ?? [];
    const lost = playerList.filter(({ playerInfo }) => {
      const id = playerInfo?.id ?? 0;
      return before.includes(id) && !finalists.includes(id);
    });
    // `filter` has made a new array, so sorting leaves the stored list in its order. A missing
    // score counts as 0, and of equals the earlier in the list wins. An empty list gives
    // undefined, which hides the place.
    return lost.sort((a, b) => (b.winScore ?? 0) - (a.winScore ?? 0))[0]?.playerInfo;
  }

  #show(place: Node, head: OccupationPVPHead, player: PlayerShow | undefined): void {
    place.active = !!player;
    if (player) head.setData4CrossFinal(player);
  }

  btnCheckClick = (number: number): void => {
    openReport(this.board, number, 0);
  };
}

/**
 * A round not in the list takes the default and counts as not fought. One match with a result is
 * enough.
 */
const hasBeenFought = ({ opponentlist = [] }: TournamentRound = {}): boolean =>
  opponentlist.some(({ resultlist = [] }) => resultlist.length > 0);

/** 0 while there is none. */
function winnerOf(match: TournamentMatch = {}): number {
  const { infoA, infoB } = parseOpponent(match, true);
  return [infoA, infoB].find(side => side?.isWin)?.id ?? 0;
}

/**
 * Shared by both charts across servers; group 0 means the finals after the groups.
 */
function openReport(board: BracketBoard, number: number, group: number): void {
  const report = board.reports.get(number);
  if (!report) return;
  viewManage.shortLoad(DRD.viewObject.occupationPVPReport, view => {
    view.show();
    void view.setData4Cross(report.match, group, report.round);
  });
}
