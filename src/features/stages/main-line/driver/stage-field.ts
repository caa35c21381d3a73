import { CMap } from '#battle/field/c-map';
import { ffManage } from '#battle/field/ff-manage';
import { SkillDamagePanel } from '#battle/ui/unit-hud';
import { AnimationName } from '#battle/units/unit-kinds';
import { resources } from '#engine/bundles';
import { stopTweens, tween } from '#engine/motion/tween';
import { screen } from '#engine/screen';
import { CCError } from '#startup/cc-log';
import { DRD } from '#state/drd';
import { instanceOf } from '#state/prefab-manage';
import { StageHero } from './stage-hero';
import { FightType } from './stage-info';

/** Design units from the lower edge of the screen: where the field begins, and where the hero's feet are. */
const FIELD_FOOT = 714;
const GROUND = 850;
/** Of the pictures that backdrops are made of. */
const MAP_HEIGHT = 620;

/** Seconds in which the hero walks to his place. */
const WALK = 1;
const REST = 0.2;

const DARKENING = 0.3;

/** Below the place that the panel of skills has in larger fights. */
const PANEL_DROP = 70;

/** The field with its backdrop, and the hero's ways into it. */
export abstract class StageField extends StageHero {
  /** The picture ends at the lower half of the home screen, whatever the height of the screen. */
  fitScreen = (): void => {
    const { mapCamera, mapNode } = this.ff;
    const middle = screen.visibleHeight / 2;
    mapCamera.node.y = (middle - GROUND) / mapCamera.scale;
    mapNode.setPosition(0, FIELD_FOOT + MAP_HEIGHT / 2 - middle);
  };

  async loadLevel(): Promise<void> {
    this.ff.pause = true;
    this.initLevel();
    await this.loadMap();
    if (!this.valid) return;
    this.light();
    if (!(await this.loadRole())) return;
    await this.flushSkill();
    if (!this.valid) return;
    this.resetSkillIcon();
    void this.loadPet();
    this.ff._pause = true;
    this.walkIn(() => {
      this.setSpeedActive();
      this.checkLevelBattleSpeedUp();
    });
  }

  /** False when there is no such map. */
  async loadMap(): Promise<boolean> {
    const { ff } = this;
    const path = DRD.map.path + this.__chapter.chapterMap;
    if (ff.map?.valid && ff.map.mapPath === path) return true;
    const prefab = await resources.load('prefab', path);
    if (prefab instanceof Error) {
      CCError(prefab.message);
      return false;
    }
    const node = instanceOf(prefab);
    const map = node.getComponent(CMap);
    if (!map || !ff.valid) {
      node.destroy();
      return false;
    }
    map.mapPath = path;
    ff.setMap(map);
    return true;
  }

  // Scenes

  /** The hero walks from the edge of the field to his place. */
  walkIn(done: () => void): void {
    const { ff, hero } = this;
    if (!hero) return;
    ff.autoCamera = true;
    ff.setMainPosition(this.initX, 0, 0);
    // The camera waits where he is going.
    ff.reset();
    hero.setLR(true);
    this.walkTo(0, () => {
      hero._canAnimation = false;
      ff.autoCamera = false;
      done();
    });
  }

  /** By script: nobody fights meanwhile. */
  walkTo(x: number, done: () => void): void {
    const { hero } = this;
    if (!hero) return;
    stopTweens(hero.node);
    hero._canAnimation = true;
    hero.__playAnimation(AnimationName.Run);
    tween(hero.node)
      .to(WALK, { x })
      .call(() => hero.__playAnimation(AnimationName.Idle))
      .delay(REST)
      .call(done)
      .start();
  }

  /** The field is made ready for what comes next, and the hero walks in. */
  _enterScene(done: () => void): void {
    const { ff, hero } = this;
    this._levelInHome.levelSkill?.setGrayscale(ff.fType === FightType.boss);
    this.#placePanel();
    ff.clear();
    ff.reset();
    this.returnToSide();
    hero?.reborn();
    this.resetSkillIcon();
    this.light();
    this.walkIn(done);
  }

  /** What adds up the damage of skills makes room for the title of the stage. */
  #placePanel(): void {
    const panel = this.ff.effectNode.getComponentInChildren(SkillDamagePanel);
    panel?.node.setPosition(0, -PANEL_DROP);
  }

  /** What cannot be changed before the player's eyes changes while it is dark. */
  dark(inDarkness: () => void): void {
    const { swapMask } = this;
    stopTweens(swapMask);
    swapMask.active = true;
    tween(swapMask)
      .to(DARKENING, { opacity: 255 })
      .call(() => void this.#changeUnseen(inDarkness))
      .start();
  }

  async #changeUnseen(done: () => void): Promise<void> {
    if (this.isOutdated) {
      await this.loadRole();
      await this.flushSkill();
      void this.loadPet();
    }
    if (this.valid) done();
  }

  light(): void {
    const { swapMask } = this;
    stopTweens(swapMask);
    tween(swapMask)
      .to(DARKENING, { opacity: 0 })
      .call(() => {
        swapMask.active = false;
      })
      .start();
  }

  checkLevelBattleSpeedUp(): void {
    ffManage.setFightBattleSpeedUp(this.ff);
  }
}
