import type { Component } from '#engine/component';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { host } from '#host/current';
import { CCError, CCLog } from '#startup/cc-log';
import { gameApi } from '#startup/game-api';
import { tellRed, watchDots } from '#state/dots';
import { DRD } from '#state/drd';
import { GlobalTimerManage } from '#state/global-timer-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { OnlineTimer } from '#state/player/online-timer';
import { playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import { type FunctionOpenId, Functions } from '#state/public-def/functions';
import type { SkinType } from '#state/public-def/looks';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import { ViewObject } from '../views/view-object';
import { WorldLevelView } from '../widgets/world-level-view';
import { keepDotsRight } from './dot-news';
import { HomeEnterManager } from './entrances/home-enter-manager';
import { Greeting, greetings } from './greetings';
import { HomeGuild } from './home-guild';
import { HomeSkinItem } from './home-skin-item';
import { EntryRail, SideList } from './side/entry-rail';
import { hasHeadDot } from './side/head-dot';
import { Offers } from './side/offers';
import { SideButtons } from './side/side-buttons';
import { SimpleMode } from './side/simple-mode';
import {
  ActivityTips,
  BattleStrip,
  EquipScreen,
  HomeGuide,
  PreviewButton,
  StageDriver,
  WildBossEntry,
} from './slots';
import { requestOfflineReward, showOfflinePass } from './time-away';

/** Seconds; what follows from a window that has just closed comes before the next one. */
const GREETING_PAUSE = 0.5;

const isOpen = (id: FunctionOpenId) => sysData.sysFuncOpen.IsOpenFunction(id);

/** The screen under all others. Its start ends the start of the game. */
export class HomeView extends ViewObject {
  homeEnterManager = ref(HomeEnterManager);
  equipView = optional(EquipScreen);
  skinItem = optional(HomeSkinItem);
  /** Holds both. */
  equipPlace = ref(Node);
  subscribeNode = optional(Node);
  redHead = optional(Node);
  worldLevelView = optional(WorldLevelView);

  // Buttons at the sides
  activityList = ref(SideList);
  rightNode = ref(EntryRail);
  kaifuBtn = optional(Node);
  shouchongBtn = optional(Node);
  shouchongTimeLabel = optional(Label);
  shouchongExBtn = optional(Node);
  shouchongExTimeLabel = optional(Label);
  sevenDayBtn = optional(Node);
  xianshiBtn = optional(Node);
  xianshiTimeLabel = optional(Label);
  dianfengBtn = optional(Node);
  dianfengTimeLabel = optional(Label);
  zhigouBtn = optional(Node);
  functionPreviewBtn = optional(Node);
  outboardItem = optional(Node);
  rechargeBtn = optional(Node);
  sailBtn = optional(Node);
  lb_sail = optional(Label);
  sailLb = optional(Label);
  speedUpBtn = optional(Node);
  wildBossBtn = optional(Node);
  worldLevelBtn = optional(Node);

  /** The panel of the simplified mode, its frame, its switch and the arrow that moves it. */
  jjmsNode = optional(Node);
  jjdiKuang = optional(Node);
  toggle = optional(Toggle);
  ssBtn = optional(Node);

  readonly buttons = new SideButtons(this);
  readonly offers = new Offers(this);
  readonly simpleMode = new SimpleMode(this);
  readonly guild = new HomeGuild(this);
  _levelBattle: StageDriver | null = null;
  wildBossSub: WildBossEntry | null = null;
  #field: Node | null = null;

  override getViewName(): string {
    return 'homeview';
  }

  override onLoad(): void {
    this.viewManage?.removeSysNode();
    greetings.hold();
    this.schedule(greetings.next, GREETING_PAUSE);
    for (const type of [GlobalTimerManage, OnlineTimer]) this.node.addComponent<Component>(type);
    this.#listen();
    this.wildBossSub = this.getComponent(WildBossEntry);
  }

  override onDestroy(): void {
    this.#field?.destroy();
  }

  #listen(): void {
    const { offers, guild } = this;
    watchDots(this, this.#updateDots);
    keepDotsRight(this);
    guild.listen();
    const on = overallEventTarget.onFor(this);
    on('ActivityGiftPackRefresh', offers.updateXianshiTime);
    on('ActivityShouChongRefresh', offers.refreshShouChongButton);
    on('ActivityZhiGouRefresh', offers.refreshZhiGouButton);
    on('DianFengHaoLiUpdate', offers.updateDianFengTime);
    for (const event of purchases) on(event, offers.rechargeSuccess);
    for (const event of progress) on(event, this.updateHomeviewBtn);
    on('onSkinActive', this.setSkinTime);
    on('updateDayAlarmClock', this.nextDayClock);
    on('Check_JinJian_Moshi', this.simpleMode.checkJinJian);
    on('onStageOfflinePass', this.onStageOfflinePass);
  }

  // Buttons

  onclickOther(_event: unknown, code: string): void {
    this.buttons.press(code);
  }

  onclickWildBoss(): void {
    this.wildBossSub?.onclickWildBoss();
  }

  onClickExpland(): void {
    this.simpleMode.slide();
  }

  #updateDots = (): void => {
    this.buttons.updateDots();
    if (this.redHead) this.redHead.active = hasHeadDot();
  };

  // Start

  override start(): void {
    // The next home screen begins anew.
    if (playerData.isRestarting) return;
    this.loadFF();
    this.simpleMode.init();
    CCLog(`距离开服${getServerOpenDay()}天`);
    this.updateHomeviewBtn();
    this.buttons.show(this.wildBossBtn, this.wildBossSub !== null);
    this.functionPreviewBtn?.getComponent(PreviewButton)?.init(this);
    tellRed(RedPointType.shouchong, RedPointType.dailyDeal, RedPointType.changeName);
    this.#runStartChain().catch(error => {
      CCError('home:', error);
      greetings.release();
    });

    this.nextDayClock();
    this.offers.refresh();
    this.requestSequenceGiftData();
    this.schedule(this.offers.updateSecond, 1);
    sysData.sysSet.updateSkinTime();
    this.wildBossSub?.checkWildBossPlayerInRoom(this);
    this.offers.setSailTime();
    this.initSubscribe();
    this.onStageOfflinePass();
    if (playerData.pendingPushEnable) {
      playerData.pendingPushEnable = false;
      playerData.handlePendingPush();
    }
  }

  /** One after the other; the first that fails ends it. */
  async #runStartChain(): Promise<void> {
    await this.activityList.requestActivityList();
    const batch = gameApi.loginRequestApi.request();
    this.getComponent(ActivityTips)?.checkAllActive();
    await batch;
    if (!this.valid) return;
    this.requestOfflineReward();
    const { activityRechargeData, shop } = playerData;
    await activityRechargeData?.requestWarOrderInfo();
    await activityRechargeData?.requestFundInfo();
    if (!this.valid) return;
    this.homeEnterManager.updateHomeEnter();
    tellRed(RedPointType.rechargeGift, RedPointType.kaifu);
    const isGiftLeft = () => shop?.checkDiscountTipsIsGet() === false;
    if (isGiftLeft() && sysData.sysFuncOpen.hasScreen(Functions.SPECIAL_OFFER))
      greetings.add(
        Greeting.gift,
        () => void (isGiftLeft() && sysData.sysFuncOpen.goHome(Functions.SPECIAL_OFFER)),
      );
    this.scheduleOnce(() => this.getComponent(HomeGuide)?.exGuide(), 1);
  }

  /** The fight lies beside the canvas, where its manager finds it by the name "ff". */
  loadFF(): void {
    const { maskNode } = this.viewManage;
    if (maskNode?.valid) maskNode.destroy();
    const strip = this.getComponent(BattleStrip);
    this.equipPlace.active = this.equipView !== null;
    if (this.equipView) this.skinItem?.init(strip, this.equipView);
    if (!strip) return;
    const field = instanceOf(strip.ff);
    this._levelBattle = field.getComponentInChildren(StageDriver);
    if (this._levelBattle) {
      this._levelBattle.speedBt = this.speedUpBtn;
      this._levelBattle.speedX = this.speedUpBtn?.getComponentInChildren(Label) ?? null;
      this._levelBattle.setSpeedActive();
      this._levelBattle.levelInHome = strip;
    }
    game.scene.addChild(field);
    this.#field = field;
  }

  requestOfflineReward(): void {
    requestOfflineReward();
  }

  onStageOfflinePass = (): void => showOfflinePass(this.equipView);

  requestSequenceGiftData(): void {
    playerData.sequenceGiftData?.checkGiftGroupInfo();
  }

  // Day and progress

  nextDayClock = (): void => {
    const isRunning = getServerOpenDay() <= (sysData.sysOpenActivity?.totalDayNum ?? 0);
    this.buttons.show(this.kaifuBtn, isOpen(Functions.GROWTH_PATH) && isRunning);
    this.buttons.show(this.sevenDayBtn, isOpen(Functions.SIGN_IN) && isRunning && !playerData.isReview);
    overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.ONLINE_LOTTERY, red: true });
    tellRed(RedPointType.shouchong, RedPointType.kaifu);
    this.updateHomeviewBtn();
    gameApi.shopApi?.itemRechargeUseRecord();
  };

  /** Functions may have opened. */
  updateHomeviewBtn = (): void => {
    const { buttons } = this;
    buttons.showOpenFunctions();
    if (playerData.isReview) buttons.show(this.outboardItem, false);
    buttons.show(this.rechargeBtn, isOpen(Functions.PRIVILEGE_CARDS));
    buttons.show(this.worldLevelBtn, true);
    buttons.show(this.speedUpBtn, this._levelBattle !== null);
    tellRed(RedPointType.fightSpeedUp, RedPointType.homeEnter);
    overallEventTarget.emit('HomeEnterUpdate');
  };

  /** A look that the player has for some time goes when that is over. */
  setSkinTime = ({ type, id, endDtSec }: { type: SkinType; id: number; endDtSec: number }): void => {
    const timers = GlobalTimerManage.instance;
    const taskId = `skin ${id}`;
    timers?.removeTask(taskId);
    // The player has it for good.
    if (!endDtSec) return;
    const finish = () => playerData.role?.skinExpired?.(type, id);
    timers?.addTask({ taskId, getTriggerTime: () => endDtSec, finish });
  };

  /** Reminders are something that only some hosts send. */
  initSubscribe(): void {
    if (this.subscribeNode) this.subscribeNode.active = host.kind === 'wechat';
  }

  onclickSubscribe(): void {
    this.viewManage.shortLoad(DRD.viewObject.setSubscribeView, view => view.show());
  }
}

/** After these more of the game may be open. */
const progress = [
  'MainTaskFinish',
  'StageTaskUpdate',
  'StageMapReset',
  'StagePass',
  'LevelUp',
  'UpdateGuildInfo',
  'QuizContestBegin',
  'BackHome',
] as const;

const purchases = ['RechargeSuccess', 'UsingCouponSuccess', 'RechargeSuccessReissue'] as const;
