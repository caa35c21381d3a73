import type { CObject } from '#battle/units/c-object';
import { resources } from '#engine/bundles';
import { tween } from '#engine/motion/tween';
import { optional } from '#engine/refs';
import { GameRoute } from '#messages/game-route';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { DRD } from '#state/drd';
import { FunctionOpenId } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import type { BattleFailView } from '../../results/battle-fail-view';
import { FightGuide } from '../neighbours';
import { FightType } from './stage-info';
import { Door, StagePassages } from './stage-passages';
import { onGround } from './stage-waves';

/** Fight seconds for a boss. */
const BOSS_TIME = 40;

/** Seconds from a victory to its banner, and from a defeat to the darkness. */
const BEFORE_BANNER = 1;
const BEFORE_DARKNESS = 1;

/** The boss at the end of a stage: victory opens the next one, defeat leads back to its waves. */
export abstract class StageBosses extends StagePassages {
  guide = optional(FightGuide);
  /** The boss is challenged as soon as the waves are cleared. */
  isTzBoss = true;
  /** The stage that was passed last. */
  lastStage = 1;

  abstract beginWaves(): void;

  onclickChallenge(): void {
    if (this.__onclickBack || this.__onclickChallenge || this.__openDoor || !this.isFight) return;
    const { ff } = this;
    this.__onclickChallenge = true;
    this.__patchId++;
    this.__addList = [];
    ff.openOffsetx = true;
    ff.fType = FightType.boss;
    ff.needAtk = true;
    this.updateBossBt();
    if (!this._openDoor(Door.red, () => this._enterScene(() => this.#warn())))
      this.__onclickChallenge = false;
  }

  #warn(): void {
    this.bossTips.closeCallback = () => {
      this.__onclickChallenge = false;
      this.whenFree(() => this.loadBoss());
    };
    this.bossTips.showBossTips();
    void audioManage.playOneShot('sound/sound_25');
  }

  loadBoss(): void {
    const { levelBossCountDown } = this;
    this.setTitleShow(false);
    this.goHome.active = false;
    levelBossCountDown.endCb = () => {
      // Who has fallen in the last second is gone in a moment anyway.
      if (!this.hero?.isAlive) return;
      this.hero.hp = 0;
      this.dead(true);
    };
    levelBossCountDown.setTime(BOSS_TIME);
    void this.initBoss(this.bossId, this.bossLv);
    this.guide?.exGuideBoss();
  }

  async initBoss(bossId: number, level: number): Promise<void> {
    const { ff, bossHpView } = this;
    ff.pause = false;
    const turn = ++this.__patchId;
    const boss = await this.createMonster(bossId, level);
    if (!this.valid || turn !== this.__patchId) {
      boss?.node.destroy();
      return;
    }
    this.returnToSide();
    if (!boss) {
      CCError('刷怪错误:bossId =', bossId);
      this.#giveUp();
      return;
    }
    try {
      bossHpView.node.active = true;
      ff.addBoss(boss, bossHpView);
      boss.reset();
      this.setRoleUseSkill(true);
    } catch (error) {
      CCError('boss添加失败', error);
      this.#giveUp();
    }
  }

  #giveUp(): void {
    this.#endBossFight();
    this.onclickBack();
  }

  #endBossFight(): void {
    this.levelBossCountDown.stopTime();
    this.bossHpView.node.active = false;
    this.setTitleShow(true);
    this.ff.fType = FightType.waves;
    this.ff.needAtk = this.isAuto;
  }

  // Victory

  killBoss(boss: CObject): void {
    if (!boss.monster || this.ff.fType !== FightType.boss) return;
    const from = onGround(boss);
    const next = this.inTurn(() => this.cutLevel());
    this.lastStage = this.stageId;
    this.#endBossFight();
    void audioManage.playOneShot('sound/sound_8');
    gameApi.request(GameRoute.connector_mainlineHandler_passBoss, {}, ({ code, data }) => {
      if (!this.valid) return;
      if (code === MsgCode.OK) this.takeSpoils(data, from);
      this.getLevelInfo(next);
    });
  }

  /** The way to the next stage. */
  cutLevel(): void {
    const { battleSuc } = this;
    const goOn = this.inTurn(() => this.#goOn());
    const show = this.inTurn(() => {
      this.pauseField();
      battleSuc.showSuccess(this.lastStage);
      battleSuc.closeCallback = () => this.whenFree(goOn);
    });
    this.scheduleOnce(() => this.whenFree(show), BEFORE_BANNER);
  }

  #goOn(): void {
    if (this.boxes < 1) this.onclickBack();
    else this._openDoor(Door.blue, () => void this.loadMap().then(() => this.valid && this.beginWaves()));
  }

  // Defeat

  /** The hero has fallen, or the boss has held out to the end of the time. */
  dead(isTimeUp = false): void {
    const { ff } = this;
    const wasBoss = ff.fType === FightType.boss;
    this.returnToSide();
    this.forgetPassage();
    ff.openOffsetx = false;
    this.pauseField();
    this.__patchId++;
    this._levelInHome.playani(false);
    this.goHome.active = false;
    void audioManage.playOneShot('sound/sound_9');
    if (wasBoss) {
      this.isTzBoss = false;
      this.#endBossFight();
      this.#askForOffer();
    }
    this.#showAdvice(isTimeUp);
    tween(this.node)
      .delay(BEFORE_DARKNESS)
      .call(() => this.dark(() => this.#riseAgain(wasBoss)))
      .start();
  }

  #riseAgain(wasBoss: boolean): void {
    this.hero?.reborn();
    // Those he had have died with him.
    this.updateBuff();
    if (wasBoss && this.boxes > 0) this.beginWaves();
    else this.comeHome();
  }

  /** A player who cannot go on may want the offer of the first charge. */
  #askForOffer(): void {
    if (!sysData.sysFuncOpen.IsOpenFunction(FunctionOpenId.openid_170001)) return;
    gameApi.request(GameRoute.connector_giftPackHandler_requestShouChong, { type: 1 });
  }

  #showAdvice(isTimeUp: boolean): void {
    const path = DRD.viewObject.battleFail;
    const isHome = viewManage.getTopView()?.getViewName() === 'homeview';
    if (!isHome || viewManage.guideMask?.isGuide || !resources.has('prefab', path)) return;
    const open = (view: BattleFailView) => {
      view.timeUp.active = isTimeUp;
      view.show();
    };
    viewManage.shortLoad(path, open, false);
  }
}
