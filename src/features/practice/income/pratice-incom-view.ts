import { showDuel } from '#battle/field/duel';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { PraticePointVo } from '#messages/records/practice';
import type { ReplyOf } from '#messages/routes';
import { gameApi, MsgCode, outcomeOf, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
import { oneAtATime } from '#state/one-at-a-time';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ChatMsgType } from '#state/public-def/chat';
import { sysData } from '#state/sys-data';
import { changeNumToK, getSecond, showCommonReward, timeConvert } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { PropItem } from '#ui/widgets/prop-item';
import { healthText } from '../room/pratice-zhen-item';
import { LONGEST, PROTECTED } from '../rules';
import { takeLoot } from './loot';

/** Opened from somewhere else than a room, such as a card in the chat. */
export const OUTSIDE = 99;
/** Of the calls for help that stand in the chat, those to a halo; and seconds for which one stands. */
const AT_MOUNT = 1;
const CALL = 3600;

const EMPTY = 620;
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
  /** The halo that guards the room. */
  proNode = ref(Node);
  proNameLb = ref(Label);
  prZlLb = ref(Label);
  timeLb = ref(Label);
  robCdLb = ref(Label);
  /** Money and experience, so far and in a minute. */
  valueLabel = refs(Label);
  incomeLabel = refs(Label);
  randomNode = ref(Node);
  randomList = ref(RowList);
  leftLb = ref(Label);
  rightLb = ref(Label);
  pointVo: PraticePointVo = {};
  type = 0;
  #income: Income | undefined;
  #answers = 0;
  #answered = 0;

  initData(type: number, point: PraticePointVo): void {
    this.type = type;
    this.pointVo = point;
  }

  override onLoad(): void {
    overallEventTarget.on('PraticeChangeRoom', () => this.scheduleOnce(this.#leaveWithHalo), this);
  }

  /** Collected, though the answer was lost, or driven out by somebody. */
  #leaveWithHalo = (): void => {
    if (this.#isOwn && !playerData.pratice.isIncomeing(this.pointVo.mid ?? 0)) this.close();
  };

  override start(): void {
    this.setShowView();
    this.schedule(this.setTime, 1);
    this.setTime();
  }

  get #isOwn(): boolean {
    return this.pointVo.pid === playerData.getPlayerId();
  }

  /** It stands in the room that is shown. */
  get #isHere(): boolean {
    const { room } = playerData.pratice;
    const { rid = 0, master = 0 } = this.pointVo;
    return !!room && (rid ? room.rid === rid : room.uid === master);
  }

  get #elapsed(): number {
    return Math.max(0, getSecond() - (this.pointVo.time ?? 0));
  }

  setShowView(): void {
    const { pid, name = '', gname = '', fight = 0, mid = 0, curHp = 0, totalHp = 1 } = this.pointVo;
    const { helpuid, hname = '', hfight = 0, head, headF, roleType } = this.pointVo;
    this.head.init(pid, head, headF, roleType);
    this.nameLb.text = plainText(name);
    this.jzLb.text = plainText(gname);
    this.zlLb.text = changeNumToK(fight, 1);
    this.haloLb.text = sysData.sysHalo.getHaloAppearanceById(mid)?.name ?? '';
    this.bar.progress = curHp / totalHp;
    this.barTxt.text = healthText(this.pointVo);
    this.proNode.active = !!helpuid;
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
    this.timeLb.text = `已修炼 ${timeConvert(Math.min(this.#elapsed, LONGEST))}`;
    this.robCdLb.text = this.#isOwn ? '' : (this.#pause ?? '');
    const isDue = now >= this.#answered + PAUSE * this.#answers;
    if (isDue && (this.#elapsed < LONGEST || !this.#income)) void this.onTickToRequest();
    this.updateAward();
  };

  onTickToRequest = oneAtATime(async () => {
    const { pid: uid = 0, mid = 0 } = this.pointVo;
    const result = await gameApi.praticeApi.onReqPractiseReward(uid, mid);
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
    if (!this.#income) {
      for (const label of [...this.valueLabel, ...this.incomeLabel]) label.text = '';
      return;
    }
    const { award = [], minAward = [] } = this.#income;
    const before = Math.min(LONGEST, this.#answered - (this.pointVo.time ?? 0));
    const minutes = Math.floor(Math.min(this.#elapsed, LONGEST) / 60) - Math.floor(before / 60);
    for (const [i, value] of this.valueLabel.entries()) {
      const rate = minAward[i]?.amount ?? 0;
      value.text = changeNumToK((award[i]?.amount ?? 0) + rate * Math.max(0, minutes), 1);
      this.incomeLabel[i]!.text = `${rate}/m`;
    }
  }

  // Buttons

  onClickLeftBtnFunc(): Promise<void> {
    return this.#isOwn ? this.#go() : this.#rob();
  }

  onClickRightBtnFunc(): Promise<void> | void {
    if (this.#isOwn) this.#askToCollect();
    else if (this.type === OUTSIDE) return this.#go();
    else this.#callHelp();
    return undefined;
  }

  async #go(): Promise<void> {
    if (this.viewManage.getViewByName('PraticeView')) {
      if (!this.#isHere) await playerData.pratice.goTo(this.pointVo);
    } else this.viewManage.open('view/practiceView', view => view.initVo(this.pointVo));
    if (this.valid) this.close();
  }

  #askToCollect(): void {
    this.viewManage.open(DRD.window.confirmwindow, view =>
      view.init('是否确认领取所有收益并终止本次修炼', () => void this.#collect(), '提示'),
    );
  }

  async #collect(): Promise<void> {
    const award = await playerData.pratice.endPraticeToGetGift(this.pointVo);
    if (!award) return;
    if (award.length > 0) showCommonReward(award);
    if (this.valid) this.close();
  }

  #callHelp(): void {
    const { pid, mid } = this.pointVo;
    const call = { helpType: AT_MOUNT, expireTime: getSecond() + CALL, mountUid: pid, mountId: mid };
    sysData.sysChat.openShareModeChatView(ChatMsgType.ASK_HELP, call, undefined);
  }

  // Robbery

  /** Why the player may not rob it now. */
  get #obstacle(): string | undefined {
    const { helpuid, master, mopen } = this.pointVo;
    const own = playerData.getPlayerId();
    if (master === own && mopen) return '已缴纳管理费，无法掠夺';
    if (helpuid === own) return '不能抢夺驻守是自己的玩家';
    return this.#pause;
  }

  /** What he still has to wait for. */
  get #pause(): string | undefined {
    const cooldown = (playerData.pratice.sPraticeData.nextplunder ?? 0) - getSecond();
    if (cooldown > 0) return `掠夺冷却：${timeConvert(cooldown)}`;
    const left = PROTECTED - this.#elapsed;
    return left > 0 ? `保护时间：${timeConvert(left)}` : undefined;
  }

  async #rob(): Promise<void> {
    const obstacle = this.#obstacle;
    if (obstacle) {
      this.viewManage.showTips(obstacle);
      return;
    }
    const { rid: room = 0, master: uid = 0, pos = 0 } = this.pointVo;
    const { pratice } = playerData;
    const result = await (room ? pratice.robLocal(room, pos) : pratice.robOther(uid, pos));
    if (result.code !== MsgCode.OK) {
      // Without an answer the fight may have begun: then the server tells how it ended.
      if (result.data?.errorCode === EMPTY) this.viewManage.showTips('法阵中没人修炼');
      else if (outcomeOf(result) === 'refused') this.viewManage.showTips('现在无法抢夺');
      void pratice.renew();
      if (this.valid) this.close();
      return;
    }
    await showDuel(result.data.record!, '抢夺', winSide => void this.#report(winSide === 0));
  }

  async #report(hasWon: boolean): Promise<void> {
    const { pratice } = playerData;
    const { rid: room = 0, master: uid = 0, pos = 0, curHp = 0 } = this.pointVo;
    const left = hasWon ? 0 : curHp;
    const reply = replyOf(
      await (room ? pratice.robLocalUpToServer(room, pos, left) : pratice.robOtherUpToServer(uid, pos, left)),
    );
    if (reply) takeLoot(reply);
    if (this.valid) this.close();
  }
}
