/*
 * Leads the player through a quiz: it joins, then shows a countdown to the round, the running
 * question, or the time of the next quiz. init loads the quiz record and joins; #follow picks the
 * display that fits the record. When a timer runs out, #lookAgain leaves a second for pushed news,
 * and #ask fetches the state itself if none came. If that fetch finds the quiz over, the ranking
 * opens.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { closeWithGuild } from '#features/guild/close-with-guild';
import { GameRoute } from '#messages/game-route';
import { gameApi } from '#startup/game-api';
import { dayNumber, timeOn } from '#startup/game-calendar';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { add0, getSecond } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { ViewObject } from '#ui/views/view-object';
import { GuildAnswerMap } from './arena/guild-answer-map';
import { GuildAnswerCountdown } from './guild-answer-countdown';
import { GuildAnswerTopic } from './guild-answer-topic';
import { QuizStatus } from './timetable';

/** Of the activity calendar. */
const CALENDAR_ROW = 2;

/** Where the quiz takes place. */
export class GuildAnswerView extends ViewObject {
  comCountdown = ref(GuildAnswerCountdown);
  map = ref(GuildAnswerMap);
  /** While none is on. */
  nodeClosed = ref(Node);
  txtClosed = ref(Label);
  /**
   * Keeps init, which runs on enabling and again on QuizContestBegin, from joining twice; refresh
   * clears it to join anew.
   */
  #hasJoined = false;

  get topic(): GuildAnswerTopic {
    return this.getComponent(GuildAnswerTopic)!;
  }

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('QuizContestBegin', this.init);
    on('QuizContestNewRound', this.#follow);
    on('QuizContestNewQuestion', this.#follow);
    closeWithGuild(this);
    this.topic.setMap(this.map);
    this.map.ground.tapped = ({ x }) => {
      if (!this.topic.canAnswer) return;
      // Taps left of x = 0 count as right, those at 0 or beyond as wrong.
      if (x < 0) this.topic.onClickRight();
      else this.topic.onClickWrong();
    };
  }

  override onEnable(): void {
    void this.init();
  }

  override refresh(): void {
    this.#hasJoined = false;
    void this.init();
  }

  init = async (): Promise<void> => {
    const { guild } = playerData;
    await guild.requestAnswerData();
    if (this.valid && this.#isOn && !this.#hasJoined) {
      const reply = await gameApi.ask(GameRoute.area_areaHandler_joinQuizContest, {});
      this.#hasJoined = reply !== undefined;
      // Asked again, since the first reply was made before joining.
      await guild.requestAnswerData();
    }
    // The view may have been closed during the waits above.
    if (!this.valid) return;
    this.topic.init();
    this.#follow();
    if (this.#isOn) await this.map.initPlayer();
  };

  get #basic() {
    return playerData.guild.guildAnswerData?.basic ?? {};
  }

  get #isOn(): boolean {
    const { status = QuizStatus.none } = this.#basic;
    return status !== QuizStatus.none && status !== QuizStatus.over;
  }

  /** Counts down to what comes next. */
  #follow = (): void => {
    const { round = 0, question = 0 } = this.#basic;
    this.nodeClosed.active = !this.#isOn;
    // Both timed displays go first, so that at most one comes back below. Hiding the countdown
    // also drops its callback.
    this.comCountdown.node.active = false;
    this.topic.nodeTopic.active = false;
    this.topic.nodeBar.active = this.#isOn;
    // setTimeUp brings the buttons back if there is still time to answer.
    this.topic.setOptionVisible(false);
    if (!this.#isOn) {
      this.#tellWhen();
      return;
    }
    const times = playerData.guild.getAnswerCurTimeInfo(round, question);
    // While question is 0, the wait is for the round to start.
    if (question > 0) this.topic.setTimeUp(times, this.#lookAgain);
    else this.comCountdown.setTimeUp(times.roundStartTime, this.#lookAgain);
  };

  /** Then comes a question, a round or the end; should no news come, he asks. */
  #lookAgain = (): void => {
    this.scheduleOnce(() => void this.#ask(), 1);
  };

  async #ask(): Promise<void> {
    // If either display is active again, news came within the second and nothing need be fetched.
    if (this.topic.nodeTopic.active || this.comCountdown.node.active) return;
    // No join has succeeded yet, so the whole start is run again.
    if (!this.#hasJoined) {
      await this.init();
      return;
    }
    await playerData.guild.requestAnswerData();
    if (!this.valid) return;
    this.topic.updateInfo();
    this.#follow();
    // While the quiz is on, #follow has just started the next timer, which leads back here.
    if (this.#isOn) return;
    overallEventTarget.emit('QuizContestEnd');
    this.onClickRank();
  }

  #tellWhen(): void {
    const [[hour = 0, minute = 0] = []] =
      sysData.sysActivity.getActivityScheduleCfg(CALENDAR_ROW)?.realTime ?? [];
    const now = getSecond();
    const begin = timeOn(dayNumber(now), [hour, minute]);
    // At the exact start the comparison already fails: with 20:30 set, 20:30:00 reads as 明天.
    const day = now < begin ? '今天' : '明天';
    this.txtClosed.text = `下一场答题：${day}${add0(hour)}:${add0(minute)}`;
  }

  onClickRank(): void {
    viewManage.open('view/guildAnswerRank', view => view.init());
  }
}
