import { runDuel } from '#battle/field/duel';
import { ffManage } from '#battle/field/ff-manage';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import type { PraticeMountVo, PraticePointVo } from '#messages/records/practice';
import type { ReplyOf } from '#messages/routes';
import { gameApi, MsgCode, outcomeOf, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { changeNumToK, getSecond, timeConvert } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { setItemIcon } from '#ui/widgets/item-icon';
import { PropItem } from '#ui/widgets/prop-item';
import { healthText } from '../room/pratice-zhen-item';
import { LONGEST, PROTECTED } from '../rules';
import { EMPTY } from './robberies';

/** Opened from somewhere else than a room, such as a card in the chat. */
export const OUTSIDE = 99;
/** Seconds by which the pauses between two questions grow, and after how many answers they begin anew. */
const PAUSE = 60;
const ANSWERS = 20;

type Income = ReplyOf<'area.homePractiseHandler.onReqPractiseReward'>;

/** A halo that practises: what it earns, and what the player can do about it. */
export class PraticeIncomView extends ViewObject {
  head = ref(CommonHead);
  nameLb = ref(Label);
  jzLb = ref(Label);
  zlLb = ref(Label);
  haloLb = ref(Label);
  bar = ref(ProgressBar);
  barTxt = ref(Label);
  /** Who guards the halo. */
  proNode = ref(Node);
  proHead = ref(CommonHead);
  proNameLb = ref(Label);
  prZlLb = ref(Label);
  timeLb = ref(Label);
  robCdLb = ref(Label);
  /** What it earns, so far and in a minute. */
  yieldNode = refs(Node);
  yieldIcon = refs(Sprite);
  valueLabel = refs(Label);
  incomeLabel = refs(Label);
  randomNode = ref(Node);
  randomList = ref(RowList);
  leftLb = ref(Label);
  rightLb = ref(Label);
  pointVo: PraticePointVo = {};
  /** One of the player's own. */
  haloVo: PraticeMountVo | undefined;
  type = 0;
  #income: Income | undefined;
  #answers = 0;
  #answered = 0;

  /** By its point or, for one of the player's own, also by what he knows of it without seeing the room. */
  initData(type: number, point: PraticePointVo = {}, halo?: PraticeMountVo): void {
    const isOwn = point.pid === playerData.getPlayerId();
    this.type = type;
    this.pointVo = point;
    this.haloVo = halo ?? (isOwn ? playerData.pratice.isIncomeing(point.mid ?? 0) : undefined);
  }

  override onLoad(): void {
    overallEventTarget.on('PraticeChangeRoom', () => this.scheduleOnce(this.#leaveWithHalo), this);
  }

  /** Collected, though the answer was lost, or driven out by somebody. */
  #leaveWithHalo = (): void => {
    if (this.#isOwn && !playerData.pratice.isIncomeing(this.#mid)) this.close();
  };

  override start(): void {
    this.setShowView();
    this.schedule(this.setTime, 1);
    this.setTime();
  }

  get #isOwn(): boolean {
    return !!this.haloVo || this.pointVo.pid === playerData.getPlayerId();
  }

  get #mid(): number {
    return (this.haloVo ?? this.pointVo).mid ?? 0;
  }

  /** Where it practises: on a floor, or with a master. */
  get #place(): { rid?: number; master?: number } {
    if (this.haloVo) return { rid: this.haloVo.room, master: this.haloVo.pid };
    const { rid, master, helpuid, pid } = this.pointVo;
    return { rid, master: master || helpuid || pid };
  }

  /** 0 if nobody knows. */
  get #begun(): number {
    return (this.haloVo ?? this.pointVo).time ?? 0;
  }

  get #elapsed(): number {
    return this.#begun ? Math.max(0, getSecond() - this.#begun) : 0;
  }

  setShowView(): void {
    const own = playerData.getPlayerShow();
    const {
      pid,
      name = '',
      gname = '',
      fight = 0,
    } = this.#isOwn
      ? { pid: own.id, name: own.name, gname: own.guildName, fight: Number(own.fightScore) }
      : this.pointVo;
    const { helpuid, hhead, hheadF, hroleType, hname = '', hfight = 0 } = this.pointVo;
    const { head, headF, roleType, curHp = 0, totalHp = 1 } = this.haloVo ?? this.pointVo;
    this.head.init(pid, head, headF, roleType);
    this.nameLb.text = plainText(name);
    this.jzLb.text = plainText(gname);
    this.zlLb.text = changeNumToK(fight, 1);
    this.haloLb.text = sysData.sysHalo.getHaloAppearanceById(this.#mid)?.name ?? '';
    this.bar.progress = curHp / totalHp;
    this.barTxt.text = healthText({ curHp, totalHp });
    this.proNode.active = !!helpuid;
    if (helpuid) this.proHead.init(helpuid, hhead, hheadF, hroleType);
    this.proNameLb.text = `${plainText(hname)}驻守`;
    this.prZlLb.text = changeNumToK(hfight, 1);
    this.leftLb.text = this.#isOwn ? '前往' : '抢夺';
    if (this.#isOwn) this.rightLb.text = '领取';
    else this.rightLb.text = this.type === OUTSIDE ? '前往' : '摇人';
    this.randomNode.active = false;
    this.updateAward();
  }

  // Income

  setTime = (): void => {
    const now = getSecond();
    this.timeLb.text = this.#begun ? `已修炼 ${timeConvert(Math.min(this.#elapsed, LONGEST))}` : '';
    this.robCdLb.text = (this.#isOwn ? this.#cooldown : this.#pause) ?? '';
    const isDue = now >= this.#answered + PAUSE * this.#answers;
    if (isDue && (this.#elapsed < LONGEST || !this.#income)) void this.onTickToRequest();
    this.updateAward();
  };

  onTickToRequest = oneAtATime(async () => {
    const uid = this.#isOwn ? playerData.getPlayerId() : (this.pointVo.pid ?? 0);
    const result = await gameApi.praticeApi.onReqPractiseReward(uid, this.#mid);
    // Without an answer it is asked for again at once.
    if (!this.valid || !result.data) return;
    this.#answered = getSecond();
    this.#answers = (this.#answers + 1) % ANSWERS;
    const reply = replyOf(result);
    if (!reply) return;
    this.#income = reply;
    this.updateAward();
    const { randomaward = [] } = reply;
    this.randomNode.active = this.#isOwn && randomaward.length > 0;
    this.randomList.showRows(randomaward, PropItem, (cell, { itemId = 0, amount = 0 }) =>
      cell.setData({ itemId, amount }, true),
    );
  });

  /** Between two answers, each minute brings the same. Nothing shows before the first one. */
  updateAward(): void {
    const [money, experience] = playerData.pratice.buffIdRR;
    const { award = [{ itemId: experience }, { itemId: money }], minAward = [] } = this.#income ?? {};
    const before = Math.min(LONGEST, this.#answered - this.#begun);
    const minutes = Math.floor(Math.min(this.#elapsed, LONGEST) / 60) - Math.floor(before / 60);
    // Of others only the money shows, which can be robbed.
    const shown = award.filter(({ itemId }) => this.#isOwn || itemId === money);
    for (const [i, node] of this.yieldNode.entries()) {
      const { itemId = 0, amount = 0 } = shown[i] ?? {};
      const rate = (itemId === money ? minAward[0] : minAward.at(-1)) ?? 0;
      node.active = itemId > 0;
      if (itemId) setItemIcon(this.yieldIcon[i]!, itemId);
      this.valueLabel[i]!.text = this.#income ? changeNumToK(amount + rate * Math.max(0, minutes), 1) : '';
      this.incomeLabel[i]!.text = this.#income ? `${rate}/m` : '';
    }
  }

  // Buttons

  /** Who is called for help may have no room of his own yet. */
  get #isReady(): boolean {
    return sysData.sysFuncOpen.isOpenElseTell(Functions.PRACTICE);
  }

  onClickLeftBtnFunc(): Promise<void> | void {
    if (!this.#isReady) return undefined;
    return this.#isOwn ? this.#go() : this.#rob();
  }

  onClickRightBtnFunc(): Promise<void> | void {
    if (!this.#isReady) return undefined;
    if (this.#isOwn) this.#collect();
    else if (this.type === OUTSIDE) return this.#go();
    else playerData.pratice.callHelp(this.pointVo.pid ?? 0, this.#mid);
    return undefined;
  }

  async #go(): Promise<void> {
    const { pratice } = playerData;
    const { rid, master } = this.#place;
    if (pratice.nowInRoomType === 0)
      this.viewManage.open('view/practiceView', view => view.initVo({ rid, master }));
    else if (!pratice.isIn(rid, master)) await pratice.goTo(rid, master);
    if (this.valid) this.close();
  }

  #collect(): void {
    const { pratice } = playerData;
    const own = playerData.getPlayerId();
    const { helpuid } = this.haloVo ?? this.pointVo;
    if (!this.#place.rid) pratice.endPraticeToGetGift(this.#mid);
    else if (helpuid && helpuid !== own) pratice.callHelp(own, this.#mid);
    else pratice.endCommonPraticeToGetGift(this.#mid);
  }

  // Robbery

  /** Until he can rob again. */
  get #cooldown(): string | undefined {
    const left = (playerData.pratice.sPraticeData?.nextplunder ?? 0) - getSecond();
    return left > 0 ? `掠夺冷却：${timeConvert(left)}` : undefined;
  }

  /** What he still has to wait for before he can rob this one. */
  get #pause(): string | undefined {
    if (this.#cooldown) return this.#cooldown;
    const left = this.#begun ? PROTECTED - this.#elapsed : 0;
    return left > 0 ? `保护时间：${timeConvert(left)}` : undefined;
  }

  async #rob(): Promise<void> {
    const { rid: room = 0, master: uid = 0, helpuid, mopen, pos = 0 } = this.pointVo;
    const own = playerData.getPlayerId();
    const { pratice } = playerData;
    // On common floors nobody guards a halo or pays a master.
    const isOnFloor = !!pratice.commonPraticeData;
    if (!isOnFloor && helpuid === own) {
      this.viewManage.showTips('不能抢夺驻守是自己的玩家');
      this.close();
      return;
    }
    const obstacle = !isOnFloor && uid === own && mopen ? '已缴纳管理费，无法掠夺' : this.#pause;
    if (obstacle) {
      this.viewManage.showTips(obstacle);
      return;
    }
    const result = await (room ? pratice.robLocal(room, pos) : pratice.robOther(uid, pos));
    if (result.code !== MsgCode.OK) {
      // Without an answer the fight may have begun: then the server tells how it ended.
      if (result.data?.errorCode === EMPTY) this.viewManage.showTips('法阵中没人修炼');
      else if (outcomeOf(result) === 'refused') this.viewManage.showTips('现在无法抢夺');
      void pratice.renew();
      if (this.valid) this.close();
      return;
    }
    // How much of the halo is left shows only in the fight: it takes place wherever the player is.
    runDuel(await ffManage.load(result.data.record!), '抢夺', (winSide, { B: [guard] }) => {
      const left = guard ? guard.hp / guard.attr.fin_hp : 0;
      void this.#report(winSide === 0, left);
    });
  }

  /** A halo that has held out keeps that part of its health which its guard has left of his. */
  async #report(hasWon: boolean, left: number): Promise<void> {
    const { pratice } = playerData;
    const { rid: room = 0, master: uid = 0, pos = 0, curHp = 0 } = this.pointVo;
    const health = hasWon ? 0 : Math.max(1, Math.round(curHp * Math.min(1, left)));
    await (room
      ? pratice.robLocalUpToServer(room, pos, health)
      : pratice.robOtherUpToServer(uid, pos, health));
    if (this.valid) this.close();
  }
}
