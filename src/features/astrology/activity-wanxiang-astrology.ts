/*
 * Lets the player pay stones for draws on a turning star board. refresh() takes the record with
 * its table rows and fills the board, the milestones and the prices. A tap on a draw button goes
 * through onclickDraw to onHandleLottery, which checks the stones and the chosen prize and hands
 * the number of draws to the inherited draw(). play() turns the board, then playEnd lights what
 * was drawn and calls finish(). isPlaying keeps a refresh or a second draw out of a running one.
 */
import { tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { hasFreeGift } from '#features/activities/gifts';
import { AnimatedDrawPage } from '#features/prize-draws/animated-draw-page';
import { DrawButton } from '#features/prize-draws/draw-button';
import { showMilestones } from '#features/prize-draws/milestones';
import { PrizeBoard } from '#features/prize-draws/prize-board';
import { DrawOption } from '#features/prize-draws/rows';
import { lacksChoice } from '#features/prize-draws/rules';
import { activityRecord } from '#state/activities';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ACTIVITY_MODE_TYPE } from '#state/public-def/activities';
import { sysData } from '#state/sys-data';
import { openHelpWindow } from '#state/utils';
import { Track } from '#ui/kit/track';
import { viewManage } from '#ui/views/view-manage';
import { starTablesOf } from './star-lookup';

/** Seconds in which the planets go around, so many times. */
const TURN = 2;
const ROUNDS = 2;
/** Seconds for which the prizes that came are lit. */
const LIGHT = 1;

/** Whoever has so many stones draws as often with the button for ten. */
const HUNDRED = 100;

/** Prizes on a chart of stars. */
export class ActivityWanxiangAstrology extends AnimatedDrawPage {
  protected readonly skipKey = 'Activity_Wanxiang_skipAni';
  board = ref(PrizeBoard);
  track = ref(Track);
  one = ref(DrawButton);
  ten = ref(DrawButton);
  hundredHint = ref(Node);
  crystalRed = ref(Node);

  override init(parentActId: number, actId: number): void {
    super.init(parentActId, actId);
    // One reply can change several items, with an event for each, so the prices are scheduled
    // instead of being worked out inside the event. refreshCostTxt is an arrow field and keeps its
    // this when handed over bare.
    overallEventTarget.on('BagItemChange', () => this.scheduleOnce(this.refreshCostTxt), this);
  }

  get #record() {
    return activityRecord(ACTIVITY_MODE_TYPE.WANXIANG_ZHANXING, this._actId);
  }

  override refresh(): void {
    const record = this.#record;
    // The record already counts a draw while the board still turns; filling the board anew at that
    // moment would disturb the turn.
    if (!record || this.isPlaying) return;
    const { prizes, milestones } = starTablesOf(this._actId, record);
    this.board.show(this._actId, prizes, record);
    showMilestones(this.track, this._actId, milestones, record);
    this.refreshCostTxt();
  }

  /**
   * Does not look at isPlaying, so the prices follow the bag even during a turn. Without a star
   * row they stay as they were.
   */
  refreshCostTxt = (): void => {
    const record = this.#record;
    const star = record && starTablesOf(this._actId, record).star;
    if (!star) return;
    this.one.show(star.cost, 1);
    this.ten.show(star.cost, 10);
    this.hundredHint.active = playerData.bag.getAmount(star.cost) >= HUNDRED;
    this.crystalRed.active = hasFreeGift(star.gift, record.giftpack);
  };

  onclickDraw(_event: unknown, times: string): Promise<void> {
    return this.onHandleLottery(Number(times));
  }

  async onHandleLottery(times: number): Promise<void> {
    const record = this.#record;
    if (this.isPlaying || !record) return;
    const { star, prizes } = starTablesOf(this._actId, record);
    const owned = playerData.bag.getAmount(star?.cost ?? 0);
    if (times > owned) {
      viewManage.showTips('物品不够');
      return;
    }
    if (lacksChoice(prizes, record)) {
      viewManage.showTips('请先选择奖励');
      return;
    }
    // With 130 stones the button for ten draws 100 and leaves 30; with 99 it draws 10. The check
    // above still holds for the raised number, as it is chosen only when 100 stones are there.
    const num = times === 10 && owned >= HUNDRED ? HUNDRED : times;
    await this.draw({ opt: DrawOption.draw, actId: this._actId, num });
  }

  protected play(): void {
    void audioManage.playLoopAudio('sound/sound_5');
    const { node, prizes } = this.board;
    const turn = (angle: number) => {
      // At a share of 0.25 the board stands at -180 and each picture at +180, which cancel out.
      node.angle = angle;
      // The pictures stay upright.
      for (const prize of prizes.values()) prize.node.angle = -angle;
    };
    tween(this)
      .during(TURN, share => turn(-360 * ROUNDS * share), 'sineInOut')
      .call(() => {
        // Two rounds end at -720, which looks the same as 0, so the reset is not seen.
        turn(0);
        this.playEnd();
      })
      .start();
  }

  playEnd(): void {
    // Without a drawn result nothing is lit, but finish() still has to run to end the draw.
    this.board.flash(this.drawn?.randIds ?? [], LIGHT);
    this.finish();
  }

  // Further views

  onclickHelp(_event: unknown, which: 'help' | 'helpId'): void {
    const record = this.#record;
    const star = record && starTablesOf(this._actId, record).star;
    if (star) openHelpWindow(star[which]);
  }

  onCrystalBtnClickCB(): void {
    if (!this.#record) return;
    viewManage.open('view/activity/activity_wanxiang_astrology/activity_crystal_treasure', view =>
      view.init(this._actId),
    );
  }

  onRankBtnClickCB(): void {
    // The bands depend on the group alone, unlike the other tables, which also go by areaDay.
    const bands = sysData.sysActGeneric.getActivityGenericStarRankRefByGroup(this.group) ?? [];
    viewManage.open(DRD.viewObject.minigameRank, view =>
      view.initData(this._actId, 1, bands, '次数', true, this.#record?.totalNum ?? 0),
    );
  }
}
