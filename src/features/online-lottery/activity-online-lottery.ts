/*
 * Runs the prize wheel: it shows how many spins are left, asks the server for one and lets a light
 * run to the place that was won. What is on the screen follows from #left, worked out anew from
 * the player's record and server time, so refresh may be called whenever either changes. A spin
 * goes from a button through requestReward, which books the prize at once, to #spin and then
 * #endSpin, which shows it. While #won is set, no other spin starts and the idle light stands
 * still.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { GameRoute } from '#messages/game-route';
import type { ItemChange } from '#messages/records/item-change';
import { gameApi } from '#startup/game-api';
import { cvSdk, pe_adPlayState } from '#startup/platform/cv-sdk';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getSecond, showCommonReward, timeConvert } from '#state/utils';
import { PrizePlanet } from '#ui/activities/prize-planet';
import { PrizeWheel } from '#ui/activities/prize-wheel';
import { RunningLight } from '#ui/activities/running-light';
import { FullScreenView } from '#ui/views/full-screen-view';
import { viewManage } from '#ui/views/view-manage';
import { tellDot, videos } from './dot';
import { drawsLeft } from './draws-left';

const VIDEO = 401;

/** While nobody spins it wanders by itself, and rests for a while after a spin. */
const IDLE_STEP = 1;
const IDLE_PAUSE = 5;

/** A wheel that can be spun a few times a day, then some more times for a video each. */
export class ActivityOnlineLottery extends FullScreenView {
  wheel = ref(PrizeWheel);
  /** Spins for nothing. */
  prompt = ref(Sprite);
  promptRed = ref(Node);
  freeNode = ref(Node);
  freeButton = ref(Sprite);
  freeLabel = ref(Label);
  countLabel = ref(Label);
  /** With the time until the next spin. */
  rest = ref(Node);
  timeLabel = ref(Label);
  rewardLabel = ref(Label);
  iconNode: readonly PrizePlanet[] = [];
  #lit = 0;
  /** Under way: what has been won, and is the player's already. */
  #won: ItemChange[] | null = null;
  readonly #spin = new RunningLight(this, () => this.#light(this.#lit + 1));

  override onLoad(): void {
    const { onlineRewardsRef: prizes } = sysData.sysOnlineRewards;
    this.iconNode = this.wheel.show(prizes, PrizePlanet, (place, { rewards }) => place.setReward(rewards));
    overallEventTarget.on('ActivityOnlineRewardRefresh', this.refresh, this);
    this.refresh();
    this.schedule(this.#wander, IDLE_STEP);
    // With no free spin left the player now sees the offer of videos, so the dot need not call him
    // for them again.
    if (this.#left.free === 0) videos.areKnown = true;
    tellDot(false);
  }

  override onDestroy(): void {
    this.#endSpin();
  }

  /**
   * Needs drawRef to be there: drawsLeft takes it apart without a check.
   */
  get #left() {
    return drawsLeft(sysData.sysOnlineRewards.drawRef!, playerData.onlineData, getSecond());
  }

  override refresh = (): void => {
    // Taken off first, so that repeated refreshes never leave two timers. updateTime must run
    // before the timer is set, as it removes the timer itself when nothing rests.
    this.unschedule(this.updateTime);
    this.updateTime();
    if (this.#left.rest > 0) this.schedule(this.updateTime, 1);
  };

  updateTime = (): void => {
    const { free, all, rest } = this.#left;
    const isResting = rest > 0;
    this.countLabel.text = `今日剩余次数：${free}次`;
    this.rest.active = isResting;
    this.timeLabel.text = timeConvert(rest, false);
    this.rewardLabel.node.active = !isResting;
    this.promptRed.active = free > 0 && !isResting;
    this.prompt.grey = !this.promptRed.active;
    this.freeNode.active = free === 0;
    // rest is 0 once the day is used up, so all has to be checked as well. With 3 free spins and 2
    // for videos, the fourth spin leaves free 0 and all 1, and the label below reads 免费1/2.
    this.freeButton.grey = all === 0 || isResting;
    this.freeLabel.text = `免费${all}/${sysData.sysOnlineRewards.drawRef!.extractionCostAd}`;
    if (!isResting) this.unschedule(this.updateTime);
  };

  onclickPrompt(): unknown {
    const { free, rest } = this.#left;
    if (free === 0) return undefined;
    return rest > 0 ? viewManage.showTips('冷却时间未到') : this.requestReward();
  }

  onFreeButtonClickCB(): void {
    const { all, rest } = this.#left;
    // Checked before the video starts: requestReward gives up while a spin is under way, and the
    // video would have been watched for nothing.
    if (all === 0 || this.#won) return;
    if (rest > 0) {
      viewManage.showTips('冷却时间未到');
      return;
    }
    cvSdk.showRewardedVideoAd(VIDEO, state => {
      if (state !== pe_adPlayState.success) {
        viewManage.showTips('广告播放失败！');
        return;
      }
      videos.areKnown = false;
      void this.requestReward();
    });
  }

  requestReward = oneAtATime(async () => {
    if (this.#won) return;
    const reply = await gameApi.askOnce(GameRoute.connector_onlineRewardsHandler_requestOnlineReward, {});
    if (!reply) return;
    const { rewardNum = 0, rewardTime = 0, id = 1, rewards = [] } = reply;
    // The prize is booked before the light runs, so leaving the view in the middle loses nothing.
    Object.assign(playerData.onlineData, { rewardNum, rewardTime });
    void playerData.bag.resultData(rewards);
    tellDot(false);
    if (!this.valid) {
      showCommonReward(rewards);
      return;
    }
    this.refresh();
    this.unschedule(this.#wander);
    this.#light(0);
    this.#won = rewards;
    // One whole round, then on to the prize, whose id counts from 1. With 8 places and id 3 that
    // is 10 steps from place 0, and 10 % 8 = 2 is the third place.
    this.#spin.run(id + this.iconNode.length - 1, () => {
      this.#endSpin();
      this.scheduleOnce(() => this.schedule(this.#wander, IDLE_STEP), IDLE_PAUSE);
    });
  });

  /** Also when the player leaves before the light has come to rest. */
  #endSpin(): void {
    if (!this.#won) return;
    const won = this.#won;
    // Cleared before anything else happens, so a second call, from onDestroy or the end of the
    // run, shows no second reward.
    this.#won = null;
    this.#spin.stop();
    showCommonReward(won);
  }

  #wander = (): void => {
    // The pause after one spin can end during the next one, and this timer would then push the
    // running light off its count.
    if (!this.#won) this.#light(this.#lit + 1);
  };

  #light(place: number): void {
    this.#lit = place % this.iconNode.length;
    for (const [i, { light, seat }] of this.iconNode.entries()) {
      light.active = i === this.#lit;
      seat.chosen = i === this.#lit;
    }
  }
}
