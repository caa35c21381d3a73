/*
 * Keeps the player's copy of the guild's shared activities and talks to the server about them.
 * Requests and pushes write into the fields of GuildAssistData, events then tell the views to
 * redraw, and the red-point methods derive their answers from the fields alone. The bargain
 * centres on assistHelpInfo, which is undefined until the first reply and again after forget().
 * Help in team fights is kept apart, in assistFight and assistFightList. A request that gets no
 * reply leaves the old values standing.
 */
import { GameRoute } from '#messages/game-route';
import type { PushOf } from '#messages/pushes';
import type { BargainHelp, HelperTarget } from '#messages/records/guild-assist';
import type { ReplyOf } from '#messages/routes';
import { CCError } from '#startup/cc-log';
import { ErrorCodes } from '#startup/error-utils';
import { gameApi, MsgCode, type Result } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CopyType } from '#state/public-def/copies';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { GuildAssistState } from '#state/public-def/guild';
import { RedPointType } from '#state/public-def/red-points';
import { TaskConditionType, TaskType } from '#state/public-def/tasks';
import { sysData } from '#state/sys-data';
import { checkTask, conditionsOf } from '#state/tables/task-conditions';
import { viewManage } from '#ui/views/view-manage';

/**
 * Adds just the type of the field to PlayerData; the object itself has to be assigned at run time
 * before anything here is used.
 */
declare module '#state/player-data' {
  interface PlayerData {
    guildAssist: GuildAssistData;
  }
}

const copyType = CopyType.CopyTypeTeam;

/** Goods that each member wants in the pack. */
export const WISHES = 4;

/** What the pack costs as long as nobody knows it. */
const UNKNOWN_PRICE = 100_000;

/** The status of a task whose reward the player has. */
export const CLAIMED = -1;

/** The bargain of today. */
interface Bargain {
  helpMax: number;
  /**
   * Cuts made so far, out of helpMax.
   */
  helpNum: number;
  /** The guild's activity of yesterday. */
  totalScore: number;
  /**
   * Ids of goods by their place in the pack. showPack locks a place for which it finds no row.
   */
  select: readonly number[];
  totalPrice: number;
  curPrice: number;
  /** 1 once the player has done it today. */
  buy: number;
  help: number;
  /**
   * The cuts as last loaded. Later ones are added to helpList and not here.
   */
  helpRecord: readonly BargainHelp[];
}

const isOpen = (id: number): boolean => sysData.sysFuncOpen.IsOpenFunction(id);

/** What members do together each day: bargain for a pack, make the guild active, and fight in each other's teams. */
export class GuildAssistData {
  guildTodayActive = 0;
  guildYesterdayActive = 0;
  /** By the row of the reward, 1 for each that the player has claimed. */
  activityScoreDic: Record<number, number> = {};
  /** Goods that the player wants in tomorrow's pack. */
  todaySeclectList: readonly number[] = [];
  /** The same while he chooses. */
  tempTodaySecList: number[] | undefined;
  yesterdaySelectList: readonly number[] = [];
  /** By goods: members who wanted them yesterday. */
  yesterdayDetailDic: Record<number, number> = {};
  /**
   * Starts as a copy of helpRecord and grows with the player's own cut and with those that are
   * pushed.
   */
  helpList: BargainHelp[] = [];
  /**
   * Undefined until the first reply, and until then the red point for team help stays off.
   */
  assistFight: ReplyOf<'area.guildHelperHandler.getSelfInfo'> | undefined;
  assistFightList: readonly HelperTarget[] | undefined;
  isAutoAssist = false;
  assistHelpInfo: Bargain | undefined;

  // The bargain

  /** All of it anew; without `force` only as long as nothing is known. */
  checkGuildAssistOpen = oneAtATime(async (force: boolean) => {
    // Without the function or without a guild nothing is asked and no event is sent.
    if (!isOpen(Functions.GUILD_BARGAIN) || !playerData.guild.isguild.guildId) return;
    if (!force && this.assistHelpInfo) return;
    await this.requestActivityInfo();
    await this.requestAssistHelpInfoMsg();
    await this.requestTodaySelectGoods();
    // Both events go out even if a request got no reply, so listeners must cope with
    // assistHelpInfo being undefined.
    overallEventTarget.emit('GuildAssistStateChange', { state: GuildAssistState.everything });
    overallEventTarget.emit('GuildAssistPricePush');
  });

  /** Another guild has another pack. */
  forget(): void {
    // With this gone, checkGuildAssistOpen loads again even without force, and the price counts as
    // UNKNOWN_PRICE until then.
    this.assistHelpInfo = undefined;
    this.helpList = [];
    this.guildTodayActive = 0;
  }

  async requestActivityInfo(): Promise<void> {
    if (!isOpen(Functions.GUILD_BARGAIN)) return;
    const reply = await gameApi.ask(GameRoute.connector_guildPlayerHandler_onScoreDetail, {});
    if (!reply) return;
    this.guildTodayActive = reply.totalScore ?? 0;
    // A reply without a list means that nothing is claimed, so old marks are cleared.
    this.activityScoreDic = reply.list ?? {};
  }

  async requestAssistHelpInfoMsg(): Promise<void> {
    if (!isOpen(Functions.GUILD_BARGAIN)) return;
    const reply = await gameApi.ask(GameRoute.area_guildActiveHandler_onActiveHelpInfo, {});
    if (!reply) return;
    const { helpMax = 0, helpNum = 0, totalScore = 0, select = [], totalPrice = 0, curPrice = 0 } = reply;
    const { buy = 0, help = 0, helpRecord = [] } = reply;
    // A new object takes the place of the old one, so a reference kept across an await may be out
    // of date.
    this.assistHelpInfo = {
      helpMax,
      helpNum,
      totalScore,
      select,
      totalPrice,
      curPrice,
      buy,
      help,
      helpRecord,
    };
    // In this reply totalScore is yesterday's activity, while in requestActivityInfo the field of
    // the same name is today's.
    this.guildYesterdayActive = totalScore;
    // Copied, because later cuts are pushed onto helpList and helpRecord is readonly.
    this.helpList = [...helpRecord];
  }

  async requestTodaySelectGoods(): Promise<void> {
    if (!isOpen(Functions.GUILD_BARGAIN)) return;
    const reply = await gameApi.ask(GameRoute.connector_guildPlayerHandler_onSelfSelect, {});
    if (reply?.list) this.todaySeclectList = [...reply.list];
  }

  async requestGoodsYesterday(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.area_guildActiveHandler_onSelectDetail, {});
    if (!reply) return;
    if (reply.select) this.yesterdaySelectList = [...reply.select];
    // Replaced as a whole: without a list in the reply all counts fall back to none, while
    // yesterdaySelectList keeps its old value if select is missing.
    this.yesterdayDetailDic = reply.list ?? {};
  }

  async requestAssistHelp(): Promise<void> {
    const reply = await gameApi.ask(GameRoute.connector_guildPlayerHandler_onActiveHelp, {});
    // Read after the reply, since a load or forget() may have changed it in the meantime.
    const info = this.assistHelpInfo;
    if (!reply || !info) return;
    // Where the reply leaves out the number of cuts or the price, the known ones stay.
    const { ret, helpNum = info.helpNum, curPrice = info.curPrice, helpId, cut } = reply;
    if (ret !== 1) {
      CCError('公会活跃助力 助力:', reply);
      return;
    }
    // Changed in place, which makes the help button give way to the mark at the page's next
    // refresh.
    Object.assign(info, { help: 1, helpNum, curPrice });
    this.helpList.push({ name: playerData.role._roleData.name, helpId, cut });
  }

  async requestAssistBuyGoods(): Promise<void> {
    // requestOnce hands back the whole result, which is needed here to tell one refusal from the
    // others. Someone who has bargained in another guild today is sent there; other failures are
    // passed over here without a word.
    const result = await gameApi.requestOnce(GameRoute.connector_guildPlayerHandler_onActiveBuy, {});
    if (result.code === MsgCode.OK) this.#bought(result.data);
    else if (refusalOf(result) === ErrorCodes.guild_bargained_elsewhere)
      viewManage.showTips('请前往今日砍价的公会购买礼包');
  }

  #bought(reply: ReplyOf<'connector.guildPlayerHandler.onActiveBuy'>): void {
    const { ret, consumes = [], rewards } = reply;
    if (ret !== 1) {
      CCError('公会活跃助力 购买:', reply);
      return;
    }
    // The bargain may have been forgotten while the request ran. The rewards are shown even then.
    if (this.assistHelpInfo) this.assistHelpInfo.buy = 1;
    void playerData.bag.resultData(consumes);
    playerData.bag.showCommonReward(rewards);
  }

  /** Another member has taken something off the price. The server may leave out how much, and then it is asked. */
  async priceFell({ curPrice, helpNum, help }: PushOf<'onPushActiveHelp'>): Promise<void> {
    const info = this.assistHelpInfo;
    // As long as nothing is loaded there is no price to correct, and no event is sent.
    if (!info) return;
    // Tested against undefined, so a price or count of 0 is taken as it is. If either is missing,
    // the whole bargain is loaded again, helpList included, and nothing may be pushed onto it by
    // hand.
    if (curPrice === undefined || helpNum === undefined) await this.requestAssistHelpInfoMsg();
    else {
      Object.assign(info, { curPrice, helpNum });
      if (help) this.helpList.push(help);
    }
    overallEventTarget.emit('GuildAssistPricePush');
  }

  /** A member has made the guild more active; the same holds for its score. */
  async scoreRose({ totalScore }: PushOf<'onGuildActiveScore'>): Promise<void> {
    // A score of 0 is a valid value and is stored; just a missing one leads to a request.
    if (totalScore === undefined) await this.requestActivityInfo();
    else this.guildTodayActive = totalScore;
    overallEventTarget.emit('GuildAssistStateChange', { state: GuildAssistState.activity });
  }

  getGuildAssistPrice(): number {
    // With nothing loaded this gives 100000, so the buy button compares the player's gold with
    // that. A known price of 0 stays 0.
    return this.assistHelpInfo?.curPrice ?? UNKNOWN_PRICE;
  }

  // The team copy

  async getMyAssistFightInfo(): Promise<boolean | undefined> {
    if (!isOpen(Functions.GUILD)) return undefined;
    const reply = await gameApi.ask(GameRoute.area_guildHelperHandler_getSelfInfo, { copyType });
    if (reply) this.assistFight = reply;
    // Means that the request was made, not that it got a reply: assistFight may still be
    // undefined.
    return true;
  }

  async getGuildAssistList(): Promise<boolean> {
    const reply = await gameApi.ask(GameRoute.area_guildHelperHandler_getAvaliableTargetList, { copyType });
    // A reply without targets empties the list, whereas no reply keeps the old one.
    if (reply) this.assistFightList = reply.targetList ?? [];
    return true;
  }

  /** Nobody waits for it. */
  getGuildAssistFightInfo(): void {
    const load = async () => {
      await this.getMyAssistFightInfo();
      await this.getGuildAssistList();
      // Comes after both loads, because getGuildAssistFightRed needs the player's own state as
      // well as the list.
      tellRed(RedPointType.guild);
    };
    void load();
  }

  updateAssistCount(count: number): void {
    playerData.cycle.updateData(CycleOperType.Day0_Team_Assist, count);
  }

  checkTaskExpByTaskId(taskId: number): number {
    // Either CLAIMED or the progress so far, which #hasTask compares with the task's goal.
    return playerData.role.getTaskStatus(taskId);
  }

  // Red points

  getGoodsRed(): boolean {
    // True until all wishes are chosen: with 3 of 4 the dot shows, with 4 it is gone.
    return this.todaySeclectList.length < WISHES;
  }

  get #isCheap(): boolean {
    return this.getGuildAssistPrice() <= sysData.sysGuild.guildParameter.GuildActiveShowRedPoint;
  }

  /** Nobody can help any more once the price is at its lowest. */
  getAssistHelpRed(): boolean {
    const info = this.assistHelpInfo;
    if (!info) return false;
    // Two separate reasons: a pack not yet bought at a low price, or a cut that the player can
    // still make. With help 0 and 3 of 10 cuts it is true at any price; at 10 of 10 just the first
    // reason can hold.
    return (info.buy === 0 && this.#isCheap) || (info.help === 0 && info.helpNum < info.helpMax);
  }

  getAssistBuyRed(): boolean {
    const info = this.assistHelpInfo;
    // A bought pack gives no dot. Otherwise it shows at a low price, or once the cuts are used up:
    // at 10 of 10 the price can't fall further, so waiting gains nothing.
    return !!info && info.buy === 0 && (this.#isCheap || info.helpNum >= info.helpMax);
  }

  getRed(): boolean {
    return (
      isOpen(Functions.GUILD_BARGAIN) &&
      (this.getGoodsRed() || this.getAssistHelpRed() || this.getAssistBuyRed())
    );
  }

  getActivityRed(): boolean {
    const canClaim = sysData.sysGuild.guildAssistDayReward.some(
      ({ id, value }) => this.activityScoreDic[id] !== 1 && this.guildTodayActive >= value,
    );
    // Rewards need some activity today, while a finished task is enough by itself.
    return (this.guildTodayActive > 0 && canClaim) || this.#hasTask();
  }

  #hasTask(): boolean {
    return (sysData.sysCodex.getTaskArray(TaskType.guildAssist) ?? []).some(
      ({ taskid, condition, eventConfig }) => {
        // The first condition alone decides whether the task is open; a task without any is open
        // to everybody.
        const [first = []] = conditionsOf(condition);
        const status = this.checkTaskExpByTaskId(taskid);
        if (status === CLAIMED || (first.length > 0 && !checkTask(first).finish)) return false;
        // A login task is done as soon as it is open. For others the last number of eventConfig is
        // the goal: with a goal of 3, a progress of 3 is enough and 2 is not.
        return eventConfig[0] === TaskConditionType.system_login || status >= eventConfig.at(-1)!;
      },
    );
  }

  /** Somebody could fight beside the player, who has not looked yet. */
  getGuildAssistFightRed(): boolean {
    const { assistFight, assistFightList } = this;
    if (!isOpen(Functions.GUILD) || !playerData.guild.isguild.guildId || !assistFight) return false;
    const { myInviteTarget = [], myInviteTargetUse = 0 } = assistFight;
    const { sysGuild, sysCopy } = sysData;
    // With a limit of 3, a member invited twice can still be asked and one invited three times
    // can't.
    const isFree = ({ inviteCount = 0 }: HelperTarget) =>
      sysGuild.guildParameter.GuildHelpTeamInvite > inviteCount;
    sysGuild.initAssistFightTipsInfo();
    // All four must hold: nobody is invited yet, uses are left, some member is free, and the tip
    // is still at 0. GuildHallAssistFightView calls setAssistFightTips(1) when it is enabled.
    return (
      myInviteTarget.length === 0 &&
      sysCopy.copyParamRef.TeamCopyUseRotNum > myInviteTargetUse &&
      !!assistFightList?.some(isFree) &&
      sysGuild.getAssistFightTips() === 0
    );
  }
}

/**
 * A refusal without a code counts as 0. It stands below the class that uses it, which works
 * because it is first called after the module has loaded.
 */
const refusalOf = ({ data }: Result<{ errorCode?: number }>): number => data?.errorCode ?? 0;
