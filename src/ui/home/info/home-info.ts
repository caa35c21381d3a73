import { resources } from '#engine/bundles';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import type { ItemChange } from '#messages/records/item-change';
import { localTime } from '#startup/clock';
import { gameApi } from '#startup/game-api';
import { DRD } from '#state/drd';
import type { EventPayloads } from '#state/event-payloads';
import { getLocalStorage, setLocalStorage } from '#state/local-storage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { FunctionOpenId } from '#state/public-def/functions';
import { ItemIdStatic, ItemType } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { TaskConditionType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { getServerOpenDay, showCommonReward } from '#state/utils';
import { viewManage } from '../../views/view-manage';
import { holders } from '../neighbours';
import { SideList } from '../side/entry-rail';
import { ChatBar } from './chat-bar';
import { showEventRewards } from './event-rewards';
import { askForGuildBox } from './guild-box';
import { HomeQuest } from './home-quest';
import { MenuPanel } from './menu-panel';
import { collectPaidOrders } from './paid-orders';
import { BarMode } from './player-panel';
import { showSystemStandby } from './standby';
import { showWeakGuide, type WeakGuide } from './weak-guides';

declare module '#state/event-payloads' {
  interface EventPayloads {
    CommonReward: [rewards: readonly ItemChange[]];
  }
}

const { ItemIdCoin, ItemIdExp, ItemIdGold, ItemIdExtractPet, ItemIdExtractSkill } = ItemIdStatic;

/** Seconds without a touch after which the screen may rest. */
const IDLE = 300;

/** Of the guide to the title, which the closing of all views may call for. */
const TITLE_GUIDE = 8;

/** What the home screen always shows: the player, his money, the chat, his task and the ways into the features. */
export class HomeInfo extends ChatBar {
  activityList = ref(SideList);
  quest = ref(HomeQuest);
  /** The menu behind the player's head. */
  menu = ref(MenuPanel);
  extendcontent = ref(Node);
  guildBoxNode = optional(Node);
  // What guides point at besides; features bring them
  guanzi_node = optional(Node);
  guanzi_lv_node = optional(Node);
  bossbt_node = optional(Node);
  tiaozhan_node = optional(Node);
  /** Shows during a fight, in place of the box and the challenge. */
  strike_node = optional(Node);
  touxian_node = optional(Node);
  online_reward_node = optional(Node);
  relique_node = optional(Node);
  wing_node = optional(Node);
  /** The guild's last word about its boxes. */
  boxInfo: object | null = null;

  override onLoad(): void {
    viewManage?.removeSysNode();
    if (this.guildBoxNode) this.guildBoxNode.active = false;
    this.menu.node.active = false;
    this.#listen();
    if (playerData.payIds) collectPaidOrders();
  }

  override start(): void {
    if (playerData.isRestarting) return;
    this.initUi();
    this.schedule(this.#rest, 60);
  }

  override onDestroy(): void {
    overallEventTarget.offOwner(this);
  }

  #listen(): void {
    const rules: [handler: () => unknown, ...events: NewsWithoutBody[]][] = [
      [this.updateLevel, 'LevelUp'],
      [this.onDayAlarmClock, 'DayAlarmClock'],
      [this.initcombat, 'CareerChangeSuccessCallBack', 'ChangeHeadIcon', 'ChangePlayerName', 'PetUpAll'],
      [this.mianTaskFinsh, 'MainTaskFinish'],
      [collectPaidOrders, 'ShopIdsUpdate'],
      [this.initBtnLock, 'UpdateGuide', 'LevelUp'],
      [this.#bagChanged, 'BagItemUpdate', 'OnItemUpdate', 'BagItemChangeUpdateRed', 'UpdateActivityRecharge'],
      [() => this.setGuildRed(), 'GuildChallengeResultNotify', 'GuildWarSettlement', 'GuildWarJoinState'],
      [() => this.setGuildRed(), 'GuildAssistPricePush'],
      [this.initRedPackState, 'RedPacketChange'],
      [this.checkParkRedPoint, 'ManorReapNotify', 'WingLevelRedChange', 'MinigameRedUpate', 'TFUpdateRed'],
      [this.setArenaRed, 'DungeonAttrRedChange'],
      [this.setSkillRed, 'GetNewSkill'],
      [() => this.onWeakGuide({ guide: TITLE_GUIDE, gobuttonListid: 0 }), 'GuideForTittle'],
    ];
    for (const [handler, ...events] of rules) {
      for (const event of events) overallEventTarget.on(event, () => void handler(), this);
    }
    const on = overallEventTarget.onFor(this);
    on('SkillUp', this.initcombat);
    on('CpChange', this.initcombat);
    on('SkinSetChange', this.initcombat);
    on('TaskUpdate', this.taskUpdate);
    on('BagItemChange', this.changItem);
    on('CommonReward', showCommonReward);
    on('onSystemActiveEvent', notice => void showEventRewards(notice));
    on('ChatUpdate', message => this.onChatUpdate(message));
    on('UpdateRedPoint', this.updateRedPoint);
    on('NewFunctionOpen', this.initBtnLock);
    on('WeakGuide', this.onWeakGuide);
    on('GuildAssistStateChange', () => void this.setGuildRed());
    on('UpdateFuncEntranceRed', this.#bagChanged);
  }

  /** Nothing waits for anything but what it rests on. */
  initUi(): void {
    this.initQuantities();
    this.initcombat();
    this.initBar(BarMode.set);
    this.quest.init();
    const { chatData, tfGameData, wingLevelData, arenaData, dungenAttrData, guild, guildAssist, role } =
      holders();
    chatData?.getOpenChannel();
    void chatData
      ?.requstPriveChatData()
      .then(() => this.setChatEnterRedPoint(chatData.checkPriveChatRedPoint()));
    tfGameData?.requestBasicCopyInfo();
    tfGameData?.requestFightList();
    tfGameData?.initNewElfRecord();
    this.initChat();
    this.initRedPackState();
    const wings = async () => {
      if (wingLevelData?.needCheckLastTime()) await wingLevelData.requestFindPoint();
      await wingLevelData?.requestChapterList();
    };
    for (const fetched of [
      this.getParkRedPointData(),
      this.getMineInfo(),
      wings(),
      this.getWorldBossInfo(),
    ]) {
      void fetched.then(() => this.valid && this.checkParkRedPoint());
    }
    this.updateCodexRed();
    this.setShopRed();
    this.setSummonRed();
    this.setHeroRedPoint();
    this.setSkillRed();
    this.setPetRed();
    this.updateRedPoint({ type: RedPointType.mail, num: role?.mailTipNum ?? 0 });
    this.initBtnLock();
    const arena = async () => {
      await arenaData?.loginGetCrossArenaData();
      await dungenAttrData?.requestAttrInfo();
      await arenaData?.getArenaTreasureBoxData();
    };
    void arena().then(() => this.valid && this.setArenaRed());
    guild?.initselfdata();
    void this.checkGuildBox();
    guildAssist?.getGuildAssistFightInfo();
  }

  // Bag and tasks

  changItem = ({ id }: { id: number }): void => {
    if (id === ItemIdGold) this.gy.updateData({ id });
    else if (id === ItemIdCoin) this.gold.updateData({ id });
    else if (id === ItemIdExp) this.initBar(BarMode.run);
    else {
      const type = sysData.sysItem.getItemCfg(id)?.type;
      if (type === ItemType.ItemTypeSkill || type === ItemType.ItemTypeCompanion) {
        holders().actDressData?.emitRedChange();
      } else if (id === ItemIdExtractSkill || id === ItemIdExtractPet) this.setShopRed();
      this.setSummonRed();
    }
  };

  #bagChanged = (): void => {
    this.setShopRed();
    this.setSummonRed();
    this.setSkillRed();
    this.setPetRed();
    this.setHeroRedPoint();
  };

  taskUpdate = (update: EventPayloads['TaskUpdate'][0] = {}): void => {
    const { taskStatus, conditionRecord, type2Record } = update;
    const { role } = holders();
    if (taskStatus) role?.setTaskStatus(taskStatus);
    if (conditionRecord) role?.setTaskConditions(conditionRecord);
    if (type2Record) role?.setTask2Conditions(type2Record);
    this.#refreshProgress();
    this.setShopRed();
    tellProgress();
    if (conditionRecord && TaskConditionType.value_stagePass in conditionRecord) {
      overallEventTarget.emit('StageTaskUpdate', conditionRecord);
      // Only now do the conditions of the role know of it.
      overallEventTarget.emit('StagePass');
    }
    this.activityList.taskUpdate();
  };

  mianTaskFinsh = (): void => {
    tellProgress();
    this.#refreshProgress();
    this.initRedPackState();
  };

  #refreshProgress(): void {
    this.quest.init();
    this.updateCodexRed();
    this.setHeroRedPoint();
    this.initBtnLock();
    this.setArenaRed();
    this.checkParkRedPoint();
  }

  // Day

  /** One step after the other; the first that fails ends it. */
  onDayAlarmClock = async (): Promise<void> => {
    const { shop, role, summonData, sequenceGiftData, minigameBirdData, minigameCardData } = holders();
    await playerData.cycle.getCycleRefresh();
    await shop?.getShopInfo();
    await role?.getTask();
    await summonData?.loginGetSummonInfo();
    if (!this.valid) return;
    if (getServerOpenDay() === 2) gameApi.loginRequestApi.requestRankPromteMsg();
    overallEventTarget.emit('updateDayAlarmClock');
    sequenceGiftData?.checkGiftGroupInfo();
    minigameBirdData?.initDailyGameRed();
    minigameCardData?.initDailyGameRed();
    this.checkParkRedPoint();
    void this.getWorldBossInfo().then(() => this.valid && this.checkParkRedPoint());
    overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.summonNew });
  };

  // Guild

  /** Looks again as long as the player has a guild and the server answers. */
  checkGuildBox = async (): Promise<void> => {
    const wait = await askForGuildBox((info, isOn) => {
      this.boxInfo = info;
      if (this.guildBoxNode?.valid) this.guildBoxNode.active = isOn;
    });
    if (wait === null || !this.valid) return;
    this.scheduleOnce(this.#lookAgain, wait);
    overallEventTarget.emit('UpdateGuildBox');
  };

  #lookAgain = (): void => void this.checkGuildBox();

  openUnion(): void {
    sysData.sysFuncOpen.goHome(FunctionOpenId.openid_1000001);
  }

  // Player

  onClickHead(): void {
    this.menu.open();
  }

  onWeakGuide = (guide: WeakGuide): void => showWeakGuide(this, guide);

  /** The player sets this in the settings too. */
  onClickSelectJJ(): void {
    setLocalStorage('set_effect', playerData.isCloseEffect ? '0' : '1');
    overallEventTarget.emit('Check_JinJian_Moshi');
  }

  #rest = (): void => {
    const isIdle = localTime() / 1000 - playerData.lastClickTime > IDLE;
    const isWanted = getLocalStorage('set_perform') !== '0';
    if (isIdle && isWanted && resources.has('prefab', DRD.viewObject.systemStandby)) void showSystemStandby();
  };
}

type NewsWithoutBody = {
  [Name in Parameters<typeof overallEventTarget.emit>[0]]: Name extends keyof EventPayloads ? never : Name;
}[Parameters<typeof overallEventTarget.emit>[0]];

/** What follows from any progress in tasks. */
function tellProgress(): void {
  for (const type of [RedPointType.rechargeGift, RedPointType.functionPreview]) {
    overallEventTarget.emit('UpdateRedPoint', { type });
  }
  overallEventTarget.emit('RED_TITLE_CHANGE');
  overallEventTarget.emit('BagItemChangeUpdateRed');
  overallEventTarget.emit('ChangeFuncIcon');
}
