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
import { GlobalTimerManage, runAt } from '#state/global-timer-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { OnlineTimer } from '#state/player/online-timer';
import { playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import { Functions } from '#state/public-def/functions';
import type { SkinType } from '#state/public-def/looks';
import { RedPointType } from '#state/public-def/red-points';
import { onHome } from '#state/slots/on-home';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import { ViewObject } from '../views/view-object';
import { WorldLevelView } from '../widgets/world-level-view';
import { keepDotsRight } from './dot-news';
import { HomeEnterManager } from './entrances/home-enter-manager';
import { Greeting, greetings } from './greetings';
import { HomeSkinItem } from './home-skin-item';
import { EntryRail, SideList } from './side/entry-rail';
import { hasHeadDot } from './side/head-dot';
import { SideButtons } from './side/side-buttons';
import { SimpleMode } from './side/simple-mode';
import { ActivityTips, BattleStrip, EquipScreen, HomeGuide, StageDriver, WildBossEntry } from './slots';
import { requestOfflineReward, showOfflinePass } from './time-away';

/** Seconds; what follows from a window that has just closed comes before the next one. */
const GREETING_PAUSE = 0.5;

/** Seconds until the client asks again for what it was refused, and from one try to the next. After the last it gives up. */
const SECOND_TRY = 5;
const NEXT_TRIES = [10, 20, 40, 80];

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
  speedUpBtn = optional(Node);

  /** The panel of the simplified mode, its frame, its switch and the arrow that moves it. */
  jjmsNode = optional(Node);
  jjdiKuang = optional(Node);
  toggle = optional(Toggle);
  ssBtn = optional(Node);

  readonly buttons = new SideButtons(this);
  readonly simpleMode = new SimpleMode(this);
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
    for (const type of [GlobalTimerManage, OnlineTimer, ...onHome.values()])
      this.node.addComponent<Component>(type);
    this.#listen();
    this.wildBossSub = this.node.getComponentInChildren(WildBossEntry);
  }

  override onDestroy(): void {
    this.#field?.destroy();
  }

  #listen(): void {
    const { buttons } = this;
    watchDots(this, this.#updateDots);
    keepDotsRight(this);
    const on = overallEventTarget.onFor(this);
    for (const event of offers) on(event, buttons.update);
    for (const event of purchases) on(event, this.rechargeSuccess);
    for (const event of progress) on(event, this.updateHomeviewBtn);
    on('onSkinActive', this.setSkinTime);
    let refusals = 0;
    on('DayAlarmClock', () => {
      refusals = gameApi.refusals;
    });
    on('updateDayAlarmClock', () => this.#repairRefusals(refusals));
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
    this.simpleMode.initExpland();
    CCLog(`距离开服${getServerOpenDay()}天`);
    this.updateHomeviewBtn();
    tellRed(RedPointType.shouchong, RedPointType.dailyDeal, RedPointType.changeName);
    this.#runStartChain().catch(error => {
      CCError('home:', error);
      greetings.release();
    });

    this.nextDayClock();
    this.schedule(this.updateSecond, 1);
    sysData.sysSet.updateSkinTime();
    this.wildBossSub?.checkWildBossPlayerInRoom(this);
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
    this.schedule(() => void gameApi.loginRequestApi.requestOpened(), 1);
    this.requestOfflineReward();
    const { activityRechargeData } = playerData;
    await activityRechargeData?.requestWarOrderInfo();
    await activityRechargeData?.requestFundInfo();
    if (!this.valid) return;
    this.homeEnterManager.updateHomeEnter();
    tellRed(RedPointType.rechargeGift, RedPointType.kaifu);
    const hasGift = !isGiftTaken();
    if (hasGift) overallEventTarget.emit('HomeEnterUpdate');
    for (const rail of [this.activityList, this.rightNode]) rail.appear();
    this.scheduleOnce(() => {
      this.getComponent(HomeGuide)?.exGuide();
      if (hasGift) greetings.add(Greeting.gift, offerGift);
    }, 1);
    this.#repairRefusals(0);
  }

  /**
   * What is fetched at the start or at midnight is fetched once: after a refusal it would be wrong until the next login. So
   * all is asked for again, ever more rarely, until nothing is refused or it has no use.
   */
  #repairRefusals(before: number): void {
    const askAgain = ([wait, ...later]: number[]) => {
      gameApi.catchUp();
      if (wait) this.scheduleOnce(() => gameApi.hasRefusedReturn && askAgain(later), wait);
    };
    // Later ones have other reasons.
    if (gameApi.refusals > before) this.scheduleOnce(() => askAgain(NEXT_TRIES), SECOND_TRY);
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

  // Day and progress

  nextDayClock = (): void => {
    overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: Functions.ONLINE_LOTTERY, red: true });
    tellRed(RedPointType.shouchong, RedPointType.kaifu);
    this.updateHomeviewBtn();
    gameApi.shopApi?.itemRechargeUseRecord();
  };

  updateSecond = (): void => this.buttons.update();

  /** Functions may have opened. */
  updateHomeviewBtn = (): void => {
    this.buttons.update();
    tellRed(RedPointType.fightSpeedUp, RedPointType.homeEnter);
    overallEventTarget.emit('HomeEnterUpdate');
  };

  rechargeSuccess = (): void => {
    this.buttons.update();
    tellRed(RedPointType.rechargeGift, RedPointType.shouchong);
    overallEventTarget.emit('HomeEnterUpdate');
  };

  /** A look that the player has for some time goes when that is over. */
  setSkinTime = ({ type, id, endDtSec }: { type: SkinType; id: number; endDtSec: number }): void => {
    const done = () => overallEventTarget.emit('SkinSetChange');
    const finish = () => {
      // He may have bought it meanwhile.
      if (playerData.role?.getSkinTime(id) === endDtSec) playerData.role.skinExpired(type, id, done);
    };
    // At 0 when the player has it for good.
    runAt(endDtSec, `skin ${id}`, finish);
  };

  /** Reminders are something that only some hosts send. */
  initSubscribe(): void {
    if (this.subscribeNode) this.subscribeNode.active = host.kind === 'wechat';
  }

  onclickSubscribe(): void {
    this.viewManage.open(DRD.viewObject.setSubscribeView);
  }
}

/** That of the special offer, which shows at each start until then. */
const isGiftTaken = (): boolean => playerData.shop?.checkDiscountTipsIsGet() ?? true;

function offerGift(): void {
  if (!isGiftTaken()) sysData.sysFuncOpen.goHome(Functions.SPECIAL_OFFER);
}

/** After these more of the game may be open. */
const progress = [
  'MainTaskFinish',
  'StageTaskUpdate',
  'StagePass',
  'LevelUp',
  'UpdateGuildInfo',
  'QuizContestBegin',
  'BackHome',
] as const;

/** After these an offer has begun or ended. */
const offers = [
  'ActivityGiftPackRefresh',
  'ActivityShouChongRefresh',
  'ActivityZhiGouRefresh',
  'DianFengHaoLiUpdate',
] as const;

const purchases = ['RechargeSuccess', 'UsingCouponSuccess', 'RechargeSuccessReissue'] as const;
