import { showDuel } from '#battle/field/duel';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import type { PracticePoint } from '#messages/records/practice';
import type { ReplyOf } from '#messages/routes';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { plainText } from '#state/chat-cards';
import { DRD } from '#state/drd';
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

/** Opened from somewhere else than a room, such as a card in the chat. */
export const OUTSIDE = 99;
/** Of the calls for help that stand in the chat, those to a halo; and seconds for which one stands. */
const AT_MOUNT = 1;
const CALL = 3600;

const EMPTY = 620;
/** Seconds after which the server is asked again, and after a lost answer. */
const REFRESH = 600;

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
  values = refs(Label);
  rates = refs(Label);
  randomNode = ref(Node);
  randomList = ref(RowList);
  leftLb = ref(Label);
  rightLb = ref(Label);
  pointVo: PracticePoint = {};
  type = 0;
  #income: Income = {};
  #asked = 0;

  initData(type: number, point: PracticePoint): void {
    this.type = type;
    this.pointVo = point;
  }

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
  }

  // Income

  setTime = (): void => {
    const now = getSecond();
    this.timeLb.text = `已修炼 ${timeConvert(Math.min(this.#elapsed, LONGEST))}`;
    this.robCdLb.text = this.#isOwn ? '' : (this.#pause ?? '');
    const isStale = now >= this.#asked + REFRESH && (this.#elapsed < LONGEST || this.#asked === 0);
    if (isStale) void this.onTickToRequest();
    else if (this.#elapsed <= LONGEST) this.updateAward();
  };

  /** One question at a time: a late answer is waited for. */
  async onTickToRequest(): Promise<void> {
    this.#asked = getSecond();
    const { pid: uid = 0, mid = 0 } = this.pointVo;
    const reply = replyOf(await gameApi.praticeApi.onReqPractiseReward({ uid, mid }));
    if (!reply || !this.valid) return;
    this.#asked = getSecond();
    this.#income = reply;
    this.updateAward();
    const { randomaward = [] } = reply;
    this.randomNode.active = this.#isOwn && randomaward.length > 0;
    this.randomList.showRows(randomaward, PropItem, (cell, { itemId = 0, amount = 0 }) =>
      cell.setData({ itemId, amount }, true),
    );
  }

  /** Between two answers, each minute brings the same. */
  updateAward(): void {
    const { award = [], minAward = [] } = this.#income;
    const before = Math.min(LONGEST, this.#asked - (this.pointVo.time ?? 0));
    const minutes = Math.floor(Math.min(this.#elapsed, LONGEST) / 60) - Math.floor(before / 60);
    for (const [i, value] of this.values.entries()) {
      const rate = minAward[i]?.amount ?? 0;
      value.text = changeNumToK((award[i]?.amount ?? 0) + rate * Math.max(0, minutes), 1);
      this.rates[i]!.text = `${rate}/m`;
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
    } else
      this.viewManage.shortLoad('view/practiceView', view => {
        view.initVo(this.pointVo);
        view.show();
      });
    if (this.valid) this.close();
  }

  #askToCollect(): void {
    this.viewManage.shortLoad(DRD.window.confirmwindow, view => {
      view.init('是否确认领取所有收益并终止本次修炼', () => void this.#collect(), '提示');
      view.show();
    });
  }

  async #collect(): Promise<void> {
    const award = await playerData.pratice.collect(this.pointVo);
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
    const cooldown = (playerData.pratice.self.nextplunder ?? 0) - getSecond();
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
    const { praticeApi } = gameApi;
    const { rid: room = 0, master: uid = 0, pos = 0 } = this.pointVo;
    const result = await (room
      ? praticeApi.requestRobLocalStart({ room, pos })
      : praticeApi.requestRobOtherStart({ uid, pos }));
    if (result.code !== MsgCode.OK) {
      const isGone = result.data?.errorCode === EMPTY;
      this.viewManage.showTips(isGone ? '法阵中没人修炼' : '现在无法抢夺');
      void playerData.pratice.renew();
      if (this.valid) this.close();
      return;
    }
    await showDuel(result.data.record!, '抢夺', winSide => void this.#report(winSide === 0));
  }

  async #report(hasWon: boolean): Promise<void> {
    const { praticeApi } = gameApi;
    const { rid: room = 0, master: uid = 0, pos = 0, curHp = 0 } = this.pointVo;
    const left = hasWon ? 0 : curHp;
    const reply = replyOf(
      await (room
        ? praticeApi.requestRobLocal({ room, pos, curHp: left })
        : praticeApi.requestRobOther({ uid, pos, curHp: left })),
    );
    if (!reply) void playerData.pratice.renew();
    else {
      const { award = [], status } = reply;
      void playerData.bag.resultData(award);
      playerData.pratice.take(reply);
      if (award.length > 0) showCommonReward(award);
      else this.viewManage.showTips(status ? '对方的阵法离开了练功房' : '抢夺失败');
    }
    if (this.valid) this.close();
  }
}
