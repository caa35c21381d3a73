/*
 * Drives the main screen of the team challenge: it loads the player's record, picks a difficulty
 * and a chapter, and has the board draw them. The loaded record is kept in the shared challenge
 * data, and each successful request replaces it with a new object. Drawing goes from difficulty to
 * chapter to red points, and the later steps read what the earlier ones have set. Whenever the
 * player turns out to have a team, checkTCSelfTeam leads him to its room and closes the hall. Code
 * after an await checks that the view is still valid before it touches the board.
 */
import { ref } from '#engine/refs';
import { parse } from '#features/activities/activity-api';
import { copyLevelOf } from '#features/teams/kinds';
import { GameRoute } from '#messages/game-route';
import type { ItemChange } from '#messages/records/item-change';
import type { RankEntry } from '#messages/records/player-show';
import { gameApi } from '#startup/game-api';
import { groupOf, secondsLeftIn } from '#state/activities';
import { tellActivityRed, tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CommonTeamType } from '#state/public-def/cross-server';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { showCommonReward, showPropSourceView } from '#state/utils';
import { ActivityViewObject } from '#ui/activities/activity-view-object';
import { countDown } from '#ui/kit/count-down';
import { ViewEvent } from '#ui/views/view-object';
import { confirmByTips } from '#ui/widgets/confirm';
import type { ActivityTeamChallengeData } from '../challenge-data';
import type { FightRoutes } from '../fight-routes';
import type { ChallengeRecord, ChapterMarks, ChapterRow } from '../rows';
import { ActTeamClgDiff } from '../sys-activity-team-challenge';
import { ActivityTCBoard, showClgTime } from './challenge-board';
import type { ActivityTCTeamHallView } from './team-hall-view';
import type { ActivityTCTeamView } from './team-view';

/** Row of the window-tips table. */
const BUY = 240_001;

/** Operations of the server. */
const Option = { claim: 1, buy: 2 } as const;

/** The player's team, as invitations name it. */
export interface TeamReference {
  serverId: number;
  teamType: CommonTeamType;
  leaderId: number;
  teamId: number;
  /** 0: whoever applies is a member at once. */
  approval: number;
}

/** The challenge for teams of two: four difficulties, whose chapters a team fights one after the other. */
export class ActivityTeamChallengeView extends ActivityViewObject implements FightRoutes {
  board = ref(ActivityTCBoard);

  _teamType: CommonTeamType = CommonTeamType.TeamChallenge;
  /**
   * Stays 0 until a chapter has been drawn, which is how updateRedPoint knows that the board is
   * not filled yet.
   */
  _currChapterId = 0;
  _currDiff: number = ActTeamClgDiff.EASY;
  _diffChapterList: readonly ChapterRow[] = [];
  /**
   * Written by #noteTeam just before a room is initialised, because the room takes its leader and
   * its approval setting from here.
   */
  _teamCreateData: TeamReference | null = null;
  _teamHallView: ActivityTCTeamHallView | null = null;

  /**
   * The room passes this view on to the fight, so the four routes travel with it. They are fields
   * for that reason, and a view for another server can put its own in their place.
   */
  routeEnterChallenge: FightRoutes['routeEnterChallenge'] =
    GameRoute.area_areaActivityTeamHandler_enterChallenge;
  routeSelectBuff: FightRoutes['routeSelectBuff'] = GameRoute.area_areaActivityTeamHandler_selectBuff;
  routeNextRound: FightRoutes['routeNextRound'] = GameRoute.area_areaActivityTeamHandler_nextRound;
  routeTeamChallengeExit: FightRoutes['routeTeamChallengeExit'] =
    GameRoute.area_teamHandler_teamChallengeExit;

  get actId(): number {
    return this._activityId;
  }

  get curDiff(): number {
    return this._currDiff;
  }

  get teamType(): CommonTeamType {
    return this._teamType;
  }

  get teamData(): ActivityTeamChallengeData {
    return playerData.actTeamChallengeData;
  }

  get teamCreateData(): TeamReference | null {
    return this._teamCreateData;
  }

  get diffChapterList(): readonly ChapterRow[] {
    return this._diffChapterList;
  }

  /** The set of chapters. */
  get stage(): number {
    return groupOf(this.actId);
  }

  protected get title(): string {
    return sysData.sysActivity.activityConfigs.get(this.actId)?.name ?? '';
  }

  override getViewName(): string {
    return 'ActivityTeamChallengeView';
  }

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    // A team just created is opened for the difficulty on screen, so that one is passed on and
    // takes precedence over whatever level the team record gives.
    on('CommonTeamOnCreate', ({ teamType }) => {
      if (teamType === this._teamType) void this.checkTCSelfTeam(this._currDiff);
    });
    on('CommonTeamLeaderChange', ({ teamType }) => {
      if (teamType === this._teamType) this.#followLeader();
    });
    // With a room on screen the count is left alone here; the record is fetched again after the
    // fight, through load.
    on('onTeamChallengeFightInfo', () => {
      if (!this.#room) void this.#refreshCount();
    });
    on('updateDayAlarmClock', () => void this.#refreshRecord());
    watchDots(this, () => this.updateRedPoint());
    on('CommonTeamApplyUpdate', () => this.updateRedPoint());
  }

  override sendEvent(event: ViewEvent): void {
    super.sendEvent(event);
    if (event === ViewEvent.close) this.#tellRed();
  }

  override init(activityId: number): void {
    super.init(activityId);
    void this.load();
  }

  /** After a fight the difficulty stays. Without an answer nothing changes. */
  async load(picksDiff = true): Promise<void> {
    this.board.view = this;
    this.board.actName.text = this.title;
    countDown(this.board.duration, () => this.secondsLeft(), '剩余时间：');
    // Without a record the difficulty and the drawing stay as they were. The view may also have
    // been closed while the request was under way.
    if (!(await this.requestRecord()) || !this.valid) return;
    const { teamData } = this;
    // The stored difficulty of a team beats the picked one: if the default gives 1 and the store
    // holds 3, the screen shows 3. A stored 0 counts as none.
    if (picksDiff) this._currDiff = this.#defaultDiff();
    if (teamData.teamChallengeDiff !== 0) this._currDiff = teamData.teamChallengeDiff;
    // Must come before the team check, which redraws only when the team's difficulty differs from
    // the current one. Without this call a player with no team would see an empty board.
    this.flushTeamChallengeDiffView();
    await this.checkTCSelfTeam();
  }

  // What the server of the own area does; the challenge across servers has its own

  protected secondsLeft(): number {
    return secondsLeftIn(this.actId);
  }

  /** Brings the record with the chapters that have been passed. */
  protected async requestRecord(): Promise<boolean> {
    const { activityApi } = gameApi;
    // Both answers are needed: if either is missing, the stored record is left untouched and the
    // caller gets false. The marks from the second request take the place of any passList in the
    // first.
    const [record, passed] = await Promise.all([
      activityApi.requestActivityData<ChallengeRecord>(this.actId),
      activityApi.getPassList(this.actId),
    ]);
    if (!record || !passed) return false;
    const passList = (parse(passed.passList) ?? {}) as ChapterMarks;
    this.teamData.teamChallengeData = { ...record, passList };
    return true;
  }

  protected requestOption(request: object): Promise<Record<string, unknown> | undefined> {
    return gameApi.activityApi.requestOptionOnce(this.actId, JSON.stringify(request));
  }

  /** Opens a team of the player's own. */
  requestTeamChallengeRecruit(diff: number, actId: number): Promise<unknown> {
    return gameApi.activityApi.teamChallengeRecruit(diff, actId);
  }

  /** Positions count teams from 1, and both ends belong to the page. */
  requestRankInfo(
    startPos: number,
    endPos: number,
    diff: number,
  ): Promise<{ list?: RankEntry[] } | undefined> {
    return gameApi.activityApi.activityMultiRankGet(this.actId, startPos, endPos, diff);
  }

  // Difficulties

  #defaultDiff(): number {
    // Looks for the first difficulty with a reward to claim, then for the first that is unfinished
    // and whose day has come, and falls back to the easiest. checkDiffIsPass returns 0 once
    // everything is passed, so a finished difficulty without a reward is skipped.
    const { teamData } = this;
    const all = Object.values(ActTeamClgDiff);
    const isNext = (diff: number) =>
      teamData.checkDiffIsPass(diff) !== 0 && teamData.checkDiffIsOpen(diff).dayCondition;
    return all.find(diff => teamData.checkTCDiffRewardRed(diff)) ?? all.find(isNext) ?? ActTeamClgDiff.EASY;
  }

  flushTeamChallengeDiffView(): void {
    // The rows have to be replaced first, since #defaultChapter searches them. The red points come
    // last because they need a chapter above 0.
    this._diffChapterList = sysData.sysActTeamChallenge.getChapters(this.stage, this._currDiff);
    this.board.showDiff();
    this.flushTeamChallengeChapterInfo(this.#defaultChapter());
    this.updateRedPoint();
  }

  /** One whose reward waits, or the next to be passed. */
  #defaultChapter(): number {
    // checkDiffIsPass gives the level to be passed next, or 0 when none is left. With 10 rows, all
    // passed and nothing to claim, 0 turns into 10, the last chapter. This relies on levels that
    // count up from 1 without gaps.
    const { teamData, _currDiff: diff, _diffChapterList: rows } = this;
    const claimable = rows.find(({ level }) => teamData.checkTCChapterReward(diff, level))?.level;
    return claimable ?? (teamData.checkDiffIsPass(diff) || rows.length);
  }

  onclickLockTips(diff: number): void {
    if (diff === this._currDiff) return;
    const lock = this.teamData.lockOf(diff);
    if (!lock) {
      this._currDiff = diff;
      this.flushTeamChallengeDiffView();
      return;
    }
    this.viewManage.showTips(lock);
    // The tap has ticked the tag of the locked difficulty, so the tick is put back on the current
    // one, a moment later rather than within the tap. Tags are indexed from 0 and difficulties
    // from 1: difficulty 2 is tag 1.
    this.scheduleOnce(() => {
      this.board.diffTag[this._currDiff - 1]!.checked = true;
    });
  }

  /** Below 0 where none are counted: who has passed a difficulty may help others as often as he likes. */
  getCurrDiffClgTime(): number {
    // With a maximum of 5 and a count of 3 the result is 2; a count of 7 gives 0, not a negative
    // number. That matters because -1 means uncounted, while exactly 0 makes #challenge offer a
    // purchase.
    const { teamData } = this;
    if (!teamData.teamChallengeData || teamData.checkDiffIsPass(this._currDiff) === 0) return -1;
    const { count = 0 } = teamData.teamChallengeData;
    return Math.max(0, sysData.sysActTeamChallenge.maxClgCount - count);
  }

  /** A fight of the player's team has begun. */
  async #refreshCount(): Promise<void> {
    if ((await this.requestRecord()) && this.valid)
      showClgTime(this.board.clgTime, this.getCurrDiffClgTime());
  }

  /**
   * Redraws everything for the same difficulty, so a chapter the player had selected gives way to
   * the default one.
   */
  async #refreshRecord(): Promise<void> {
    if ((await this.requestRecord()) && this.valid) this.flushTeamChallengeDiffView();
  }

  flushTeamChallengeChapterInfo(chapter: number): void {
    this._currChapterId = chapter;
    this.board.showChapter(chapter);
  }

  // Red points

  updateRedPoint(): void {
    if (this._currChapterId > 0) this.board.showRed();
  }

  #tellRed(): void {
    tellActivityRed(this.actId, this.teamData.checkRed());
  }

  // Buttons

  async onclickButton(id: string): Promise<void> {
    if (id === '1') await this.#claim();
    else if (id === '2') await this.#challenge();
    else if (id === '3')
      this.viewManage.open(DRD.viewObject.activityTCRankView, view => view.init(this._currDiff, this));
    else if (id === '4')
      this.viewManage.open(DRD.viewObject.activityTCDiffRewardView, view =>
        view.init(this.stage, this._currDiff),
      );
    else if (id === '5') this.teamChallengeBuyChallengeCount(() => {});
  }

  async #claim(): Promise<void> {
    const { teamData, _currDiff, _currChapterId } = this;
    // A chapter that has not been passed sends no request at all.
    if (!teamData.checkChatperIsPass(_currDiff, _currChapterId)) return;
    const request = { opt: Option.claim, diff: _currDiff, level: _currChapterId };
    const reply = await this.requestOption(request);
    if (!reply) return;
    // The reply says which chapter was paid out. The current selection is no substitute, as the
    // player may have switched while the request ran.
    const { diff, level, reward } = reply as { diff: number; level: number; reward: ItemChange[] };
    const record = teamData.teamChallengeData!;
    const rewardList = record.rewardList ?? {};
    // Copies at each level and adds one mark: { 1: { 1: 1 } } becomes { 1: { 1: 1, 2: 1 } } after
    // a claim for difficulty 1, level 2.
    const marks = { ...rewardList[diff], [level]: 1 };
    teamData.teamChallengeData = { ...record, rewardList: { ...rewardList, [diff]: marks } };
    // Bag, reward window and red point do not depend on this screen, so they are served before the
    // check for a closed view.
    void playerData.bag.resultData(reward);
    showCommonReward(reward);
    this.#tellRed();
    if (!this.valid) return;
    // Moves on to the next chapter only if the player is still looking at the one he claimed.
    if (diff === this._currDiff && level === this._currChapterId)
      this.flushTeamChallengeChapterInfo(this.#defaultChapter());
    this.updateRedPoint();
  }

  async #challenge(): Promise<void> {
    const { teamData } = this;
    // Only 0 stops here. The -1 of a player who has finished the difficulty goes on to the team.
    if (this.getCurrDiffClgTime() === 0) {
      this.teamChallengeBuyChallengeCount(() => {});
      return;
    }
    if (teamData.checkTeamChallengeCountRed()) {
      teamData.setTeamChallengeCountRedData();
      this.updateRedPoint();
      tellRed(RedPointType.homeEnter);
    }
    // The hall of a view that has closed would lead to no room.
    if ((await this.checkTCSelfTeam()) || !this.valid) return;
    this.viewManage.open(DRD.viewObject.activityTCTeamHallView, view => {
      view.setData(this._teamType, this._currDiff, this.actId, this);
      // Kept so that checkTCSelfTeam can close the hall once the room is there.
      this._teamHallView = view;
    });
  }

  /** `done` runs only when the player has bought one. */
  teamChallengeBuyChallengeCount(done: () => void): void {
    const [itemId, amount] = sysData.sysActTeamChallenge.teamChallengeMainConfig.buyCost;
    if (playerData.bag.getAmount(itemId) < amount) {
      showPropSourceView(itemId);
      return;
    }
    confirmByTips(BUY, () => void this.#buy(done), { values: [amount] });
  }

  /** One at a time: whoever no longer wants to be asked buys with each tap. */
  #buy = oneAtATime(async (done: () => void) => {
    const reply = await this.requestOption({ opt: Option.buy });
    if (!reply) return;
    void playerData.bag.resultData(reply.cost as ItemChange[]);
    const { teamData } = this;
    // The count comes from the server's reply instead of being worked out here. The callback runs
    // even if this view has closed meanwhile, so it has to check its own view.
    teamData.teamChallengeData = { ...teamData.teamChallengeData, count: Number(reply.count) };
    done();
    if (this.valid) showClgTime(this.board.clgTime, this.getCurrDiffClgTime());
  });

  // The player's team

  get #room(): ActivityTCTeamView | null {
    return this.viewManage.getViewByName<ActivityTCTeamView>('ActivityTCTeamView');
  }

  /** Shows the room of the player's team, if he has one. `diff` is for a team that has just been opened. */
  async checkTCSelfTeam(diff?: number): Promise<boolean> {
    // Asks the server for the team, then reads the result from the shared team data. False means
    // no team, a closed view or no chapter for the difficulty; #challenge then opens the hall if
    // the view is still valid.
    const { teamData } = playerData;
    await teamData.reqSelfTeam(this._teamType, teamData.serverOf(this._teamType));
    const team = teamData.getTeam(this._teamType);
    if (!team || !this.valid) return false;
    this.#noteTeam();
    // An explicit difficulty wins, then the team's own, then the one on screen. If a player
    // looking at 1 has joined a team for 3, the row is the first chapter of 3 and the screen
    // switches to 3.
    const row = this.#firstChapter(diff ?? copyLevelOf(team) ?? this._currDiff);
    if (!row) return false;
    // Who has joined a team plays what that has chosen.
    if (row.difficulty !== this._currDiff) {
      this._currDiff = row.difficulty;
      this.flushTeamChallengeDiffView();
    }
    const known = this.#room;
    // An open room is filled again instead of being loaded a second time, so its init has to bear
    // repeated calls.
    if (known) known.init(row, this, team.members ?? []);
    else
      await this.viewManage.shortLoad(DRD.viewObject.activityTCTeamView, view => {
        view.show();
        view.init(row, this, team.members ?? []);
      });
    if (this._teamHallView?.valid) this._teamHallView.close();
    this._teamHallView = null;
    return true;
  }

  #firstChapter = (diff: number): ChapterRow | undefined =>
    sysData.sysActTeamChallenge.getChapters(this.stage, diff)[0];

  #noteTeam(): void {
    const { teamData } = playerData;
    const { id: teamId = 0, leader: leaderId = 0, approval = 0 } = teamData.getTeam(this._teamType) ?? {};
    const { _teamType: teamType } = this;
    this._teamCreateData = { serverId: teamData.serverOf(teamType), teamType, leaderId, teamId, approval };
  }

  /**
   * Uses the team data already at hand and asks the server for nothing. The reference is renewed
   * before the room's init, which would otherwise take over the former leader.
   */
  #followLeader(): void {
    const team = playerData.teamData.getTeam(this._teamType);
    if (!team) return;
    this.#noteTeam();
    const row = this.#firstChapter(copyLevelOf(team) ?? this._currDiff);
    if (row) this.#room?.init(row, this, team.members ?? []);
  }
}
