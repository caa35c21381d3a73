import type { HomeTalentInfo } from '#messages/records/home';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode, replyOf } from '#startup/game-api';
import { tellRed } from '#state/dots';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CycleOperType } from '#state/public-def/counters';
import { Functions } from '#state/public-def/functions';
import { RedPointType } from '#state/public-def/red-points';
import { SubscribeType, subscribeRemindId } from '#state/public-def/subscriptions';
import { sysData } from '#state/sys-data';
import { getSecond, WHOLE } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { TalentEffect } from './rows';

declare module '#state/player-data' {
  interface PlayerData {
    study: HomeStudyData;
  }
}

export const StudyNodeState = { lock: 0, unlock: 1, isup: 2, max: 3, study: 4 } as const;
export type StudyNodeState = (typeof StudyNodeState)[keyof typeof StudyNodeState];

const { HomeTalentEnd, Day0_homeTalent } = CycleOperType;

/** Seconds that the client waits longer, so that the server surely agrees that a study has ended. */
const LATER = 2;

/** What the player has studied, and studies now. The end of that stands among the time records. */
export class HomeStudyData {
  studyData: { cur_tid: number; talent: { id: number; lv: number }[] };
  /** The talent chosen in the view. */
  studynum = 1;
  /** Nobody needs a reminder of what he looks at. */
  inView = false;

  constructor(info: HomeTalentInfo = {}) {
    const talent = (info.talent ?? []).map(({ id = 0, lv = 0 }) => ({ id, lv }));
    this.studyData = { cur_tid: info.cur_tid ?? 0, talent };
  }

  /** What is studied now is chosen first; otherwise, after a talent at its top, one that can still rise. */
  initstudynum(): void {
    const { unlock, isup, max } = StudyNodeState;
    const canRise = ({ id }: { id: number }) => [unlock, isup].some(state => state === this.getItemType(id));
    const isDone = this.getItemType(this.studynum) === max;
    const next = isDone ? sysData.sysHome.homeTalentRef.find(canRise)?.id : undefined;
    this.studynum = this.studyData.cur_tid || (next ?? this.studynum);
  }

  getLvById = (id: number): number => this.studyData.talent.find(each => each.id === id)?.lv ?? 0;

  getItemType(id: number): StudyNodeState {
    const level = this.getLvById(id);
    if (this.studyData.cur_tid === id) return StudyNodeState.study;
    if (level >= sysData.sysHome.getTalenMaxLv(id)) return StudyNodeState.max;
    if (level > 0) return StudyNodeState.isup;
    return sysData.sysHome.getIsLock(id) ? StudyNodeState.unlock : StudyNodeState.lock;
  }

  upLv(id: number): void {
    const known = this.studyData.talent.find(each => each.id === id);
    if (known) known.lv++;
    else this.studyData.talent.push({ id, lv: 1 });
  }

  get finishTime(): number {
    return playerData.cycle.getCysNum(HomeTalentEnd);
  }

  getUpgradesTime(): number {
    return Math.max(0, this.finishTime - getSecond());
  }

  getTalentEffectByType(effect: number): number {
    return sysData.sysHome.talentEffect(effect as TalentEffect, this.getLvById);
  }

  /** Seconds that the next level takes, or any other. */
  getTalentNeedTime(id: number, level = this.getLvById(id) + 1): number {
    const base = sysData.sysHome.getTalentLvCfg(id, level)?.item ?? 0;
    return Math.ceil(base / (1 + this.getTalentEffectByType(TalentEffect.study) / WHOLE));
  }

  // Red points

  #canPay(id: number): boolean {
    const [item, amount] = sysData.sysHome.getTalentLvCfg(id, this.getLvById(id) + 1)?.consume ?? [];
    return item !== undefined && playerData.bag.getAmount(item) >= amount!;
  }

  canStudy(id: number): boolean {
    const { unlock, isup } = StudyNodeState;
    const state = this.getItemType(id);
    return this.studyData.cur_tid === 0 && (state === unlock || state === isup) && this.#canPay(id);
  }

  /** Nothing is studied, though something could be. */
  isRedTitle(): boolean {
    return (
      sysData.sysFuncOpen.IsOpenFunction(Functions.STUDY) &&
      sysData.sysHome.homeTalentRef.some(({ id }) => this.canStudy(id))
    );
  }

  isTalentUpgradeFinishRed(): boolean {
    return this.studyData.cur_tid !== 0 && this.getUpgradesTime() === 0;
  }

  // Requests

  async begin(id: number): Promise<boolean> {
    const price = sysData.sysHome.getTalentLvCfg(id, this.getLvById(id) + 1)?.consume;
    const reply = replyOf(await gameApi.homeStudyApi.Upgrade(id));
    if (!reply?.cur_tid) return false;
    this.studyData.cur_tid = reply.cur_tid;
    this.#setEnd((reply.finish_time ?? 0) + LATER);
    if (price) playerData.bag.reducePopNum(...price);
    return true;
  }

  /** The talent whose level has been raised; nothing while its study still goes on. */
  async finish(): Promise<number | undefined> {
    const reply = replyOf(await gameApi.homeStudyApi.onTalentUpgradeFinish());
    if (!reply?.tid) return undefined;
    this.upLv(reply.tid);
    this.studyData.cur_tid = 0;
    this.#setEnd(0);
    overallEventTarget.emit('AttrChange');
    return reply.tid;
  }

  /** After a video. */
  async hasten(): Promise<boolean> {
    const { code, data } = await gameApi.boxApi.adSpeedUp(HomeTalentEnd);
    if (code !== MsgCode.OK) {
      CCError('adSpeedUp:', data);
      return false;
    }
    playerData.cycle.countUp(Day0_homeTalent);
    this.#setEnd(data.newTime ?? 0);
    return true;
  }

  #setEnd(end: number): void {
    playerData.cycle.updateData(HomeTalentEnd, end);
    // Whoever shows the timer hears when it ends.
    viewManage.getHomeTime()?.upCountdown();
    this.toSubscribe();
    tellRed(RedPointType.home);
  }

  // Reminder

  toSubscribe(): void {
    const isDone = !this.inView && this.isTalentUpgradeFinishRed();
    const id = isDone ? subscribeRemindId.idTechUpgrade : 0;
    overallEventTarget.emit('Subscribe', { type: SubscribeType.homeTalent, id });
  }
}
