/*
 * Shows the tree of talents and, below it, the chosen one with its effect, price or running time.
 * Taps and events change `playerData.study` or follow its changes, and `init` then draws
 * everything anew from there; the choice itself is kept there as `studynum`. A study is begun by
 * `onclickStudy`, shortened by videos, tickets or help, and collected by `checkOpenUpgradeView`,
 * which several events may call at the same time.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { pointAt } from '#features/guide/guide-mask';
import { ParkVideo } from '#features/home-park/park-videos';
import { cvSdk } from '#startup/platform/cv-sdk';
import { audioManage } from '#state/audio-manage';
import { watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { ItemIdStatic } from '#state/public-def/items';
import { SubscribeType } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { WxSubscribeMessage } from '#state/tables/sys-subscribe';
import { showPropSourceView, timeConvert } from '#state/utils';
import { GuildHelp } from '#ui/common/controls/guild-help';
import { countDown, stopClock } from '#ui/kit/count-down';
import { Medallion } from '#ui/kit/medallion';
import { Price } from '#ui/kit/price';
import { FullScreenView } from '#ui/views/full-screen-view';
import { QuantityItem } from '#ui/widgets/quantity-item';
import { watchVideo } from '#ui/widgets/video';
import { effectText } from './effect-text';
import { showTalent } from './park-study-item';
import { StudyNodeState } from './study-data';
import { StudyTree } from './study-tree';

const { HomeTalentEnd, Day0_homeTalent } = CycleOperType;
/** Key of the guide state, and what the guide shows. */
const GUIDE = 18;
const pointer = { desId: 8, rectId: 7 };

/** Seconds until a finished study is asked for again. */
const AGAIN = 2;

/** The tree of talents, and the one under study. */
export class ParkStudyView extends FullScreenView {
  rock = ref(QuantityItem);
  speed = ref(QuantityItem);
  tree = ref(StudyTree);
  unlockicon = ref(Medallion);
  namelabel = ref(Label);
  text = ref(RichText);
  locknode = ref(Node);
  locklabel = ref(RichText);
  /**
   * Also shown at the top level, together with `maxbtn`.
   */
  unlocknode = ref(Node);
  needTime = ref(Label);
  yjbtn = ref(Price);
  /** In place of `yjbtn` while another talent is studied. */
  maskbtn = ref(Price);
  maxbtn = ref(Node);
  studynode = ref(Node);
  timelabel = ref(Label);
  videolabel = ref(Label);
  help = ref(GuildHelp);
  rect_show = ref(Node);
  /** The answer to a finish is on its way. */
  #isFinishing = false;

  /**
   * Read anew each time, because a return to the game puts a new object in `playerData.study`.
   */
  get #study() {
    return playerData.study;
  }

  override onLoad(): void {
    const study = this.#study;
    // Must be set before `toSubscribe`, which then sends id 0: no reminder while the view is open.
    study.inView = true;
    study.initstudynum();
    study.toSubscribe();
    const on = overallEventTarget.onFor(this);
    // Other counters change too, and they do not concern the study.
    on('CycleTimeChange', counter => {
      if (counter === HomeTalentEnd) this.#timerChanged();
    });
    on('BagItemChange', () => this.scheduleOnce(this.init));
    watchDots(this, this.init);
    void this.help.refresh();
  }

  override start(): void {
    this.init();
    overallEventTarget.emit('SubscribeViewStateChange', { state: false });
    void this.checkOpenUpgradeView();
    // Put off until the first drawing is done, so that the tree has its talents before it turns to
    // the chosen one.
    this.scheduleOnce(() => {
      this.tree.turnTo(this.#study.studynum);
      this.initGuide();
    });
  }

  override hide(): void {
    super.hide();
    // Again before `toSubscribe`: an ended study that has not been collected is now worth a
    // reminder.
    this.#study.inView = false;
    overallEventTarget.emit('SubscribeViewStateChange', { state: true });
    this.#study.toSubscribe();
  }

  override refresh = (): void => {
    this.init();
    void this.checkOpenUpgradeView();
  };

  /**
   * `studynum` must name a talent of the table; it starts at 1, and taps on the tree set it.
   */
  get #row() {
    return sysData.sysHome.getTalentCfg(this.#study.studynum)!;
  }

  /**
   * An arrow function, since it is handed on as a callback to the scheduler and the dots.
   */
  init = (): void => {
    this.rock.init(ItemIdStatic.ItemIdParkStudy, false);
    this.speed.init(ItemIdStatic.ItemIdSpeedUp);
    this.tree.show(this.#choose);
    this.initBottomNode();
  };

  #choose = (id: number): void => {
    this.#study.studynum = id;
    this.init();
  };

  // The chosen talent

  initBottomNode(): void {
    const { id, name } = this.#row;
    const study = this.#study;
    const state = study.getItemType(id);
    const level = study.getLvById(id);
    const top = sysData.sysHome.getTalenMaxLv(id);
    const { lock, max, study: running } = StudyNodeState;
    showTalent(this.unlockicon, this.#row);
    this.namelabel.text = `${name}(${level}/${top})`;
    const note = state === running ? '<color=#bb6c2c>(正在研究中...)</color>' : '';
    // Level 0 has no row, so an unstudied talent shows what level 1 would give.
    this.text.text = effectText(id, Math.max(1, level)) + note;
    this.locknode.active = state === lock;
    this.unlocknode.active = state !== lock && state !== running;
    this.studynode.active = state === running;
    this.maxbtn.active = state === max;
    // One study at a time: whichever talent runs, `maskbtn` stands in for `yjbtn` on the others.
    // At the top level neither is shown.
    const isBusy = study.studyData.cur_tid !== 0;
    this.maskbtn.node.active = state !== max && isBusy;
    this.yjbtn.node.active = state !== max && !isBusy;
    this.needTime.node.active = state !== running && state !== max;
    this.needTime.text = `研究时间：${timeConvert(study.getTalentNeedTime(id))}`;
    const next = sysData.sysHome.getTalentLvCfg(id, level + 1);
    // At the top there is no next row and so no price; both buttons are hidden then. Otherwise
    // they get the same one, as either may be showing.
    if (next) for (const button of [this.yjbtn, this.maskbtn]) button.show(...next.consume, false);
    if (state === lock) this.locklabel.text = this.#lockText;
    // Without the stop, the clock of a talent chosen before would go on writing to the label.
    if (state === running) this.#showTimer();
    else stopClock(this.timelabel);
  }

  get #lockText(): string {
    const { fatherNode, fatherNodeAlso } = this.#row;
    // The first list holds -1 when the talent needs all of the second. Talent 10 thus names 7 and
    // 9 joined by a comma, while talent 5 names 2 and 3 joined by 或.
    const needsAll = fatherNode[0]?.[0] === -1;
    const pairs = (needsAll ? fatherNodeAlso : fatherNode).map(([id, level]) => {
      const name = sysData.sysHome.getTalentCfg(id)?.name ?? '';
      return `科技 <color=#ff4031> ${name} </color>达到<color=#ff4031>${level}</color> 级`;
    });
    return `${pairs.join(needsAll ? ',' : '或 ')}时解锁`;
  }

  #showTimer(): void {
    // Asked again as the clock runs, so an end moved by help or a video counts at once.
    const left = () => this.#study.getUpgradesTime();
    countDown(this.timelabel, left, timeConvert, () => void this.checkOpenUpgradeView());
    const { adNum } = sysData.sysHome.homeConfigRef;
    // Videos left today of those allowed: with 5 allowed and 2 watched it shows 3/5.
    this.videolabel.text = `${adNum - playerData.cycle.getCysNum(Day0_homeTalent)}/${adNum}`;
  }

  // Studies

  async onclickStudy(): Promise<void> {
    const study = this.#study;
    // Kept before the request, so that a choice made meanwhile does not change what is begun.
    const id = study.studynum;
    // There must be a next level; the button that leads here is hidden at the top.
    const [item, amount] = sysData.sysHome.getTalentLvCfg(id, study.getLvById(id) + 1)!.consume;
    if (playerData.bag.getAmount(item) < amount) {
      showPropSourceView(item);
      return;
    }
    // Asked before the request is awaited, while the tap is still being handled.
    cvSdk.subscribeSystemMessage(WxSubscribeMessage.qiling, SubscribeType.homeTalent);
    const hasBegun = await study.begin(id);
    // The view may have been closed during the request. The study has begun all the same; only the
    // drawing is left out.
    if (hasBegun && this.valid) {
      this.init();
      void this.help.refresh();
    }
  }

  onclickMax(): void {
    this.viewManage.showTips('已满级');
  }

  onclickBusy(): void {
    this.viewManage.showTips('正在研究中');
  }

  onclickVideo(): void {
    // The daily limit comes first, so nobody is asked to confirm a video that he cannot have. Who
    // may skip videos is not asked either.
    if (playerData.cycle.getCysNum(Day0_homeTalent) >= sysData.sysHome.homeConfigRef.adNum)
      this.viewManage.showTips('广告次数不足');
    else if (cvSdk.checkSkipAD()) this.#watch();
    else
      this.viewManage.open(DRD.window.confirmwindow, view =>
        view.init('每次观看广告后,可加速科技30分钟', () => this.#watch(), '提示'),
      );
  }

  #watch(): void {
    watchVideo(ParkVideo.study, async () => {
      if ((await this.#study.hasten()) && this.valid) this.init();
    });
  }

  onclickTickets(): void {
    this.viewManage.shortLoad(DRD.viewObject.common_SpeedUp, view => {
      view.show();
      // The window gets the seconds left at this moment. Its callback restarts the countdown even
      // if this view has been closed since, and redraws only a view that still stands.
      view.init(this.#study.getUpgradesTime(), HomeTalentEnd, () => {
        this.viewManage.getHomeTime()?.upCountdown();
        if (this.valid) this.init();
      });
    });
  }

  onclickHelp(): void {
    this.help.ask();
  }

  /** Its end has come, or is nearer: others help. */
  #timerChanged(): void {
    // Drawn first, so the new time shows even if the study has not ended; if it has, it is
    // collected right away.
    this.init();
    void this.checkOpenUpgradeView();
  }

  /** Collects a study that has ended. */
  async checkOpenUpgradeView(): Promise<void> {
    const study = this.#study;
    // Countdown, refresh and timer event may all come here at the end. Only the first asks the
    // server; the flag holds the others off until the answer is there.
    if (this.#isFinishing || !study.isTalentUpgradeFinishRed()) return;
    this.#isFinishing = true;
    const id = await study.finish();
    // Cleared before the checks below, or the second try would be stopped by its own flag.
    this.#isFinishing = false;
    if (!this.valid) return;
    // The server has named no finished talent, perhaps because its clock is behind. The study
    // stays as it is and is asked for again after `AGAIN` seconds, unless it is no longer due by
    // then.
    if (!id) {
      this.scheduleOnce(() => void this.checkOpenUpgradeView(), AGAIN);
      return;
    }
    void this.help.refresh();
    void audioManage.playOneShot('sound/sound_11');
    this.init();
    // `finish` has already raised the level, which the opened view reads for itself.
    this.viewManage.open(DRD.viewObject.parkStudyUpgradeView, view => view.showStudyDesc(id));
  }

  initGuide(): void {
    // Marked as seen by the tap, not by being shown: a guide that was left untapped comes again
    // next time.
    if (playerData.guideData[GUIDE]) return;
    pointAt(this.rect_show, { view: this, ...pointer, tapped: () => playerData.setGuideData(GUIDE, 1) });
  }
}
