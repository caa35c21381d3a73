/*
 * Runs one question on screen: its text, the seconds left, the head count of both sides and the
 * player's own choice. The figures come from the guild's shared quiz record, which the push
 * handlers update before they emit the events listened for here. The owner calls init, then
 * setTimeUp for each question, and is called back once endTime has come. A click by itself moves
 * no mark: that waits for the answer event.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, showCommonReward } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import type { GuildAnswerMap } from './arena/guild-answer-map';
import type { QuizTimes } from './timetable';

/**
 * Both values are sent as the answer and match the places in optionPlayerCount: 0 is wrong, 1 is
 * right.
 */
const RIGHT = 1;
const WRONG = 0;

/** Seconds until the reward shows: first all see who was right. */
const MOMENT = 1;

/** The statement, the time that is left for it, and the two sides. */
export class GuildAnswerTopic extends Component {
  txtTitle = ref(Label);
  txtTime = ref(Label);
  txtTopic = ref(Label);
  txtCorrect = ref(Label);
  txtNumRight = ref(Label);
  txtNumWrong = ref(Label);
  nodeTopic = ref(Node);
  /** The buttons, and what stands there for who is out. */
  nodeBar = ref(Node);
  nodeRight = ref(Node);
  nodeWrong = ref(Node);
  nodeOption = ref(Node);
  nodeOut = ref(Node);
  txtOut = ref(Label);
  nodeRightSelected = ref(Node);
  nodeWrongSelected = ref(Node);
  map: GuildAnswerMap | null = null;
  timeInfo: Partial<QuizTimes> | null = null;
  cb: (() => void) | null = null;
  curOption: number | undefined;

  override onLoad(): void {
    const on = overallEventTarget.onFor(this);
    on('QuizContestUpdateInfo', this.updateOption);
    on('QuizContestNewRound', this.onNewRound);
    on('QuizContestNewQuestion', this.onNewQuestion);
    on('QuizContestQuestionCheck', this.onQuestionCheck);
    on('QuizContestPlayerAnswer', this.onPlayerAnswer);
  }

  get #basic() {
    return playerData.guild.guildAnswerData?.basic ?? {};
  }

  init(): void {
    this.txtNumRight.text = '0';
    this.txtNumWrong.text = '0';
    this.#showOwnOption();
    this.updateInfo();
    this.updateOption();
  }

  setMap(map: GuildAnswerMap): void {
    this.map = map;
  }

  #showOwnOption(): void {
    // Before a choice is made this is undefined, and neither side is marked.
    this.curOption = this.#basic.selfInfo?.option;
    this.setOptionSelected(this.curOption);
  }

  updateInfo(): void {
    const { questionId, question = 0, questionTotal = 0, round = 1, selfInfo = {} } = this.#basic;
    const { score = 0, failed = 0 } = selfInfo;
    this.txtTopic.text = sysData.sysGuild.findQuestionById(questionId)?.describe ?? '';
    this.txtTitle.text = `题目${question}`;
    this.txtCorrect.text = `${score}/${questionTotal}`;
    // canAnswer reads this node, so hiding it also stops taps on the ground from counting.
    this.nodeOption.active = failed === 0;
    this.nodeOut.active = failed > 0;
    // Whoever is out in round 1 waits for the next round, from round 2 on for the result.
    this.txtOut.text = round > 1 ? '已淘汰！等待结果！' : '已淘汰！等待下一轮！';
  }

  updateOption = (): void => {
    const [wrong = 0, right = 0] = playerData.guild.guildAnswerData?.optionPlayerCount ?? [];
    this.txtNumRight.text = String(right);
    this.txtNumWrong.text = String(wrong);
  };

  // The time

  setTimeUp(timeInfo: Partial<QuizTimes>, done: () => void): void {
    this.timeInfo = timeInfo;
    this.cb = done;
    this.nodeTopic.active = true;
    this.schedule(this.countdown, 1);
    this.countdown();
  }

  override onDisable(): void {
    this.#stop();
  }

  #stop(): void {
    this.unschedule(this.countdown);
    this.cb = null;
  }

  /**
   * The buttons go at responseEndTime, the topic at endTime. With these at 103 and 108, second 100
   * shows 3秒, second 105 shows 0秒 without buttons, and second 108 closes the topic and calls back.
   */
  countdown = (): void => {
    const { responseEndTime = 0, endTime = 0 } = this.timeInfo ?? {};
    const left = Math.max(0, responseEndTime - getSecond());
    this.setOptionVisible(left > 0);
    this.txtTime.text = `${left}秒`;
    if (endTime > getSecond()) return;
    // #stop clears cb, so it is read first; the old timer is gone before the callback can start a
    // new one.
    const { cb } = this;
    this.#stop();
    this.nodeTopic.active = false;
    cb?.();
  };

  // The sides

  /** Until the time is up, unless the player is out. */
  get canAnswer(): boolean {
    // Read off the nodes: countdown hides nodeTopic and nodeRight, updateInfo hides nodeOption.
    return this.nodeTopic.active && this.nodeOption.active && this.nodeRight.active;
  }

  setOptionVisible(isVisible: boolean): void {
    this.nodeRight.active = isVisible;
    this.nodeWrong.active = isVisible;
  }

  /**
   * Compared strictly, because WRONG is 0 and a missing option must not pass for it.
   */
  setOptionSelected(option: number | undefined): void {
    this.nodeRightSelected.active = option === RIGHT;
    this.nodeWrongSelected.active = option === WRONG;
  }

  /** The player stands there once the server says so. */
  onClickRight(): void {
    void gameApi.guildApi.onAnswer(RIGHT);
  }

  onClickWrong(): void {
    void gameApi.guildApi.onAnswer(WRONG);
  }

  onPlayerAnswer = ({ playerId, optionId }: { playerId?: number; optionId?: number }): void => {
    // The event also comes for other contestants.
    if (playerId !== playerData.getPlayerId()) return;
    this.curOption = optionId;
    this.setOptionSelected(optionId);
  };

  onQuestionCheck = ({ answer, rewards }: { answer?: number; rewards: readonly ItemChange[] }): void => {
    // The losing side drops to 0 on screen only; the counts in the record are not touched here.
    (answer === RIGHT ? this.txtNumWrong : this.txtNumRight).text = '0';
    this.updateInfo();
    if (rewards.length > 0) this.scheduleOnce(() => showCommonReward(rewards), MOMENT);
  };

  onNewRound = (): void => {
    this.updateInfo();
    this.updateOption();
    this.#showOwnOption();
  };

  /**
   * The mark on the chosen side is left standing, unlike in onNewRound, which reads it anew.
   */
  onNewQuestion = (): void => {
    // What the last answer has brought must not cover it.
    viewManage.getViewByName('RewardView')?.close();
    this.updateInfo();
    this.updateOption();
  };
}
