import { placeUnder } from '#battle/effects/placing';
import { ffManage } from '#battle/field/ff-manage';
import { heroBuffs, heroSkills } from '#battle/field/fighters';
import { StatsView } from '#battle/ui/stats-view';
import type { FSkillData } from '#battle/units/f-skill-data';
import { RoleAI } from '#battle/units/role-ai';
import type { RoleObject } from '#battle/units/role-object';
import { CCError, CCWarn } from '#startup/cc-log';
import { WHOLE } from '#state/number-texts';
import type { ModelLook } from '#state/player/looks';
import { playerData } from '#state/player-data';
import { StageInfo } from './stage-info';

/** Where the hero comes in. */
const ENTRANCE = -6;

/** The hero of the field, and what he brings along. */
export abstract class StageHero extends StageInfo {
  readonly initX = ENTRANCE;
  /** Automatic opening runs: the hero strikes by himself. */
  isAuto = false;
  /** A new model, or other soul sprites, wait for the next darkness. */
  isUpdateSkin = false;
  isUpdateSoul = false;
  /** How the hero looks. */
  modeldata: ModelLook | null = null;
  petId = 0;

  abstract dead(): void;
  abstract readySkillCallBack(skill: FSkillData | null): void;
  abstract useSkillCallBack(): void;
  /** Whatever of him waits to be changed, if the fight lets it. */
  abstract takeNewModel(): void;

  get hero(): RoleObject | null {
    return this.ff.main as RoleObject | null;
  }

  get isOutdated(): boolean {
    return this.isUpdateSkin || this.isUpdateSoul;
  }

  async loadRole(): Promise<boolean> {
    const { ff } = this;
    this.modeldata = this.#lookNow();
    this.isUpdateSkin = false;
    this.isUpdateSoul = false;
    let hero: RoleObject;
    try {
      hero = await ffManage.loadIRole(ff);
    } catch (error) {
      CCError('主角加载失败:', error);
      return false;
    }
    if (!this.valid) {
      hero.node.destroy();
      return false;
    }
    hero.disappearEvent = () => this.dead();
    ff.setMain(hero);
    ff.setMainPosition(this.initX, 0, 0);
    hero.setLR(true);
    this.#lendBars(hero);
    const ai = hero.getComponent(RoleAI);
    if (ai) {
      ai.isAFK = true;
      ai.canUseSkill = this.isAuto;
      ai.readySkillCallBack = skill => this.readySkillCallBack(skill);
      ai.useSkillCallBack = () => this.useSkillCallBack();
    }
    this.petId = 0;
    return true;
  }

  #lookNow(): ModelLook {
    return playerData.getNewModel(playerData.getRoleId(), this.role.equipSkinSet);
  }

  /** His buffs show in the home screen. */
  #lendBars({ statsView }: RoleObject): void {
    const { buffBar, buffTips } = this._levelInHome;
    if (!(statsView instanceof StatsView)) return;
    // Hides the pattern for the items of its own bar, then that of the other.
    statsView.setBuffItemTemp();
    Object.assign(statsView, { buffBar, buffTips });
    statsView.setBuffItemTemp();
  }

  async flushSkill(skills: FSkillData[] = heroSkills()): Promise<void> {
    if (this.isUpdateSkin) {
      CCWarn('此时需要切换模型,不能重置技能!!!');
      return;
    }
    this.hero?.setSkills(skills);
    this.updateBuff();
    await this.ff.skillCache.load(skills);
  }

  updateBuff(): void {
    void this.hero?.setBuffs(heroBuffs());
  }

  /** Allows the next strike, or none. */
  setRoleUseSkill(mayStrike: boolean): void {
    const ai = this.hero?.getComponent(RoleAI);
    if (ai) ai.canUseSkill = mayStrike;
  }

  resetSkillIcon(): void {
    this._levelInHome.levelSkill?.setSkill(null);
  }

  /** After changes of equipment, career or looks. */
  changeSkin = (): void => {
    const look = this.#lookNow();
    if (look.model !== this.modeldata?.model) {
      this.isUpdateSkin = true;
      this.takeNewModel();
      return;
    }
    const { hero } = this;
    hero?.updateWeapon(look.weapon);
    hero?.updateHalo(look.mount);
    hero?.updateGodEquip(look.god);
    hero?.updateWing(look.wing);
    this.modeldata = look;
  };

  /** The totals of the player have changed; the hero keeps his share of health. */
  flushMain = (): void => {
    const { hero } = this;
    if (!hero) return;
    const share = hero.hp / Math.max(1, hero.attr.fin_hp);
    const { roleCareerRfid } = hero._attr;
    hero.attr = Object.assign(playerData.getAttr(), { roleCareerRfid });
    if (hero.isAlive) hero.hp = Math.max(1, Math.ceil(hero.attr.fin_hp * Math.min(1, share)));
    hero.flushHp();
  };

  /** A fallen hero has left his side. */
  returnToSide(): void {
    const { ff, hero } = this;
    if (hero && ff.A.length === 0) ff.A.push(hero);
  }

  // Pet

  loadPet = async (): Promise<void> => {
    const { ff, hero } = this;
    const { id = 0, usednum = 0, atkSpd = 0 } = playerData.getHeroPet() ?? {};
    const shown = hero?.pet;
    if (id === this.petId) {
      if (shown) Object.assign(shown, { ratio: usednum / WHOLE, atkSpeed: atkSpd });
      return;
    }
    this.petId = id;
    this.removeAllPet();
    const pet = id > 0 ? await ffManage.loadIPet() : null;
    if (!pet) return;
    // Meanwhile there may be another pet or hero.
    if (!this.valid || this.petId !== id || this.hero !== hero || !hero) {
      pet.node.destroy();
      return;
    }
    pet.atkSpeed = atkSpd;
    pet.ff = ff;
    pet.cobject = hero;
    hero.pet = pet;
    placeUnder(ff.sprineNode, pet.node);
    pet.node.setPosition(hero.node.x - 1, 0, hero.node.z - 1.5);
    this.scheduleOnce(() => pet.valid && pet.setLR(true));
  };

  removeAllPet(): void {
    const { hero } = this;
    hero?.pet?.node.destroy();
    if (hero) hero.pet = null;
  }
}
