import { placeUnder } from '#battle/effects/placing';
import { AnimationName } from '#battle/units/unit-kinds';
import { stopTweens, tween } from '#engine/motion/tween';
import type { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import { FightType } from './stage-info';
import { StageWaves } from './stage-waves';

export const Door = { blue: 0, red: 1 } as const;
export type Door = (typeof Door)[keyof typeof Door];

/** Seconds until a door appears, and until the hero sets out for it. */
const BEFORE_DOOR = 1.2;
const BEFORE_RUN = 0.5;
/** Where it stands, seen from the hero: a little further, and it would be off the screen. */
const DOOR_WAY = 3;
const DOOR_DEPTH = -1;

/** Seconds from the decision to go home to the door. */
const BEFORE_LEAVING = 1;

/** The hero's ways between his home, the stages and their bosses. */
export abstract class StagePassages extends StageWaves {
  __onclickChallenge = false;
  __onclickBack = false;
  __openDoor = false;
  #door: Node | null = null;

  /** The hero sets out from home. The callback runs when his home is gone and the field is there. */
  leaveHome(arrived: () => void): void {
    this.isFight = true;
    const { homeMapView, levelSkill } = this._levelInHome;
    levelSkill?.showHome(false);
    homeMapView.leave(() => {
      this.ff.node.active = true;
      arrived();
    });
  }

  /** False while he passes another door. The callback runs when he is through it, in the dark. */
  _openDoor(kind: Door, passed: () => void): boolean {
    const { hero } = this;
    if (this.__openDoor || !hero) return false;
    this.pauseField();
    this.__openDoor = true;
    this.#rest();
    tween(this.node)
      .delay(BEFORE_DOOR)
      .call(() => {
        this._levelInHome.playani(false);
        this.goHome.active = false;
        this.#showDoor(kind);
        hero.setLR(true);
        this.resetSkillIcon();
      })
      .delay(BEFORE_RUN)
      .call(() => this.#passDoor(passed))
      .start();
    return true;
  }

  /** The hero stands and waits for what is to come. */
  #rest(): void {
    const { hero } = this;
    if (!hero) return;
    stopTweens(hero.node);
    hero._canAnimation = true;
    hero.__playAnimation(AnimationName.Idle);
  }

  #showDoor(kind: Door): void {
    const { ff, hero } = this;
    const door = instantiate(kind === Door.red ? this.doorRed : this.doorBlue);
    placeUnder(ff.sprineNode, door);
    door.setPosition((hero?.node.x ?? 0) + DOOR_WAY, 0, DOOR_DEPTH);
    this.#door = door;
  }

  #passDoor(passed: () => void): void {
    const { ff, hero } = this;
    if (!hero) return;
    const show = (isShown: boolean) => {
      hero.node.active = isShown;
      if (hero.statsView) hero.statsView.node.active = isShown;
    };
    ff.autoCamera = false;
    this.walkTo(hero.node.x + DOOR_WAY, () => {
      show(false);
      this.dark(() => {
        this.#closeDoor();
        show(true);
        this.__openDoor = false;
        ff.clear();
        ff.reset();
        this.updateBuff();
        ff.setMainPosition(this.initX, 0, 0);
        passed();
      });
    });
  }

  #closeDoor(): void {
    this.#door?.destroy();
    this.#door = null;
  }

  /** Nothing that was under way goes on. */
  forgetPassage(): void {
    stopTweens(this.node);
    this.#closeDoor();
    this.__onclickChallenge = false;
    this.__onclickBack = false;
    this.__openDoor = false;
    const { hero } = this;
    if (!hero) return;
    hero.node.active = true;
    if (hero.statsView) hero.statsView.node.active = true;
  }

  /** Home, through a door. */
  onclickBack(): void {
    const { ff } = this;
    if (this.__onclickChallenge || this.__onclickBack || !this.isFight) return;
    this.forgetPassage();
    this.__onclickBack = true;
    this.pauseField();
    this.#rest();
    tween(this.node)
      .delay(BEFORE_LEAVING)
      .call(() => {
        ff.openOffsetx = false;
        this._levelInHome.playani(false);
        if (!this._openDoor(Door.blue, () => this.comeHome())) this.__onclickBack = false;
      })
      .start();
  }

  /** The field is gone, and the hero walks into the town. */
  comeHome(): void {
    const { ff, hero } = this;
    const { homeMapView, levelSkill } = this._levelInHome;
    this.__patchId++;
    this.__addList = [];
    ff.fType = FightType.waves;
    ff.clear();
    ff.reset();
    hero?.clearBuff();
    hero?.statsView?.clearBuffBar();
    this.goHome.active = false;
    ff.node.active = false;
    this.updateBossBt();
    levelSkill?.showHome(true);
    homeMapView.enter(() => {
      this.isFight = false;
      this.__onclickBack = false;
      this.takeNewModel();
      this.isHome();
    });
  }

  /** He stands in the town. */
  abstract isHome(): void;
}
