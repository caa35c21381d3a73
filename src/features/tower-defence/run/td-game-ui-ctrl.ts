/*
 * Ties the game controller of a run to its display. `init` puts handlers into the controller's
 * callbacks; from then on time, waves and monsters arrive through them, update labels and bars,
 * pay coins into the run's data and feed its statistics. Defeat comes from too large a crowd or a
 * boss whose time is up, victory from the death of the last wave's boss, and both go through
 * `showTDGameResult`. Results and the question about speed stop the run by named holds.
 * `TDGameData.instance` has to exist before `init`, which reads `run()`.
 */
import { Component } from '#engine/component';
import { stopTweens, tween } from '#engine/motion/tween';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { Sprite } from '#engine/ui/sprite';
import { CCLog } from '#startup/cc-log';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { PRIVILEGE_EFFECT } from '#state/public-def/recharge';
import { sysData } from '#state/sys-data';
import { timeConvert } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import { ViewEvent } from '#ui/views/view-object';
import { confirmByTips } from '#ui/widgets/confirm';
import type { TDWaveRow } from '../rows';
import { openInRun } from '../views/open';
import { TDTaskType } from './task-types';
import { TDCallMythBtn } from './td-call-myth-btn';
import { run, TDBagItem, TDStatsType } from './td-game-data';
import type { TDGameScheduledTask } from './td-game-scheduled-task';
import { TDGameTipsType } from './td-game-tips';
import { TDGuildStep1 } from './td-guild-step1';
import type { TDMain } from './td-main';
import { MonsterKind, type TDMonsterCtrl } from './td-monster-ctrl';
import { TDTaskCtrl } from './td-task-ctrl';

/** Living monsters from which the run is in danger. */
const CROWD = 50;
/** Seconds that are left of a boss's time. */
const LATE = 10;
const NERVOUS = 15;
/** Seconds of the run in which a boss falls fast. */
const FAST = 30;
/** In later chapters anybody can speed up. */
const SLOW_CHAPTERS = 10;
const SPEEDS = { usual: 1, fast: 1.5 };
const BANNER = 1;

const Colors = { calm: '#FFFFFF', crowd: '#FF8686' };

/** Shows how a run goes, and decides when it is over. */
export class TDGameUICtrl extends Component {
  waveUpdateDt = ref(Label);
  waveInfo = ref(Label);
  liveCount = ref(Label);
  livePb = ref(ProgressBar);
  bossAtkTime = ref(Label);
  bossAtkTimePb = ref(ProgressBar);
  bossPanel = ref(Node);
  /** The part of `bossPanel` that shakes: the panel itself is placed by its column. */
  bossTimer = ref(Node);
  taskCtrl = ref(TDTaskCtrl);
  huntingBtn = ref(Node);
  huntingReward = ref(Label);
  callMythBtn = ref(Prefab);
  callMythLayout = ref(Node);
  canCallMythBtn = ref(Node);
  waveTips = ref(Node);
  waveTipsText = ref(Label);
  waveCountDown = ref(Label);
  countDownPanel = ref(Node);
  bossIcon = ref(Sprite);
  speedUpBtn = ref(Node);
  speedText = ref(Label);

  _chapterId = 0;
  _view!: TDMain;
  _isLastWave = false;
  /**
   * The latest wave whose elite can still be sent for; null once the player has used it.
   */
  _sTask: TDWaveRow | null = null;
  _tipsWave = 0;
  _showTDGameResult = false;

  get #game() {
    return this._view.tdGameCtrl;
  }

  init(chapterId: number, view: TDMain): void {
    this._chapterId = chapterId;
    this._view = view;
    this.taskCtrl.init();
    // `_view` has to be set by now, since `#game` reads the controller through it.
    const game = this.#game;
    game.timeUpdateCB = this.timeUpdate;
    game.taskCB = this.taskCB;
    // The wave's `type` is matched with the id of a chapter. The coins are paid once the last
    // monster has been sent for, whether or not it has fallen.
    game.taskEndCB = ({ type }) => {
      const { wavezhb = 0 } = sysData.sysTowerDefend.tdChapterConfig.find(({ id }) => id === type) ?? {};
      run().resultBagItem(TDBagItem.SUMMON_COINS, wavezhb);
    };
    game.addCoinCB = ([itemId, amount]) => run().resultBagItem(itemId, amount);
    game.eliteCB = () => this.#notice(8);
    game.addMonsterCB = this.#monsterAdded;
    game.monsterDeadCB = this.#monsterDied;
    game.liveCB = this.#showLive;
    game.bossTimeUpdateCB = this.updateBossAtkTime;
    for (const node of [this.huntingBtn, this.bossPanel, this.waveTips, this.countDownPanel])
      node.active = false;
    this.canCallMythBtn.active = run().getAllCanCallPet().length > 0;
    this.#showLive(0);
    this.schedule(this.#showCallable, 1);
    for (const node of [this.huntingBtn, this.countDownPanel]) pulse(node);
    this.speedUpBtn.active = !playerData.isReview;
    this.#showSpeed();
  }

  #notice(textId: number, ...values: (string | number)[]): void {
    // Placeholders are numbered from 1: with the values 30 and 5, `#{1}` becomes 30 and `#{2}`
    // becomes 5.
    const { text = '' } = sysData.sysTowerDefend.getTDTextConfig(textId) ?? {};
    run().tdNotice?.showTDNoticeTxt(
      values.reduce<string>((all, value, i) => all.replace(`#{${i + 1}}`, `${value}`), text),
    );
  }

  // Waves

  timeUpdate = (seconds: number): void => {
    const left = Math.floor(seconds);
    this.waveUpdateDt.text = timeConvert(left, false);
    // Taken within the minute: 63 seconds gives 3 just as 3 does, so the countdown also shows near
    // the end of each full minute.
    const digit = left % 60;
    const isNear = digit >= 1 && digit <= 3;
    if (isNear) this.waveCountDown.text = String(digit);
    if (isNear && digit === 3) audioManage.playOneShot('sound/sound_24');
    this.countDownPanel.active = isNear;
  };

  taskCB = (task: TDGameScheduledTask | null, begun: number, all: number): void => {
    run().waveNum = begun;
    this._isLastWave = begun === all && all > 0;
    this.waveInfo.text = `${begun}/${all}`;
    this.countDownPanel.active = false;
    if (begun > 0) this.#showBanner(begun);
    const row = task?.task;
    if (!row) return;
    if (this.#game.isBossTask(row)) {
      CCLog('进入BOSS刷新!!');
      this.bossPanel.active = true;
      this.bossAtkTimePb.progress = 1;
      this.bossAtkTime.text = timeConvert(this._view.chapterConfig.challenge, false);
    }
    // A wave without an elite leaves the button as it is, so an unused hunt from an earlier wave
    // stays open.
    if (!row.eliteAward) return;
    this._sTask = row;
    this.huntingBtn.active = true;
    this.huntingReward.text = String(row.eliteAward[0]?.[1] ?? 0);
  };

  #showBanner(wave: number): void {
    this.waveTips.active = true;
    this.waveTipsText.text = `第${wave}波`;
    this.scheduleOnce(this.#hideBanner, BANNER);
  }

  #hideBanner = (): void => {
    this.waveTips.active = false;
  };

  // Monsters

  #monsterAdded = (row: TDWaveRow, live: number, { type }: TDMonsterCtrl): void => {
    this.#showLive(live);
    if (!this.#game.isBossTask(row) || type === MonsterKind.elite) return;
    this.#tip(TDGameTipsType.BOSS_COMING, this._view.chapterConfig.challenge, 0);
  };

  #tip(type: TDGameTipsType, seconds: number, count: number): void {
    openInRun('towerDefendGameTips', view => {
      view.show();
      view.init(type, seconds, count);
    });
  }

  #showLive = (live: number): void => {
    const { monsterMax } = sysData.sysTowerDefend.tdMainConfig;
    this.liveCount.text = `${live}/${monsterMax}`;
    this.livePb.progress = Math.min(1, live / monsterMax);
    const { waveNum } = run();
    // The count can reach 50 more than once: 50, 49, 50 in wave 7 warns a single time, and wave 8
    // can warn again. This relies on `taskCB` keeping `waveNum` current.
    if (live === CROWD && waveNum !== this._tipsWave) {
      this._tipsWave = waveNum;
      this.#tip(TDGameTipsType.WARNING, 0, live);
    }
    this.bossIcon.color = live >= CROWD ? Colors.crowd : Colors.calm;
    if (live >= monsterMax) {
      CCLog('战斗失败!!');
      this.showTDGameResult(false);
    }
    overallEventTarget.emit('TowerDefendTaskUpdate', { type: TDTaskType.MONSTER_LIVE, live });
  };

  /** An elite may come from the wave of a boss: only the boss himself sets the clock free, and wins. */
  #monsterDied = (row: TDWaveRow, live: number, monster: TDMonsterCtrl): void => {
    const data = run();
    this.#showLive(live);
    data.setStatsData(TDStatsType.TOTAL_KILL);
    // An elite from a boss wave brings its `eliteAward` alone and does not pay the boss's own
    // award; an elite from a usual wave brings both.
    const isGuest = monster.type === MonsterKind.elite && this.#game.isBossTask(row);
    for (const [itemId, amount] of isGuest ? [] : row.minAward) {
      if (amount) data.resultBagItem(itemId, amount);
    }
    if (monster.type === MonsterKind.boss) this.#bossDied(row, monster);
    if (monster.type === MonsterKind.elite) this.#eliteDied(row);
  };

  #bossDied(row: TDWaveRow, monster: TDMonsterCtrl): void {
    const data = run();
    CCLog('BOSS击杀!!');
    this.#game.isBossTime = false;
    this.bossPanel.active = false;
    data.passWaveNum = row.level;
    data.setStatsData(TDStatsType.TOTAL_BOSS_KILL);
    // The last boss wins the run even if other monsters still live, unless defeat was decided
    // first.
    if (this._isLastWave) this.showTDGameResult(true);
    else this.showTDBossResult(monster.getCostTime() <= FAST, row);
  }

  #eliteDied({ level, eliteAward = [] }: TDWaveRow): void {
    run().setStatsData(TDStatsType.TOTAL_HUNTING_KILL);
    overallEventTarget.emit('TowerDefendTaskUpdate', { type: TDTaskType.HUNTING_TURN, turn: level });
    for (const [itemId, amount] of eliteAward) {
      if (!amount) continue;
      run().resultBagItem(itemId, amount);
      this.#notice(2, amount);
    }
  }

  updateBossAtkTime = (seconds: number): void => {
    this.bossAtkTime.text = timeConvert(seconds, false);
    this.bossAtkTimePb.progress = seconds / this._view.chapterConfig.challenge;
    // Tested for equality, so that the tip opens at 10 itself and not at each later tick.
    if (seconds === LATE) this.#tip(TDGameTipsType.BOSS_WARNING, LATE, 0);
    if (seconds <= 0) this.showTDGameResult(false);
    const { bossTimer } = this;
    // The last animation may be cut halfway, leaving the node smaller or off its place; without
    // the reset, the relative steps of `shake` would start from there.
    stopTweens(bossTimer);
    bossTimer.setScale(1);
    bossTimer.setPosition(0, 0);
    // At 15 seconds it still beats; at 14 it shakes.
    if (seconds < NERVOUS) shake(bossTimer);
    else tween(bossTimer).to(0.05, { scale: 0.9 }).to(0.05, { scale: 1 }).start();
  };

  // The end, and the way to it

  /** The first outcome counts, and nothing lets the run go on after it. */
  showTDGameResult(isWon: boolean): void {
    if (this._showTDGameResult) return;
    this._showTDGameResult = true;
    this.#game.holds.hold('outcome');
    // Empties the shared queue in place; an announcement already open finds nothing to follow it
    // when it closes.
    run().needShowPetTips.length = 0;
    openInRun('towerDefendResultView', view => {
      view.show();
      void view.init(isWon, this._view);
    });
  }

  showTDBossResult(isFast: boolean, row: TDWaveRow): void {
    if (this._showTDGameResult) return;
    const { holds } = this.#game;
    holds.hold('boss');
    openInRun('towerDefendBossResultView', view => {
      // The hold is released when the window closes, and the guide goes on after that, since the
      // buttons it points at lie in the run and not in this window.
      view.setEventCallback(event => {
        if (event !== ViewEvent.close) return;
        holds.release('boss');
        this.getComponent(TDGuildStep1)?.exStep5();
      });
      view.show();
      view.init(isFast, row);
    });
  }

  // Buttons

  onclickButton(_event: unknown, button: string): void {
    // Buttons come as strings: 1 to 3 open windows, 4 opens the pause, and other values start the
    // hunt.
    const open = {
      1: 'towerDefendEnhView',
      2: 'towerDefendRandSummonView',
      3: 'towerDefendCallMythView',
    } as const;
    if (button in open) {
      openInRun(open[Number(button) as 1 | 2 | 3], view => {
        view.show();
        view.init();
      });
    } else if (button === '4') {
      openInRun('towerDefendPauseView', view => {
        view.show();
        view.init(this._view);
      });
    } else this.#hunt();
  }

  #hunt(): void {
    const row = this._sTask;
    if (!row) return;
    // Cleared before the hunt begins, so a second tap finds no row and one wave gives one hunt.
    this._sTask = null;
    this.huntingBtn.active = false;
    void this.#game.addHunt(row);
    audioManage.playOneShot('sound/sound_3');
  }

  #showCallable = (): void => {
    const data = run();
    // Runs each second and after a call, so a button can be up to a second behind the stage;
    // `callMyth` therefore has to check again.
    const ready = data.getAllCanCallPet().filter(({ id }) => {
      const { need, curr } = data.getCallMythCondition(id);
      return need === curr;
    });
    showRows(this.callMythLayout, this.callMythBtn, ready, TDCallMythBtn, (button, pet) =>
      button.init(pet, this),
    );
  };

  /** True when the pet has come. */
  callMyth(_event: unknown, petId: string): boolean {
    const id = Number(petId);
    const data = run();
    const pet = data.getAllCanCallPet().find(each => each.id === id);
    // A pet needed twice counts twice: for a `summon` of 11, 11, 12 with one 11 and one 12 on the
    // stage, `need` is 3 and `curr` is 2.
    const { need, curr } = data.getCallMythCondition(id);
    const { summon = [] } = sysData.sysTowerDefend.tdAttrConfigMap.get(id) ?? {};
    if (!pet) viewManage.showTips('暂无神兽可召唤');
    else if (need !== curr) viewManage.showTips('召唤条件不满足');
    else if (!this.#game.hasRoomFor([id], summon)) viewManage.showTips('没有空位了，先合成或出售异兽');
    else {
      // The pets used up leave before the new one comes, in keeping with the room check, which was
      // given both.
      this.#game.removeHero(summon);
      this.#game.addHero(this.node, pet);
      data.showPetTips(id);
      this.#showCallable();
      return true;
    }
    return false;
  }

  onclickSpeedUpBtn(): void {
    // Chapter 10 still asks for the privilege; chapter 11 is free.
    const isFree = this._chapterId > SLOW_CHAPTERS;
    if (!isFree && !playerData.activityRechargeData.checkCardEffect(PRIVILEGE_EFFECT.SPEEDUP_TOWER_DEFEND)) {
      // The run is held while the question is open. `closed` does not release the hold itself, as
      // the answer may lead to another page; it starts a check every 0.1 seconds instead.
      this.#game.holds.hold('menu');
      const openCard = () => sysData.sysFuncOpen.goHome(Functions.MONTH_CARD);
      confirmByTips(100005, openCard, { closed: () => this.schedule(this.#goOnOnceBack, 0.1) });
      return;
    }
    this.#game.timeScale = this.#game.timeScale === SPEEDS.usual ? SPEEDS.fast : SPEEDS.usual;
    this.#showSpeed();
  }

  /** The player may have gone on to the card, whose page lies over the run. */
  #goOnOnceBack = (): void => {
    // A page on its way may not be on top yet, so both are asked; with the second test alone, the
    // run could go on for a moment before the page covers it.
    if (viewManage.isViewComing || !viewManage.isOnTop(this._view)) return;
    this.unschedule(this.#goOnOnceBack);
    this.#game.holds.release('menu');
  };

  #showSpeed(): void {
    this.speedText.text = `x${this.#game.timeScale}`;
  }
}

/** The node has to lie in the middle of its parent. */
function shake(node: Node): void {
  // The four relative steps add up to zero and the last one sets the exact centre, so no drift
  // builds up over the rounds.
  tween(node)
    .by(0.03, { x: 5, y: -5 })
    .by(0.03, { x: -5, y: 5 })
    .by(0.03, { x: -5, y: 5 })
    .by(0.03, { x: 5, y: -5 })
    .to(0.03, { x: 0, y: 0 })
    .repeat(13)
    .start();
}

/**
 * Two beats of 0.6 seconds and a rest of 1 make a round of 2.2 seconds. It has no end of its own,
 * so `init` starts it once for each node.
 */
function pulse(node: Node): void {
  const beat = { scale: 1.2 };
  tween(node)
    .to(0.3, beat)
    .to(0.3, { scale: 1 })
    .to(0.3, beat)
    .to(0.3, { scale: 1 })
    .delay(1)
    .repeatForever()
    .start();
}
