import type { Component } from '#engine/component';
import { game } from '#engine/game';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Toggle } from '#engine/ui/toggle';
import { host } from '#host/current';
import { GameRoute } from '#messages/game-route';
import { CCError, CCLog } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { DRD } from '#state/drd';
import { GlobalTimerManage } from '#state/global-timer-manage';
import { OnlineTimer } from '#state/online-timer';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { instanceOf } from '#state/prefab-manage';
import { FunctionOpenId } from '#state/public-def/functions';
import type { SkinType } from '#state/public-def/looks';
import { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import type { ViewObject } from '../views/view-object';
import { HomeEnterManager } from './entrances/home-enter-manager';
import { greetings } from './greetings';
import { refreshGuildAssist } from './guild-assist';
import { HomeSkinItem } from './home-skin-item';
import {
  ActivityTips,
  BattleStrip,
  EquipScreen,
  HomeGuide,
  holders,
  PreviewButton,
  StageDriver,
  tables,
  WildBossEntry,
  wrappers,
} from './neighbours';
import { Offers, tellRed } from './side/offers';
import { requestOfflineReward, showOfflinePass } from './time-away';

/** A guild as the player joins it. */
interface JoinedGuild {
  gid: number;
  level: number;
  name: string;
}

declare module '#state/event-payloads' {
  interface EventPayloads {
    SuccessJoinGuild: [guild?: JoinedGuild];
  }
}

/** Seconds; what follows from a window that has just closed comes before the next one. */
const GREETING_PAUSE = 0.5;

const isOpen = (id: FunctionOpenId) => sysData.sysFuncOpen.IsOpenFunction(id);

/** The screen under all others. Its start ends the start of the game. */
export class HomeView extends Offers {
  homeEnterManager = ref(HomeEnterManager);
  equipView = optional(EquipScreen);
  skinItem = optional(HomeSkinItem);
  /** Holds both. */
  equipPlace = ref(Node);
  subscribeNode = optional(Node);
  /** Of the simplified mode. */
  toggle = optional(Toggle);
  /** The guild's bargain is being asked for. */
  requsetAssist = false;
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
    overallEventTarget.offOwner(this);
    this.#field?.destroy();
  }

  #listen(): void {
    const on = overallEventTarget.onFor(this);
    on('RED_HOMEVIEW_OTHER', this.setRedOther);
    on('ActivityGiftPackRefresh', this.refreshXianShiButton);
    on('ActivityShouChongRefresh', this.refreshShouChongButton);
    on('ActivityZhiGouRefresh', this.refreshZhiGouButton);
    on('DianFengHaoLiUpdate', this.refreshDianFengButton);
    on('BagItemChange', this.batItemChangeHandler);
    on('UpdateRedPoint', this.updateRedPoint);
    on('SuccessJoinGuild', this.onSuccessJoinGuild);
    for (const event of ['KickOutGuild', 'DissolveGuild'] as const) on(event, this.onDissolveGuild);
    for (const event of progress) on(event, this.updateHomeviewBtn);
    on('onSkinActive', this.setSkinTime);
    on('updateDayAlarmClock', this.nextDayClock);
    for (const event of ['PushActivityDetail', 'CareerChangeSuccessCallBack'] as const)
      on(event, this.setSailRed);
    on('Check_JinJian_Moshi', this.checkJinJian);
    on('UdateOnLineRewardRed', this.updateOutboardRedPoint);
    on('onStageOfflinePass', this.onStageOfflinePass);
    for (const event of purchases) on(event, this.rechargeSuccess);
    on('BackHome', this.backHome);
  }

  // Start

  override start(): void {
    // The next home screen begins anew.
    if (playerData.isRestarting) return;
    this.loadFF();
    this.initExpland();
    this._dayToServerStart = getServerOpenDay();
    CCLog(`距离开服${this._dayToServerStart}天`);
    this.updateHomeviewBtn();
    this.updateWildBossBtn();
    this.functionPreviewBtn?.getComponent(PreviewButton)?.init(this);
    tellRed(RedPointType.shouchong, RedPointType.dailyDeal, RedPointType.changeName);
    this.#runStartChain().catch(error => {
      CCError('home:', error);
      greetings.release();
    });

    this.nextDayClock();
    this.refreshShouChongButton();
    this.refreshXianShiButton();
    this.refreshZhiGouButton();
    this.refreshDianFengButton();
    this.requestSequenceGiftData();
    this.schedule(this.updateSecond, 1);
    sysData.sysSet.updateSkinTime();
    this.wildBossSub?.checkWildBossPlayerInRoom(this);
    this.setSailTime();
    this.setSailRed();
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
    this.updateOutboardRedPoint();
    const { activityRechargeData, shop } = holders();
    await activityRechargeData?.requestWarOrderInfo();
    await activityRechargeData?.requestFundInfo();
    if (!this.valid) return;
    this.homeEnterManager.updateHomeEnter();
    tellRed(RedPointType.rechargeGift, RedPointType.kaifu);
    const offer = FunctionOpenId.dicount_tips;
    if (!shop || shop.checkDiscountTipsIsGet() || !sysData.sysFuncOpen.hasScreen(offer)) {
      this.scheduleOnce(() => this.getComponent(HomeGuide)?.exGuide(), 1);
    } else {
      overallEventTarget.emit('HomeEnterUpdate');
      sysData.sysFuncOpen.goHome(offer);
    }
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
    const { sequenceGiftData } = holders();
    if (!sequenceGiftData) return;
    gameApi.request(GameRoute.connector_shopHandler_orderGiftInfo, {}, ({ code, data, msg }) => {
      if (code === MsgCode.OK) {
        CCLog('orderGiftInfo:', data);
        sequenceGiftData.giftGroupInfos = data;
        sequenceGiftData.isNeedShowGiftView(data);
      } else CCError('requestSequenceGiftData:', msg);
      overallEventTarget.emit('SequenceGiftOpen');
    });
  }

  // Guild

  /** `force` asks again for what is known already. */
  async checkGuildAssistOpen(force: boolean): Promise<void> {
    const { guild, guildAssist } = holders();
    if (!isOpen(FunctionOpenId.openid_1000008) || !guild?.isguild.guildId) return;
    if ((!force && guildAssist?.assistHelpInfo) || this.requsetAssist) return;
    this.requsetAssist = true;
    try {
      await refreshGuildAssist();
    } finally {
      this.requsetAssist = false;
    }
  }

  onSuccessJoinGuild = (joined?: JoinedGuild): void => {
    const { guild } = holders();
    if (!joined || !guild) return;
    Object.assign(guild.isguild, { guildId: joined.gid, level: joined.level, name: joined.name });
    guild.guilddata = joined;
    void this.checkGuildAssistOpen(false);
  };

  onDissolveGuild = (): void => {
    const { guild } = holders();
    if (!guild) return;
    Object.assign(guild.isguild, { guildId: 0, level: 0, name: '' });
    guild.guilddata = undefined;
    tellRed(RedPointType.guild);
    this.updateHomeviewBtn();
  };

  // Day and progress

  nextDayClock = (): void => {
    const today = getServerOpenDay();
    this._dayToServerStart = today;
    const days = tables().sysOpenActivity?.totalDayNum ?? 0;
    const hasSignIn = isOpen(FunctionOpenId.openid_190014) && today <= days && !playerData.isReview;
    this.showSide(this.kaifuBtn, isOpen(FunctionOpenId.openid_180001) && today <= days);
    this.showSide(this.sevenDayBtn, hasSignIn);
    overallEventTarget.emit('RED_HOMEVIEW_OTHER', { id: FunctionOpenId.openid_210001, red: true });
    tellRed(RedPointType.shouchong, RedPointType.kaifu);
    this.updateHomeviewBtn();
    wrappers().shopApi?.itemRechargeUseRecord();
  };

  /** Functions may have opened. */
  updateHomeviewBtn = (): void => {
    this.showOpenFunctions();
    if (playerData.isReview) this.showSide(this.outboardItem, false);
    this.showSide(this.rechargeBtn, !playerData.isReview);
    this.showSide(this.worldLevelBtn, true);
    this.showSide(this.speedUpBtn, this._levelBattle !== null);
    this.updateOutboardRedPoint();
    tellRed(RedPointType.fightSpeedUp);
    overallEventTarget.emit('HomeEnterUpdate');
  };

  updateWildBossBtn(): void {
    this.showSide(this.wildBossBtn, this.wildBossSub !== null);
  }

  backHome = (): void => this.updateHomeviewBtn();

  batItemChangeHandler = (): void => this.setRedOther({ id: FunctionOpenId.openid_230001 });

  /** A look that the player has for some time goes when that is over. */
  setSkinTime = ({ type, id, endDtSec }: { type: SkinType; id: number; endDtSec: number }): void => {
    const timers = GlobalTimerManage.instance;
    const taskId = `skin ${id}`;
    timers?.removeTask(taskId);
    const finish = () => holders().role?.skinExpired?.(type, id);
    timers?.addTask({ taskId, getTriggerTime: () => endDtSec, finish });
  };

  /** Reminders are something that only some hosts send. */
  initSubscribe(): void {
    if (this.subscribeNode) this.subscribeNode.active = host.kind === 'wechat';
  }

  onclickSubscribe(): void {
    this.viewManage.shortLoad<ViewObject>(DRD.viewObject.setSubscribeView, view => view.show());
  }

  // Simplified mode

  initExpland(): void {
    if (this.jjdiKuang) this.jjdiKuang.active = false;
    this.checkJinJian();
  }

  checkJinJian = (): void => {
    // The settings tell of a change before it is taken over.
    playerData.flushIsEffect();
    if (this.toggle) this.toggle.checked = playerData.isCloseEffect;
  };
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
] as const;

const purchases = ['RechargeSuccess', 'UsingCouponSuccess', 'RechargeSuccessReissue'] as const;
