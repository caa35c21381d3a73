import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { localTime } from '#startup/clock';
import { tellRed, watchDots } from '#state/dots';
import type { EventPayloads } from '#state/event-payloads';
import { runAt } from '#state/global-timer-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { TaskConditionType } from '#state/public-def/tasks';
import { collectPaidOrders } from '#state/slots/paid-goods';
import { sysData } from '#state/sys-data';
import { getLocalStorage, getSecond, setLocalStorage } from '#state/utils';
import { viewManage } from '../../views/view-manage';
import { SideList } from '../side/entry-rail';
import { Entrances } from './entrances';
import { askForGuildBox } from './guild-box';
import { HomeChat } from './home-chat';
import { HomeQuest } from './home-quest';
import { MenuPanel } from './menu-panel';
import { NavEntry } from './nav-entry';
import { PlayerPanel } from './player-panel';
import { showSystemStandby } from './standby';
import { showWeakGuide, type WeakGuide } from './weak-guides';

/** Seconds without a touch after which the screen may rest. */
const IDLE = 300;

/** Of the guide to the title, which the closing of all views may call for. */
const TITLE_GUIDE = 8;

/** What the home screen always shows: the player, his money, the chat, his task and the ways into the features. */
export class HomeInfo extends Component {
  player = ref(PlayerPanel);
  chat = ref(HomeChat);
  activityList = ref(SideList);
  quest = ref(HomeQuest);
  /** The menu behind the player's head. */
  menu = ref(MenuPanel);
  extendcontent = ref(Node);
  guildBoxNode = optional(Node);

  entrances = refs(NavEntry);
  /** At the lower edge; gone as long as it is empty. */
  navRow = ref(Node);
  /** The manor can be robbed. */
  stealBubble = optional(Node);
  /** Guild members ask for help, and how many. */
  helpNode = optional(Node);
  helpLb = optional(Label);

  // What guides point at; features bring some of it
  head_icon = ref(Node);
  hero_enter = optional(Node);
  park_enter = optional(Node);
  guild_enter = optional(Node);
  skill_enter = optional(Node);
  pet_node = optional(Node);
  shilian_enter = optional(Node);
  jjcNode = optional(Node);
  summon_node = optional(Node);
  guanzi_node: Node | null = null;
  guanzi_lv_node = optional(Node);
  bossbt_node = optional(Node);
  tiaozhan_node = optional(Node);
  /** Shows during a fight, in place of the box and the challenge. */
  strike_node = optional(Node);
  touxian_node = optional(Node);

  readonly ways = new Entrances(this);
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

  #listen(): void {
    const { ways } = this;
    watchDots(this, ways.updateDots);
    const on = overallEventTarget.onFor(this);
    on('UpdateRedPoint', ways.heard);
    for (const event of ['LevelUp', 'NewFunctionOpen', 'UpdateGuide'] as const) on(event, ways.initBtnLock);
    for (const event of guildNews) on(event, () => void ways.setGuildRed());
    on('SuccessJoinGuild', this.#lookAgain);
    on('DayAlarmClock', () => void this.onDayAlarmClock());
    on('TaskUpdate', this.taskUpdate);
    on('MainTaskFinish', this.mianTaskFinsh);
    on('ShopIdsUpdate', collectPaidOrders);
    on('WeakGuide', this.onWeakGuide);
    on('GuideForTittle', () => this.onWeakGuide({ guide: TITLE_GUIDE, gobuttonListid: 0 }));
  }

  /** Nothing waits for anything but what it rests on. */
  initUi(): void {
    this.quest.init();
    const { guild, role } = playerData;
    this.ways.initBtnLock();
    overallEventTarget.emit('UpdateRedPoint', { type: RedPointType.mail, num: role?.mailTipNum ?? 0 });
    guild?.initselfdata();
    void this.checkGuildBox();
  }

  // Tasks

  taskUpdate = (update: EventPayloads['TaskUpdate'][0] = {}): void => {
    const { taskStatus, conditionRecord, type2Record } = update;
    const { role } = playerData;
    if (taskStatus) role?.setTaskStatus(taskStatus);
    if (conditionRecord) role?.setTaskConditions(conditionRecord);
    if (type2Record) role?.setTask2Conditions(type2Record);
    this.#refreshProgress();
    if (conditionRecord && TaskConditionType.value_stagePass in conditionRecord) {
      overallEventTarget.emit('StageTaskUpdate', conditionRecord);
      // Only now do the conditions of the role know of it.
      overallEventTarget.emit('StagePass');
    }
    this.activityList.taskUpdate();
  };

  mianTaskFinsh = (): void => this.#refreshProgress();

  #refreshProgress(): void {
    this.quest.init();
    this.ways.initBtnLock();
    tellRed(RedPointType.rechargeGift, RedPointType.functionPreview);
    overallEventTarget.emit('RED_TITLE_CHANGE');
    overallEventTarget.emit('BagItemChangeUpdateRed');
    overallEventTarget.emit('ChangeFuncIcon');
  }

  // Day

  /** One step after the other; the first that fails ends it. */
  onDayAlarmClock = async (): Promise<void> => {
    const { attr, shop, role } = playerData;
    // The world level, which strengthens heroes, may be another one today.
    attr.addOrreduce(0, false);
    await playerData.cycle.getCycleRefresh();
    await shop?.getShopInfo();
    await role?.getTask();
    if (!this.valid) return;
    overallEventTarget.emit('updateDayAlarmClock');
    // Members can donate again.
    tellRed(RedPointType.home, RedPointType.summonNew, RedPointType.guild);
  };

  // Guild

  /** Looks again as long as the player has a guild and the server answers. */
  checkGuildBox = async (): Promise<void> => {
    const wait = await askForGuildBox((info, isOn) => {
      this.boxInfo = info;
      if (this.guildBoxNode?.valid) this.guildBoxNode.active = isOn;
    });
    if (wait === null || !this.valid) return;
    runAt(getSecond() + wait, 'guild box', this.#lookAgain);
    overallEventTarget.emit('UpdateGuildBox');
  };

  #lookAgain = (): void => void this.checkGuildBox();

  openUnion(): void {
    sysData.sysFuncOpen.goHome(Functions.GUILD);
  }

  // Player

  onClickHead(): void {
    this.menu.open();
  }

  /** The player helps all members of his guild who ask for it. Whoever taps their number may have meant the guild. */
  async onClickOneKeyHelp(): Promise<void> {
    this.openUnion();
    await playerData.guild?.helpAll();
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
    if (isIdle && isWanted) void showSystemStandby();
  };
}

/** After these the guild may want something of the player. */
const guildNews = [
  'GuildAssistPricePush',
  'GuildAssistStateChange',
  'GuildChallengeResultNotify',
  'GuildWarJoinState',
  'GuildWarSettlement',
] as const;
