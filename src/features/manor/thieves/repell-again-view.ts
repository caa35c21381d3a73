/*
 * Shows a thief with his countdown and lets the player fight him or call for help in the chat.
 * `init` stores the owner and the thief, which the later steps read again, and a check each second
 * closes the view once he is gone. A chase goes to the server first; the duel only plays back what
 * came of it, and then the owner's manor is loaded anew. Requests can outlast the view, so `valid`
 * is tested before it is touched again.
 */
import { showDuel } from '#battle/field/duel';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { ManorThief } from '#messages/records/manor';
import type { ReplyOf } from '#messages/routes';
import { formatMinute } from '#startup/c-util';
import { gameApi, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { ChannelType, ChatMsgType } from '#state/public-def/chat';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { getSecond, scoreText, setNodeGray, showCommonReward } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { countDown } from '#ui/kit/count-down';
import { ViewObject } from '#ui/views/view-object';
import type { ManorOwner } from '../screen/manor-field';

/** Of calls for help: one to the manor, and the seconds for which it holds. */
const AT_MANOR = 2;
/**
 * Added to the present second for `expireTime`: a call made at second 1000 holds until 1300.
 */
const CALL = 300;
/**
 * A reply without `winSide` also counts as this value, so a missing side means a win.
 */
const WON = 0;

/** A thief, as long as he can be caught: by the player himself, or by those whom he calls. */
export class RepellAgainView extends ViewObject {
  commonHead = ref(CommonHead);
  /** His name, level and strength. */
  known = ref(Node);
  nick = ref(Label);
  level = ref(Label);
  fight = ref(Label);
  desc = ref(Label);
  stealProgressBar = ref(ProgressBar);
  stealTime = ref(Label);
  friendBtn = ref(Node);
  familyBtn = ref(Node);
  repellBtn = ref(Node);
  #owner!: ManorOwner;
  #thief!: ManorThief;

  init(owner: ManorOwner, thief: ManorThief): void {
    this.#owner = owner;
    this.#thief = thief;
    const { lv, num, type, endtime = 0 } = thief;
    this.#introduce(thief);
    // Not awaited: the view opens with what is known, and name, level and strength are filled in
    // when the answer comes.
    if (lv === undefined) void this.#lookUp(thief);
    this.desc.node.active = num !== undefined;
    this.desc.text = `可以转化${num ?? 0}个`;
    // This only greys the button; `onclickRepell` tests `#isSelf` again and returns.
    setNodeGray(this.repellBtn, this.#isSelf);
    const { sysHome } = sysData;
    // The level tells the two cases apart. Without one, the thief is still at work on a plot and
    // the bar is measured against the steal time of the crop; with one, against the time for a
    // chase.
    const whole = lv === undefined ? sysHome.cropOf(type)?.stealTime : sysHome.homeConfigRef.chaseTime;
    const text = (left: number) => {
      // With 150 of 600 seconds left the bar stands at 0.25. If the whole is unknown or 0, the bar
      // is left alone, which also avoids dividing by zero.
      if (whole) this.stealProgressBar.progress = left / whole;
      return formatMinute(left);
    };
    countDown(this.stealTime, () => endtime - getSecond(), text);
    const isOwn = !owner.isVisitor;
    this.friendBtn.active = isOwn && sysData.sysFuncOpen.IsOpenFunction(Functions.FRIENDS);
    this.familyBtn.active = isOwn && Boolean(playerData.guild.isguild.guildId);
    // Only a thief who can still be caught is watched. If his time was already up on opening, the
    // view stays until the player closes it.
    if (!this.#isEscape) this.schedule(this.#leave, 1);
  }

  #introduce({ id, name = '', lv, fight, head, headF, roleType }: ManorThief): void {
    this.commonHead.init(id, head, headF, roleType);
    this.known.active = lv !== undefined;
    this.nick.text = plainText(name);
    this.level.text = `Lv${lv ?? 1}`;
    this.fight.text = scoreText(fight);
  }

  /** The plot at which he is at work tells little of him. */
  async #lookUp(thief: ManorThief): Promise<void> {
    const { showInfo } = replyOf(await gameApi.setApi.getPlayerInfo(thief.id ?? 0, undefined)) ?? {};
    // With no answer the view stays as it was; the second test covers a player who closed it
    // during the request.
    if (!showInfo || !this.valid) return;
    const { name, level, fightScore, head } = showInfo;
    // The found values go into a copy. `#thief` keeps its missing level, and the bar keeps the
    // measure chosen in `init`.
    this.#introduce({ ...thief, name, lv: level, fight: Number(fightScore), head });
  }

  get #isSelf(): boolean {
    return this.#thief.id === playerData.getPlayerId();
  }

  get #isEscape(): boolean {
    // The last second itself counts as escaped, and so does a thief without an `endtime`.
    return (this.#thief.endtime ?? 0) <= getSecond();
  }

  #leave = (): void => {
    if (!this.#isEscape) return;
    this.viewManage.showTips('已逃跑');
    this.close();
  };

  async onclickRepell(): Promise<void> {
    if (this.#isSelf) return;
    if (this.#isEscape) {
      this.viewManage.showTips('已逃跑');
      return;
    }
    // `||` also replaces a uid of 0, so an owner without loaded data stands for the player
    // himself.
    const uid = this.#owner.s_manorData?.uid || playerData.getPlayerId();
    const reply = await playerData.manorData.chase(this.#thief.id ?? 0, uid);
    if (reply?.record) await this.#show(reply);
    else await this.#owner.flushManorView();
    // This comes after the flush because `#isThere` reads the owner's data. Without a reply, the
    // view closes only if the thief is no longer listed.
    if (!reply && this.valid && !this.#isThere) this.close();
  }

  /** Others may have caught him, or the player himself, if his answer was lost. */
  get #isThere(): boolean {
    const { cell = [], runList = [] } = this.#owner.s_manorData ?? {};
    const thieves = [...runList.map(({ id }) => id), ...cell.map(({ reapuid }) => reapuid)];
    return thieves.includes(this.#thief.id);
  }

  /** All of it is decided and stored. */
  async #show(reply: ReplyOf<'area.homeManorHandler.onSeizeBack'>): Promise<void> {
    // Otherwise the clock could run out during the duel, and `#leave` would report an escape and
    // close the view.
    this.unschedule(this.#leave);
    await showDuel(reply.record!, '驱赶小偷', () => this.#ended(reply));
  }

  #ended({ record, award }: ReplyOf<'area.homeManorHandler.onSeizeBack'>): void {
    if (!record || (record.winSide ?? WON) !== WON) this.viewManage.showTips('驱赶失败');
    else if (award?.length) showCommonReward(award);
    else this.viewManage.showTips('驱赶成功，追回全部奖励');
    // The manor is loaded anew after a defeat too, and even if this view has gone in the meantime.
    void this.#owner.flushManorView();
    if (this.valid) this.close();
  }

  // Calls for help

  onclickAskForHelpFriend(): void {
    this.#call(ChannelType.SINGLE);
  }

  onclickAskForHelpFamily(): void {
    this.#call(undefined);
  }

  #call(channel: number | undefined): void {
    if (this.#isEscape) this.viewManage.showTips('已逃跑');
    else {
      const call = { helpType: AT_MANOR, expireTime: getSecond() + CALL };
      sysData.sysChat.openShareModeChatView(ChatMsgType.ASK_HELP, call, channel);
    }
  }
}
