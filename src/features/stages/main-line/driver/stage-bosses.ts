import type { CObject } from '#battle/units/c-object';
import { game } from '#engine/game';
import { tween } from '#engine/motion/tween';
import { GameRoute } from '#messages/game-route';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { sysData } from '#state/sys-data';
import { getLocalStorage, setLocalStorage } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { confirmByTips } from '#ui/widgets/confirm';
import { createMonster } from '../../fight/arrivals';
import { askForOffer, showAdvice } from '../../fight/defeat';
import { showWay } from '../map/chapter-cut';
import { FightType } from './fight-type';
import type { LevelBattle } from './level-battle';
import { onGround } from './stage-waves';

/** Fight seconds for a boss. */
const BOSS_TIME = 40;

/** Seconds from a victory to its banner, and from a defeat to the darkness. */
const BEFORE_BANNER = 1;
const BEFORE_DARKNESS = 1;
/** Until the banner has gone again. */
const CELEBRATION = 2;

/** Row of the window-tips table, and where it is noted that the player has seen it. */
const ALL_PASSED = 40_001;
const TOLD = 'all_stages_passed';

/** From now on the last boss comes again and again. */
function tellAllPassed(): void {
  if (getLocalStorage(TOLD)) return;
  setLocalStorage(TOLD, '1');
  confirmByTips(ALL_PASSED, () => {});
}

/** The boss at the end of a stage: victory opens the next one, defeat leads back to its waves. */
export class StageBosses {
  /** The boss is challenged as soon as the waves are cleared. */
  isTzBoss = true;
  /** The stage that was passed last. */
  lastStage = 1;
  __onclickChallenge = false;
  /** When the last boss has fallen. */
  #victoryTime = Number.NEGATIVE_INFINITY;

  constructor(readonly battle: LevelBattle) {}

  onclickChallenge(): void {
    const { battle } = this;
    const { doors, ff, isFight, turns, waves, ways } = battle;
    if (ways.__onclickBack || this.__onclickChallenge || doors.__openDoor) return;
    // He is at home, or still on his way out.
    if (!isFight || !ff.node.active) return;
    this.__onclickChallenge = true;
    turns.next();
    waves.arrivals.__addList = [];
    ff.openOffsetx = true;
    ff.fType = FightType.boss;
    ff.needAtk = true;
    battle.updateBossBt();
    if (!ways._openDoor(battle.doorRed, () => ways._enterScene(() => this.#warn())))
      this.__onclickChallenge = false;
  }

  #warn(): void {
    const { bossTips, pause } = this.battle;
    bossTips.closeCallback = () => {
      this.__onclickChallenge = false;
      pause.whenFree(() => this.loadBoss());
    };
    bossTips.showBossTips();
    void audioManage.playOneShot('sound/sound_25');
  }

  loadBoss(): void {
    const { battle } = this;
    const { goHome, guide, levelBossCountDown, levelProgress, stage } = battle;
    levelProgress.node.active = false;
    goHome.active = false;
    levelBossCountDown.endCb = () => {
      const { hero } = battle;
      // Who has fallen in the last second is gone in a moment anyway.
      if (!hero?.isAlive) return;
      hero.hp = 0;
      this.dead(true);
    };
    levelBossCountDown.setTime(BOSS_TIME);
    void this.initBoss(stage.bossId, stage.bossLv);
    guide?.exGuideBoss();
  }

  async initBoss(bossId: number, level: number): Promise<void> {
    const { bossHpView, ff, turns, upkeep, waves } = this.battle;
    ff.pause = false;
    const turn = turns.next();
    const boss = await createMonster(bossId, level, waves.bonus);
    if (!turns.isCurrent(turn)) {
      boss?.node.destroy();
      return;
    }
    upkeep.returnToSide();
    if (!boss) {
      CCError('刷怪错误:bossId =', bossId);
      this.#giveUp();
      return;
    }
    try {
      bossHpView.node.active = true;
      ff.addBoss(boss, bossHpView);
      boss.reset();
      upkeep.setRoleUseSkill(true);
    } catch (error) {
      CCError('boss添加失败', error);
      this.#giveUp();
    }
  }

  #giveUp(): void {
    this.#endBossFight();
    this.battle.ways.onclickBack();
  }

  #endBossFight(): void {
    const { bossHpView, ff, isAuto, levelBossCountDown, levelProgress } = this.battle;
    levelBossCountDown.stopTime();
    bossHpView.node.active = false;
    levelProgress.node.active = true;
    ff.fType = FightType.waves;
    ff.needAtk = isAuto;
  }

  // Victory

  /** The player is still being told of it. */
  get isVictory(): boolean {
    return game.time < this.#victoryTime + CELEBRATION;
  }

  async killBoss(boss: CObject): Promise<void> {
    const { battle } = this;
    const { decisions, ff, stage, turns } = battle;
    if (!boss.monster || ff.fType !== FightType.boss) return;
    const from = onGround(boss);
    const next = turns.inTurn(() => this.cutLevel());
    this.lastStage = stage.stageId;
    this.#victoryTime = game.time;
    this.#endBossFight();
    void audioManage.playOneShot('sound/sound_8');
    const { code, data } = await gameApi.request(GameRoute.connector_mainlineHandler_passBoss, {});
    if (!battle.valid) return;
    if (code === MsgCode.OK) decisions.takeSpoils(data, from);
    stage.getLevelInfo(next);
  }

  /** The way to the next stage. */
  cutLevel(): void {
    const { battleSuc, pause, turns } = this.battle;
    const goOn = turns.inTurn(() => this.#goOn());
    const show = turns.inTurn(() => {
      pause.pauseField();
      battleSuc.showSuccess(this.lastStage);
      battleSuc.closeCallback = () => void this.#showMap().then(() => pause.whenFree(goOn));
    });
    this.battle.scheduleOnce(() => pause.whenFree(show), BEFORE_BANNER);
  }

  /** Who enters another chapter sees on the map how far he has come. */
  async #showMap(): Promise<void> {
    const { battleSuc, stage } = this.battle;
    const left = battleSuc.getChapter(this.lastStage);
    const entered = battleSuc.getChapter(stage.stageId);
    if (left !== entered && battleSuc.enableInterlude() && this.#isFree) await showWay(left, entered);
    if (sysData.sysLevel.isLast(this.lastStage) && this.#isFree) tellAllPassed();
  }

  /** Whoever looks at something else, or is led by a guide, is not to be disturbed. */
  get #isFree(): boolean {
    return viewManage.getTopView()?.getViewName() === 'homeview' && !viewManage.guideMask?.isGuide;
  }

  #goOn(): void {
    const { battle } = this;
    const { doorBlue, strikes, ways } = battle;
    if (strikes.boxes < 1) ways.onclickBack();
    else ways._openDoor(doorBlue, () => void ways.loadMap().then(() => battle.valid && battle.beginWaves()));
  }

  // Defeat

  /** The hero has fallen, or the boss has held out to the end of the time. */
  dead(isTimeUp = false): void {
    const { battle } = this;
    const { _levelInHome, curtain, ff, goHome, pause, turns, upkeep, ways } = battle;
    const wasBoss = ff.fType === FightType.boss;
    upkeep.returnToSide();
    ways.forget();
    ff.openOffsetx = false;
    pause.pauseField();
    turns.next();
    _levelInHome.playani(false);
    goHome.active = false;
    void audioManage.playOneShot('sound/sound_9');
    if (wasBoss) {
      this.isTzBoss = false;
      this.#endBossFight();
      askForOffer(1);
    }
    if (this.#isFree) showAdvice(isTimeUp);
    tween(battle.node)
      .delay(BEFORE_DARKNESS)
      .call(() => curtain.dark(() => this.#riseAgain(wasBoss)))
      .start();
  }

  #riseAgain(wasBoss: boolean): void {
    const { battle } = this;
    battle.hero?.reborn();
    // Those he had have died with him.
    battle.upkeep.renewBuffs();
    if (wasBoss && battle.strikes.boxes > 0) battle.beginWaves();
    else battle.ways.comeHome();
  }
}
