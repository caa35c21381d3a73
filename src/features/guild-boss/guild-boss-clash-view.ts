/*
 * Leads the player from signing up to watching the guild's boss fight. Info from the server,
 * whether asked for on enabling, on news or by signing up, passes through #take into
 * playerData.guild and then into initView, which starts a clock of one second. The clock compares
 * the time with start and end, sets the status and texts, and during the fight asks PtyDataUtil
 * whether the hero has fallen. The main button acts on the status last set, and openFight checks
 * afresh before showClash takes over.
 */
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { closeWithGuild } from '#features/guild/close-with-guild';
import { GameRoute } from '#messages/game-route';
import type { ClashInfo } from '#messages/records/guild-boss';
import { gameApi } from '#startup/game-api';
import { cvSdk } from '#startup/platform/cv-sdk';
import { tellRed } from '#state/dots';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { HELP_VIEW_ID } from '#state/public-def/functions';
import { GuildAssistState } from '#state/public-def/guild';
import { RedPointType } from '#state/public-def/red-points';
import { SubscribeType } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { WxSubscribeMessage } from '#state/tables/sys-subscribe';
import {
  add0,
  getFullTimeFormate,
  getNowHourMinutes,
  getSecond,
  openHelpWindow,
  setNodeGray,
  showRedPoint,
} from '#state/utils';
import { ViewObject } from '#ui/views/view-object';
import { showClash } from './fight/pty-fight';
import { PtyDataUtil } from './pty-data-util';

/** What the main button does. */
const Status = { signUp: 1, fight: 2, wait: 3 } as const;
type Status = (typeof Status)[keyof typeof Status];

/** Of the activity calendar. */
export const CALENDAR_ROW = 3;

/** A member has signed up, the fight is over, or a new day has begun. */
const news = ['GuildChallengeNewJoinNotify', 'GuildChallengeResultNotify', 'updateDayAlarmClock'] as const;

/** When the guild fights its boss, who is with it, and the way into the fight. */
export class GuildBossClashView extends ViewObject {
  txtLv = ref(Label);
  signNum = ref(Label);
  timelabel = ref(Label);
  /** For who has been there before. */
  desc_node = ref(Node);
  btn_dare = ref(Node);
  btnLabel = ref(Label);
  /** What shows once the server has told of the next fight. */
  known = refs(Node);
  /**
   * Also tells one fight from another: initView starts over when this value changes.
   */
  startTime = 0;
  endTime = 0;
  isSigned = false;
  playCunt = 0;
  status: Status = Status.signUp;
  /** The player's hero has fallen in this fight. */
  isDie = false;
  ptyDataUtil = new PtyDataUtil();
  /**
   * True from the first tick within the fight until the first one after it, so that the end is
   * noticed once.
   */
  #wasOn = false;

  override onEnable(): void {
    for (const event of news) overallEventTarget.on(event, this.initdata, this);
    closeWithGuild(this);
    void this.initdata();
  }

  override onDisable(): void {
    for (const event of news) overallEventTarget.off(event, this.initdata, this);
  }

  override start(): void {
    // Opening the view counts as having seen the calendar's mark, so it is cleared if the calendar
    // has one for this row.
    const map = playerData.actCalendarData.activityCalendarRedMap;
    if (!map.has(CALENDAR_ROW)) return;
    map.set(CALENDAR_ROW, false);
    tellRed(RedPointType.guild);
  }

  override onDestroy(): void {
    tellRed(RedPointType.guild);
    overallEventTarget.emit('GuildAssistStateChange', { state: GuildAssistState.activity });
  }

  override refresh(): void {
    void this.initdata();
  }

  /**
   * An arrow function in a field, so that on and off get the same function. Without a reply the
   * view keeps what it shows.
   */
  initdata = async (): Promise<void> => {
    const reply = await gameApi.ask(GameRoute.area_guildChallengeHandler_onChallengeInfo, {});
    if (reply) this.#take(reply.Info);
  };

  #take(info: ClashInfo | undefined): void {
    // The shared state comes first, because initView reads the red dot from it. It is updated even
    // if the view was closed while the request ran.
    playerData.guild.initGuildClashBossData(info);
    if (this.valid) this.initView(info);
  }

  initView(info: ClashInfo | undefined): void {
    if (!info) return;
    const { playcount = 0, level = 1, count = 0, fightStart = 0, fightEnd = 0, apply } = info;
    // Another fight begins anew, with all who are in it.
    if (fightStart !== this.startTime) {
      this.ptyDataUtil = new PtyDataUtil();
      this.isDie = false;
    }
    for (const part of this.known) part.active = true;
    this.desc_node.active = playcount > 0;
    this.playCunt = playcount;
    this.isSigned = apply === 1;
    this.startTime = fightStart;
    this.endTime = fightEnd;
    this.updateRedPoint();
    this.txtLv.text = String(level);
    this.signNum.text = `已报名人数：${count}`;
    this.schedule(this.updateTime, 1);
    // The first scheduled tick is a second away, so the texts are set at once.
    this.updateTime();
  }

  updateTime = (): void => {
    const now = getSecond();
    // The end is tested first and belongs to the time after the fight. With both times at 0, when
    // the server names no fight, this branch is taken too.
    if (now >= this.endTime) this.#showTomorrow(now);
    else if (now >= this.startTime) void this.#showFight();
    else {
      const { month, day, hour, minute } = getFullTimeFormate(this.startTime);
      this.#show(Status.signUp, this.#signText, `战斗开启时间：${month}月${day}日 ${hour}:${add0(minute)}`);
    }
  };

  #show(status: Status, button: string, time: string): void {
    this.status = status;
    this.btnLabel.text = button;
    this.timelabel.text = time;
    // All that is left to do is to wait.
    setNodeGray(this.btn_dare, status === Status.wait || (status === Status.signUp && this.isSigned));
  }

  get #signText(): string {
    return this.isSigned ? '已报名' : '报名';
  }

  #showTomorrow(now: number): void {
    // What was true of the last fight is over with it.
    this.isDie = false;
    // Asks once for the next fight. The flag is cleared right after, or each tick would ask again.
    if (this.#wasOn) void this.initdata();
    this.#wasOn = false;
    const [begin] = sysData.sysActivity.getActivityScheduleCfg(CALENDAR_ROW)?.realTime ?? [];
    // Adding the hours left of 24 lands on the next day: at 20:15 it adds 4 hours and gives 00:15
    // tomorrow. Only month and day are used.
    const { month, day } = getFullTimeFormate(now + (24 - getNowHourMinutes().hour) * 3600);
    const when = begin ? `${month}月${day}日 ${begin.map(add0).join(':')}` : '';
    this.#show(Status.signUp, this.#signText, `战斗开启时间：${when}`);
  }

  async #showFight(): Promise<void> {
    this.#wasOn = true;
    // Whoever hasn't signed up is told so when he tries to enter.
    if (!this.isSigned) {
      this.#show(Status.fight, '进入战斗', '正在战斗');
      return;
    }
    // Once fallen, the hero stays so for this fight, and the later ticks need not ask again.
    if (this.isDie) return;
    const util = this.ptyDataUtil;
    // Only the first tick shows the waiting state. Otherwise the button would fall back to it each
    // second until isDie answers.
    if (this.timelabel.text !== '正在战斗') this.#show(Status.wait, '等待结算', '正在战斗');
    const hasFallen = await util.isDie();
    // While isDie was awaited, the view may have closed, another fight may have replaced the util,
    // or the time may have run out. The answer then no longer fits what is shown.
    if (!this.valid || util !== this.ptyDataUtil || getSecond() >= this.endTime) return;
    this.isDie = hasFallen;
    this.#show(hasFallen ? Status.wait : Status.fight, hasFallen ? '等待结算' : '进入战斗', '正在战斗');
    if (!hasFallen) return;
    // A fallen hero leaves nothing to watch, so the red dot must go even if the player never
    // entered.
    playerData.guild.ischallenged = true;
    this.updateRedPoint();
  }

  updateRedPoint(): void {
    showRedPoint(this.btn_dare, playerData.guild.getGuildPtyRedPoint());
  }

  // Buttons

  async onclickButton(_event: unknown, button: string): Promise<void> {
    // Other values than 1 and 3 stand for the main button. Its signUp status covers two cases,
    // which isSigned tells apart.
    if (button === '1') this.viewManage.open(DRD.viewObject.guildPtyRewardTips);
    else if (button === '3') openHelpWindow(HELP_VIEW_ID.guildPty);
    else if (this.status === Status.fight) await this.openFight();
    else if (this.status === Status.wait) this.viewManage.showTips('等待结算');
    else if (this.isSigned) this.viewManage.showTips('已报名讨伐');
    else await this.#signUpFirst();
  }

  async #signUpFirst(): Promise<void> {
    // Read before signing up, because the reply runs initView, which overwrites playCunt.
    const isSecond = this.playCunt === 1;
    await this.onSignUp();
    if (isSecond) this.viewManage.open(DRD.viewObject.guildExplainView);
    cvSdk.subscribeSystemMessage(WxSubscribeMessage.guild, SubscribeType.guild);
  }

  async onSignUp(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.area_guildChallengeHandler_onApply, {});
    if (reply) this.#take(reply.Info);
  }

  /** Tells why, when the player can't go in. */
  async openFight(): Promise<boolean> {
    const util = this.ptyDataUtil;
    const state = (await util.getData()) ? util.calculate() : undefined;
    // Stays undefined if there is no data or the player is not among the fighters; both end in the
    // same tip.
    const own = state?.sims.find(({ player }) => player.uid === playerData.getPlayerId())?.player;
    if (!state || !own) {
      this.viewManage.showTips('进入BOSS场景失败');
      return false;
    }
    const hindrance = state.bossOver ? 'BOSS已经被击杀' : util._isDie ? '你已经被BOSS打败了' : '';
    if (hindrance) {
      this.viewManage.showTips(hindrance);
      return false;
    }
    // The fight on the screen lasts just as long as the guild's has left: who enters 100 seconds
    // before the end gets 100 seconds.
    const left = (util.data?.fightEnd ?? 0) - getSecond();
    if (left <= 0) {
      this.viewManage.showTips('时间结束');
      return false;
    }
    if (!(await showClash(left, util, own))) return false;
    // Set only after the fight has loaded, so that a failed attempt leaves the red dot in place.
    playerData.guild.ischallenged = true;
    if (this.valid) this.updateRedPoint();
    return true;
  }
}
