import { placeUnder } from '#battle/effects/placing';
import { FF } from '#battle/field/ff';
import { rootOf } from '#engine/field/camera';
import { instantiate } from '#engine/prefab';
import { screen } from '#engine/screen';
import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { LOOK_CHANGES, PET_CHANGES } from '#state/event-groups';
import type { RedPointNotice } from '#state/event-payloads';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { RedPointType } from '#state/public-def/red-points';
import { showPropSourceView } from '#state/utils';
import { showEntryDot } from '#ui/home/side/entry-dot';
import { viewManage } from '#ui/views/view-manage';
import { EquipView } from '../../../equipment/screen/equip-view';
import type { LevelAttrAdd } from '../strip/level-attr-add';
import { chooseSpeed, hasNewSpeed, openSpeeds, rememberSpeeds, speedTip } from './fight-speed';
import { StageBosses } from './stage-bosses';
import { FightType } from './stage-info';
import { Hold } from './stage-spoils';

const BETWEEN_WAVES = 1;

/** After these the hero has other skills, or other levels of them. */
const SKILL_CHANGES = [
  'SkillUp',
  'SkillUsedAll',
  'SkillReduce',
  'SkillUsed',
  'SkillChangeGroup',
  'UpdateSkill',
] as const;

/** The hero's way through the stages of the main line, in the upper half of the home screen. */
export class LevelBattle extends StageBosses {
  #isComing = false;

  override onLoad(): void {
    // Without a home screen there is nobody to fight.
    if (!this.levelInHome) return;
    this.ff = rootOf(this.node).getComponent(FF)!;
    const { ff, levelBossCountDown, bossHpView, addNode, goHome, battleSuc, bossTips } = this;
    for (const { node } of [levelBossCountDown, bossHpView]) node.active = false;
    for (const node of [addNode, goHome]) node.active = false;
    battleSuc.initState(false);
    bossTips.initState(false);
    levelBossCountDown.ff = ff;
    // Under the interface.
    ff.node.priority = -1;
    ff.node.active = false;
    this.isAuto = playerData.role.getAutoData().autoType;
    ff.needAtk = this.isAuto;
    this._levelInHome.playani1(this.isAuto);
    this.fitScreen();
    screen.on('resized', this.fitScreen);
    this.#wire();
    this.#listen();
    this.getLevelInfo(() => {
      this.isTzBoss = this.isBossDue;
    });
    this.initFF();
    this.checkUnlockSpeedRedPoint({ type: RedPointType.fightSpeedUp });
  }

  override onDestroy(): void {
    overallEventTarget.offOwner(this);
    screen.off('resized', this.fitScreen);
  }

  #wire(): void {
    const strip = this._levelInHome;
    strip.tzCb = () => this.onclickChallenge();
    strip.autoCb = () => this.#switchAuto();
    if (strip.levelSkill) strip.levelSkill.startCb = () => this.onclickAtk();
    strip.levelSkill?.showHome(true);
  }

  #listen(): void {
    const on = overallEventTarget.onFor(this);
    on('AttrChange', this.flushMain);
    on('LevelUp', this.levelUp);
    on('SysError', this.sysError);
    for (const event of SKILL_CHANGES) on(event, this.updateSkill);
    for (const event of LOOK_CHANGES) on(event, this.changeSkin);
    for (const event of PET_CHANGES) on(event, this.loadPet);
    on('flushStageId', this.flushStageId);
    on('SoulSpriteSwap', this.soulSpriteSwap);
    on('onAutoFight', this.onLevelSkill);
    on('ShopEquipLock', this.showEquipPop);
    on('UpdateRedPoint', this.checkUnlockSpeedRedPoint);
    on('BackHome', this.showEquipPop);
    on('ViewObjectShow', this.viewOpened);
    on('ViewObjectClose', this.viewClosed);
  }

  initFF(): void {
    const { ff } = this;
    ff.killCallback = this.killCallback;
    ff.finishCallback = this.finishCallback;
    ff.openOffsetx = false;
    this._levelInHome.playani(false);
    void this.#comeIn();
  }

  /** Files may not have come the first time: then the player's next tap tries again. */
  async #comeIn(): Promise<void> {
    if (this.#isComing) return;
    this.#isComing = true;
    await this.loadLevel();
    this.#isComing = false;
    if (!this.valid) return;
    if (this.hero) this.isHome();
    this.showEquipPop();
  }

  // Setting out

  /** The button of the fight: sends the hero out, or has him strike once more. Drops that wait come first. */
  onclickAtk(): void {
    const { isFight } = this;
    if (isFight && playerData.equip.getEquipSlot0().length > 0) this.showEquipPop();
    else if (this.boxes < 1) showPropSourceView(ItemIdStatic.ItemIdBox);
    else if (isFight) this.setRoleUseSkill(true);
    else if (this.hero) {
      // The answer at the start may have been lost.
      if (this.bossId === 0) this.getLevelInfo();
      this.leaveHome(() => this.beginWaves());
    } else void this.#comeIn();
  }

  beginWaves(): void {
    this._enterScene(() => {
      this.updateBossBt();
      this.ff.openOffsetx = true;
      this.initEnemy();
      this.guide?.exGuide1_1();
    });
  }

  /** Who lets boxes open by themselves need not send the hero out. */
  isHome(): void {
    if (this.isAuto && this.boxes > 0 && !this.isFight) this.onclickAtk();
  }

  onclickGoHome(): void {
    if (this.isAuto) EquipView.instance?.autoRun.stop();
    this.onclickBack();
  }

  #switchAuto(): void {
    const autoRun = EquipView.instance?.autoRun;
    if (this.isAuto) autoRun?.stop();
    else void autoRun?.start();
  }

  /** Automatic opening was switched on or off. */
  onLevelSkill = (isOn: boolean): void => {
    this.isAuto = isOn;
    if (this.ff.fType !== FightType.boss) this.ff.needAtk = isOn;
    this.showAutomatic();
    this.isHome();
  };

  // From wave to wave

  /** A wave counts also when he is on his way home. */
  killAllEnemy(): void {
    if (this.__onclickChallenge || !this.isFight) return;
    void audioManage.playOneShot('sound/sound_8');
    if (!this.isBossDue) this.#passStage();
    else if (this.isTzBoss) this.onclickChallenge();
    else this.#nextWave();
  }

  #passStage(): void {
    const stage = this.stageId;
    const goOn = this.inTurn(() => {
      if (this.isBossDue) this.whenFree(() => this.onclickChallenge());
      else this.scheduleOnce(this.inTurn(this.#nextWave), BETWEEN_WAVES);
    });
    const repeat = this.inTurn(this.#nextWave);
    gameApi.request(GameRoute.connector_mainlineHandler_passStage, {}, ({ code, data }) => {
      if (!this.valid) return;
      if (code !== MsgCode.OK) {
        repeat();
        return;
      }
      const { stageId = stage, stageBoss = 0, passTimes = 0 } = data;
      this.reach(stageId, stageBoss, passTimes);
      // Other monsters live in the next stage.
      if (stageId === stage) goOn();
      else this.getLevelInfo(goOn);
    });
  }

  #nextWave = (): void => {
    if (this.isFight && !this.__onclickBack && !this.__onclickChallenge) this.initEnemy();
  };

  // Changes from elsewhere

  takeNewModel(): void {
    const { ff, hero } = this;
    const isInWave = !ff.pause && ff.fType !== FightType.boss && ff.B.length > 0 && hero?.isAlive;
    // Otherwise the next darkness brings it, or the next wave.
    if (this.isFight ? this.isUpdateSkin && isInWave : this.isOutdated) this.renewHero();
  }

  renewHero(): void {
    this.pauseField();
    this.__patchId++;
    const enter = () => {
      this._enterScene(() => {
        this.updateBossBt();
        this.checkLevelBattleSpeedUp();
        this.#nextWave();
      });
    };
    // The stage may have been passed just now.
    this.dark(() => void this.loadMap().then(() => this.valid && enter()));
  }

  updateSkill = (): void => void this.flushSkill();

  soulSpriteSwap = (): void => {
    this.isUpdateSoul = true;
    this.takeNewModel();
  };

  /** Nobody counts what happens without a connection. */
  sysError = (): void => this.hold(Hold.connection);

  /**
   * The connection is back, or the player's stage has changed without a fight. In the field, the next door leads to the
   * new backdrop.
   */
  flushStageId = (): void => {
    this.release(Hold.connection);
    // With the connection, the news of another career may have been lost.
    this.changeSkin();
    this.getLevelInfo(() => void (this.isFight || this.loadMap()));
  };

  levelUp = (): void => {
    const { hero } = this;
    if (!hero || !this.isFight) return;
    const effect = instantiate(this.levelUpParitclePrefab);
    placeUnder(hero.node, effect);
    this.scheduleOnce(() => effect.destroy(), 1);
  };

  // Speed and difficulty

  setSpeedActive(): void {
    if (this.speedBt) this.speedBt.active = true;
    if (this.speedX) this.speedX.text = `x${playerData.fightTimeXIndex + 1}`;
  }

  onclickTimeScale(): void {
    const levels = openSpeeds();
    if (hasNewSpeed()) rememberSpeeds();
    showEntryDot(this.speedBt, false);
    if (levels.length < 2) {
      viewManage.showTips(speedTip());
      return;
    }
    const current = playerData.fightTimeXIndex;
    const next = levels[(levels.indexOf(current) + 1) % levels.length]!;
    if (levels.length === 2 && current === 1) viewManage.showTips('开启终身卡解锁3倍速');
    chooseSpeed(next);
    this.checkLevelBattleSpeedUp();
    this.setSpeedActive();
  }

  checkUnlockSpeedRedPoint = ({ type }: RedPointNotice): void => {
    if (type === RedPointType.fightSpeedUp) showEntryDot(this.speedBt, hasNewSpeed());
  };

  onclickAdd(): void {
    viewManage.shortLoad<LevelAttrAdd>('view/stages/level_attr_add', view => {
      view.show();
      view.setAttrAdd(this.add);
    });
  }
}
