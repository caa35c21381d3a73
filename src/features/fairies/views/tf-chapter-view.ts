/*
 * Shows one chapter with its reward boxes and progress, lets the player move among the open
 * chapters, and starts a run in the shown one. updateUI must come first, since it loads the
 * chapter table and the highest open chapter that everything else reads. Moving goes through
 * #choose, which limits the number and redraws with refreshCurChapter. The boxes are worked out
 * anew from the player's data, so a claim needs no more than another redraw. A run passes through
 * btnChallengeClick to #enter, which hands the chapter to the fight manager.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { DRD } from '#state/drd';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ToplistType } from '#state/public-def/ranks';
import { sysData } from '#state/sys-data';
import { getServerOpenDay } from '#state/utils';
import { Branch } from '#ui/kit/branch';
import { Medallion } from '#ui/kit/medallion';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { PropItem } from '#ui/widgets/prop-item';
import { BUNDLE } from '../board/grid-place-helper';
import { TFFightMgr } from '../fight/tf-fight-mgr';
import type { TFChapterRow } from '../rows';
import { type Box, BoxState, boxesOf } from '../state/boxes';
import { ask } from './ask';
import type { TFMainView } from './tf-main-view';

const NONE = -1;
/** Chapters on a tree. */
const SEATS = 6;

/** A box for some waves of a chapter. */
export class ChapterBox extends Component {
  closed = ref(Node);
  claimed = ref(Node);
  txtWave = ref(Label);
  red = ref(Node);

  /**
   * A box that can be claimed still looks closed and differs from a locked one by its red dot
   * alone.
   */
  show({ wave, state }: Box): void {
    this.txtWave.text = `${wave}波`;
    this.closed.active = state !== BoxState.claimed;
    this.claimed.active = state === BoxState.claimed;
    this.red.active = state === BoxState.claimable;
  }
}

/** One chapter at a time: what its waves bring, and the way into a run. */
export class TFChapterView extends Component {
  txtChapter = ref(Label);
  txtTips = ref(Label);
  nodeLeft = ref(Node);
  nodeRight = ref(Node);
  leftRed = ref(Node);
  rightRed = ref(Node);
  txtCount = ref(Label);
  pbWave = ref(ProgressBar);
  nodeBoxs = refs(ChapterBox);
  node_reward = ref(Node);
  label_reward = ref(Label);
  rewardItems = ref(Node);
  propItem = ref(Prefab);
  seats = refs(Medallion);
  branches = refs(Branch);
  nodeStart = ref(Node);
  curChapter = 1;
  maxChapter = 1;
  chaperConf: readonly TFChapterRow[] = [];
  hasGiftRed = false;
  /**
   * Index of the box whose tip is open, or NONE; btnBoxClick compares with it so that a second tap
   * closes the tip.
   */
  clickBoxInd = NONE;

  /**
   * Jumps back to the highest open chapter, whichever one was shown before.
   */
  updateUI(): void {
    this.chaperConf = sysData.sysTFGame.haloElfChapterRef;
    this.maxChapter = playerData.tfGameData.chapter;
    this.curChapter = this.maxChapter;
    this.refreshCurChapter();
    this.setCount();
  }

  get #boxes(): Box[] {
    return boxesOf(this.chaperConf, playerData.tfGameData);
  }

  /**
   * Needs curChapter to be a chapter of the table, counted from 1, and at least as many box nodes
   * as the chapter has boxes. The tip is hidden first because its index belongs to the chapter
   * shown before.
   */
  refreshCurChapter(): void {
    const { curChapter, maxChapter } = this;
    const row = this.chaperConf[curChapter - 1]!;
    this.txtChapter.text = `第${curChapter}章 ${row.name}`;
    this.txtTips.text = row.tips;
    this.nodeLeft.active = curChapter > 1;
    this.nodeRight.active = curChapter < maxChapter;
    this.#hideTip();
    const all = this.#boxes;
    const boxes = all.filter(({ chapter }) => chapter === curChapter);
    for (const [i, box] of boxes.entries()) this.nodeBoxs[i]!.show(box);
    // Covers the shown chapter alone and decides what a tap on a box does; the dots at the arrows
    // cover the chapters before and after it.
    this.hasGiftRed = boxes.some(({ state }) => state === BoxState.claimable);
    this.#setPro(row.RewardsWave);
    const claimable = all.filter(({ state }) => state === BoxState.claimable);
    this.leftRed.active = claimable.some(({ chapter }) => chapter < curChapter);
    this.rightRed.active = claimable.some(({ chapter }) => chapter > curChapter);
    this.#showTree();
  }

  /**
   * The stored progress belongs to copyLevel. With copyLevel 4 and copyWave 12, chapter 4 gives
   * 12, chapter 5 gives 0, and chapter 3 gives its full number of waves, or 0 if the wave table
   * doesn't know it.
   */
  getCurWave(): number {
    const { copyLevel, copyWave } = playerData.tfGameData;
    if (this.curChapter === copyLevel) return copyWave;
    return this.curChapter > copyLevel
      ? 0
      : (sysData.sysTFGame.haloWaveRef.get(this.curChapter)?.length ?? 0);
  }

  #setPro([, second, third]: readonly [number, number, number]): void {
    const won = this.getCurWave();
    this.pbWave.progress =
      won <= second ? (won / second) * 0.5 : 0.66 + (0.34 * (won - second)) / (third - second);
  }

  /** The chapters around the shown one; light runs to those that are open. */
  #showTree(): void {
    // Chapters come in groups of six: for chapter 8 this is floor(7 / 6) * 6 + 1 = 7, so the seats
    // show 7 to 12. onclickSeat repeats the formula and has to stay in step with it.
    const first = Math.floor((this.curChapter - 1) / SEATS) * SEATS + 1;
    for (const [i, seat] of this.seats.entries()) {
      const chapter = first + i;
      seat.node.active = chapter <= this.chaperConf.length;
      seat.label.text = `${chapter}`;
      seat.quality = ((chapter - 1) % SEATS) + 1;
      seat.locked = chapter > this.maxChapter;
      seat.chosen = chapter === this.curChapter;
    }
    for (const [i, branch] of this.branches.entries()) {
      // Branch i leads to seat i + 1, hence the extra 1: with first = 7, branch 0 is lit once
      // chapter 8 is open.
      const chapter = first + i + 1;
      branch.node.active = chapter <= this.chaperConf.length;
      branch.lit = chapter <= this.maxChapter;
    }
  }

  /**
   * The seat arrives as text counted from 0: while chapter 8 is shown, seat "3" means chapter 10.
   */
  onclickSeat(_event: unknown, seat: string): void {
    const first = Math.floor((this.curChapter - 1) / SEATS) * SEATS + 1;
    const chapter = first + Number(seat);
    if (chapter > this.maxChapter) viewManage.showTips('通关前面的章节后开启');
    else this.#choose(chapter);
  }

  /**
   * With Maxpass 5 and dayPass 2 the text shows 3/5.
   */
  setCount(): void {
    const { Maxpass } = sysData.sysHalo.haloParameter;
    const { dayPass, isSpentToday } = playerData.tfGameData;
    this.txtCount.text = isSpentToday ? '今日没有通关次数' : `今日可通关${Maxpass - dayPass}/${Maxpass}`;
  }

  btnLeftClick(): void {
    this.#choose(this.curChapter - 1);
  }

  btnRightClick(): void {
    this.#choose(this.curChapter + 1);
  }

  /**
   * Keeps the chapter between 1 and maxChapter, so an arrow tapped at either end just redraws the
   * same chapter.
   */
  #choose(chapter: number): void {
    this.curChapter = Math.min(this.maxChapter, Math.max(1, chapter));
    this.refreshCurChapter();
  }

  // Boxes

  /** Opens what can be opened; else tells what a box holds. */
  async btnBoxClick(_event: unknown, data: string): Promise<void> {
    const index = Number(data);
    // While the shown chapter has something to claim, a tap on any of its boxes claims; the index
    // matters only for the tip.
    if (!this.hasGiftRed) {
      if (this.clickBoxInd === index) this.#hideTip();
      else this.#showTip(index);
      return;
    }
    this.#hideTip();
    // The view may be gone by the time the answer comes. After a refusal the boxes stay as they
    // were; after a success the event also refreshes the dots on the tabs.
    if (!(await playerData.tfGameData.requestWaveReward()) || !this.valid) return;
    this.refreshCurChapter();
    overallEventTarget.emit('TFUpdateRed');
  }

  #showTip(index: number): void {
    const { wave, rewards } = this.#boxes.filter(({ chapter }) => chapter === this.curChapter)[index]!;
    this.clickBoxInd = index;
    this.node_reward.active = true;
    const most = (this.node_reward.parent!.width - this.node_reward.width) / 2;
    // Limits the tip on the right: in a parent 700 wide, a tip of 300 gets at most x = 200, even
    // for a box at 250.
    this.node_reward.x = Math.min(most, this.nodeBoxs[index]!.node.x);
    this.label_reward.text = `第${wave}波通关奖励`;
    showRows(this.rewardItems, this.propItem, rewards, PropItem, (cell, reward) => cell.setData(reward));
  }

  #hideTip(): void {
    this.clickBoxInd = NONE;
    this.node_reward.active = false;
  }

  // Into the run

  async btnChallengeClick(): Promise<void> {
    const { day } = this.chaperConf[this.curChapter - 1]!;
    if (day > getServerOpenDay()) {
      viewManage.showTips(`开服第${day}天解锁`);
      return;
    }
    this.#hideTip();
    const { tfGameData } = playerData;
    // hasFight is asked only after loadRun has succeeded. A leftover fight is then either kept or
    // cleared before #enter.
    if (!(await tfGameData.loadRun()) || !this.valid) return;
    if (!tfGameData.hasFight()) {
      this.#enter();
      return;
    }
    ask('上次未完成战斗，是否继续？', {
      yes: () => this.#enter(),
      no: () => {
        tfGameData.clearAllRecordData();
        this.#enter();
      },
    });
  }

  #enter(): void {
    playerData.tfGameData.beginRun();
    // Held here because the bundle loads later, and curChapter could have changed by then. The
    // chapter is set before the view is shown.
    const { curChapter } = this;
    viewManage.loadBundle(BUNDLE, DRD.viewObject.tfMainView, (view: TFMainView) => {
      view.getComponent(TFFightMgr)!.setCurChapter(curChapter);
      view.show();
    });
  }

  onclickRank(): void {
    viewManage.open(DRD.viewObject.commonRank, view => {
      view.type = ToplistType.copyMount;
    });
  }
}
