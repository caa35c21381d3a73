import { gameApi, outcomeOf, replyOf } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { BUNDLE } from '../board/grid-place-helper';
import { TFGameCostReason } from '../save-keys';
import { ask } from '../views/ask';
import type { TFResultFail } from '../views/tf-result-fail';
import type { TFFightMgr } from './tf-fight-mgr';

const NONE_LEFT = '今日没有通关次数';

/** What happens when all fairies have fallen, or all waves are won. Each way leads out. */
export class RunEnd {
  constructor(readonly fight: TFFightMgr) {}

  /** One revival can be bought in a run. */
  lost(): void {
    const { fight } = this;
    if (fight.info.replayTime > 0) {
      this.challengeFailed();
      return;
    }
    const [, amount] = sysData.sysHalo.haloParameter.reviveCost;
    ask(`是否消耗${amount}勾玉复活`, { yes: () => void this.#revive(), no: () => this.challengeFailed() });
  }

  async #revive(): Promise<void> {
    const isPaid = await playerData.tfGameData.reqCostItems(TFGameCostReason.Revive);
    const { fight } = this;
    if (!fight.valid) return;
    if (isPaid) {
      fight.info.replayTime++;
      fight.reChallenge();
    } else this.challengeFailed();
  }

  /** The run is over, and the next one begins with the first wave. */
  challengeFailed(): void {
    const { tfGameData } = playerData;
    const { info } = this.fight;
    tfGameData.setFailedRecord(true);
    // Nobody knows whether a revival has been paid: the run can go on from its last wave.
    if (!tfGameData.isPaymentOpen) tfGameData.clearAllRecordData();
    void audioManage.playOneShot('sound/sound_9');
    viewManage.loadWithin(BUNDLE, 'view/tfResultFail', (view: TFResultFail) => {
      view.setData(info);
      view.show();
    });
  }

  /** A chapter from its beginning, once the last run has gone. */
  again(): void {
    playerData.tfGameData.beginRun();
    overallEventTarget.emit('TFReset');
  }

  /** The saved run goes only once the server has counted the pass. */
  async passedChapter(): Promise<void> {
    const { fight } = this;
    const { tfGameData } = playerData;
    const { chapter, wave } = fight.info;
    fight.pause(true);
    const isCounted = await this.#report(chapter);
    if (!fight.valid) return;
    if (!isCounted) {
      this.#leave(tfGameData.isSpentToday ? NONE_LEFT : '通关结果没有送达，请稍后继续挑战');
      return;
    }
    tfGameData.clearAllRecordData();
    tfGameData.setFailedRecord(false);
    const next = sysData.sysTFGame.getChapterRef(chapter + 1);
    const isOpen = !!next && next.day <= getServerOpenDay() && chapter < tfGameData.copyLevel;
    viewManage.open(DRD.viewObject.commonPassSuccess, view => {
      let goesOn = false;
      view.initNoRewardView(`通关第${chapter}章 第${wave}波`, () => {
        goesOn = true;
        void this.#goOn(chapter + 1);
      });
      view.txtNextBtn.text = '下一章';
      if (!isOpen) view.hideNext();
      view.closeCallback = () => {
        if (!goesOn) overallEventTarget.emit('TFExitFight');
      };
    });
  }

  /** An answer that was lost is looked up. */
  async #report(chapter: number): Promise<boolean> {
    const { tfGameData } = playerData;
    const before = tfGameData.dayPass;
    const result = await gameApi.tfGameApi.reqFinalResult(chapter);
    const reply = replyOf(result);
    if (reply) {
      tfGameData.copyLevel = reply.copyLevel || tfGameData.copyLevel;
      tfGameData.dayPass = reply.dayPass || tfGameData.dayPass;
      tfGameData.copyWave = 0;
      void tfGameData.requestBasicCopyInfo();
      return true;
    }
    if (outcomeOf(result) === 'refused') return false;
    await tfGameData.requestBasicCopyInfo();
    return tfGameData.dayPass > before;
  }

  async #goOn(chapter: number): Promise<void> {
    const { tfGameData } = playerData;
    if (tfGameData.isSpentToday) {
      this.#leave(NONE_LEFT);
      return;
    }
    const isLoaded = await tfGameData.loadRun();
    if (!this.fight.valid) return;
    if (!isLoaded) {
      overallEventTarget.emit('TFExitFight');
      return;
    }
    this.fight.setCurChapter(chapter);
    this.again();
  }

  #leave(reason: string): void {
    viewManage.showTips(reason);
    overallEventTarget.emit('TFExitFight');
  }
}
