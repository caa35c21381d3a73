import { SkillDamagePanel } from '#battle/ui/unit-hud';
import { tween } from '#engine/motion/tween';
import type { Prefab } from '#engine/prefab';
import { loadMap } from '../../fight/backdrop';
import { FightType } from './fight-type';
import type { LevelBattle } from './level-battle';

/** Seconds from the decision to go home to the door. */
const BEFORE_LEAVING = 1;

/** The hero's ways between his home, the stages and their bosses. */
export class StageWays {
  __onclickBack = false;

  constructor(readonly battle: LevelBattle) {}

  /** Of the chapter that the player is at. */
  loadMap(): Promise<boolean> {
    const { ff, stage } = this.battle;
    return loadMap(ff, stage.__chapter.chapterMap);
  }

  /** The hero sets out from home. The callback runs when his home is gone and the field is there. */
  leaveHome(arrived: () => void): void {
    const { battle } = this;
    battle.isFight = true;
    const { homeMapView, levelSkill } = battle._levelInHome;
    levelSkill?.showHome(false);
    homeMapView.leave(() => {
      battle.ff.node.active = true;
      arrived();
    });
  }

  /** The field is made ready for what comes next, and the hero walks in. */
  _enterScene(done: () => void): void {
    const { _levelInHome, curtain, ff, hero, upkeep, walk } = this.battle;
    _levelInHome.levelSkill?.setGrayscale(ff.fType === FightType.boss);
    ff.effectNode.getComponentInChildren(SkillDamagePanel)?.fitLowField();
    ff.clear();
    ff.reset();
    upkeep.returnToSide();
    hero?.reborn();
    _levelInHome.levelSkill?.setSkill(null);
    curtain.light();
    walk.walkIn(done);
  }

  /** False while he passes another door. */
  _openDoor(door: Prefab, passed: () => void): boolean {
    const { _levelInHome, doors, goHome, upkeep } = this.battle;
    const appeared = () => {
      _levelInHome.playani(false);
      goHome.active = false;
      _levelInHome.levelSkill?.setSkill(null);
    };
    return doors.open(door, appeared, () => {
      upkeep.renewBuffs();
      passed();
    });
  }

  /** Nothing that was under way goes on. */
  forget(): void {
    const { bosses, doors } = this.battle;
    doors.forget();
    bosses.__onclickChallenge = false;
    this.__onclickBack = false;
  }

  /** Home, through a door. */
  onclickBack(): void {
    const { battle } = this;
    const { _levelInHome, bosses, doorBlue, ff, isFight, pause, walk } = battle;
    if (bosses.__onclickChallenge || this.__onclickBack || !isFight) return;
    this.forget();
    this.__onclickBack = true;
    pause.pauseField();
    walk.rest();
    tween(battle.node)
      .delay(BEFORE_LEAVING)
      .call(() => {
        ff.openOffsetx = false;
        _levelInHome.playani(false);
        if (!this._openDoor(doorBlue, () => this.comeHome())) this.__onclickBack = false;
      })
      .start();
  }

  /** The field is gone, and the hero walks into the town. */
  comeHome(): void {
    const { battle } = this;
    const { ff, goHome, hero, turns, waves } = battle;
    const { homeMapView, levelSkill } = battle._levelInHome;
    turns.next();
    waves.arrivals.__addList = [];
    ff.fType = FightType.waves;
    ff.clear();
    ff.reset();
    hero?.clearBuff();
    hero?.statsView?.clearBuffBar();
    goHome.active = false;
    ff.node.active = false;
    battle.updateBossBt();
    levelSkill?.showHome(true);
    homeMapView.enter(() => {
      battle.isFight = false;
      this.__onclickBack = false;
      battle.updateBossBt();
      battle.takeNewModel();
      battle.isHome();
    });
  }
}
