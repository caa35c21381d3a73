import { placeUnder } from '#battle/effects/placing';
import { ffManage } from '#battle/field/ff-manage';
import { heroSkills } from '#battle/field/fighters';
import { StatsView } from '#battle/ui/stats-view';
import type { FSkillData } from '#battle/units/casts/f-skill-data';
import { RoleAI } from '#battle/units/role-ai';
import type { RoleObject } from '#battle/units/role-object';
import { instantiate } from '#engine/prefab';
import { CCError, CCWarn } from '#startup/cc-log';
import type { ModelLook } from '#state/player/looks';
import { playerData } from '#state/player-data';
import { WHOLE } from '#state/utils';
import { ENTRANCE } from '../../fight/hero-walk';
import type { LevelBattle } from './level-battle';

/** Keeps the hero of the field, his skills and his pet as what the player has makes them. */
export class HeroUpkeep {
  /** A new model, or other soul sprites, wait for the next darkness. */
  isUpdateSkin = false;
  isUpdateSoul = false;
  /** How the hero looks. */
  modeldata: ModelLook | null = null;
  petId = 0;

  constructor(readonly battle: LevelBattle) {}

  get unit(): RoleObject | null {
    return this.battle.ff.main as RoleObject | null;
  }

  get isOutdated(): boolean {
    return this.isUpdateSkin || this.isUpdateSoul;
  }

  /** A new one, when the old cannot be changed. */
  renew = async (): Promise<void> => {
    if (!this.isOutdated) return;
    await this.loadRole();
    await this.flushSkill();
    void this.loadPet();
    this.changeSkin();
  };

  async loadRole(): Promise<boolean> {
    const { battle } = this;
    const { ff } = battle;
    this.modeldata = this.#lookNow();
    this.isUpdateSkin = false;
    this.isUpdateSoul = false;
    const title = this.#titleNow();
    let hero: RoleObject;
    try {
      hero = await ffManage.loadIRole(ff);
    } catch (error) {
      CCError('主角加载失败:', error);
      return false;
    }
    if (!battle.valid) {
      hero.node.destroy();
      return false;
    }
    hero.disappearEvent = () => battle.bosses.dead();
    hero.titUrl = title;
    ff.setMain(hero);
    ff.setMainPosition(ENTRANCE, 0, 0);
    hero.setLR(true);
    this.#lendBars(hero);
    const ai = hero.getComponent(RoleAI);
    if (ai) {
      ai.isAFK = true;
      ai.canUseSkill = battle.isAuto;
      ai.readySkillCallBack = skill => battle.strikes.readySkillCallBack(skill);
      ai.useSkillCallBack = () => battle.strikes.useSkillCallBack();
    }
    this.petId = 0;
    return true;
  }

  #lookNow(): ModelLook {
    return playerData.getNewModel(playerData.getRoleId(), playerData.role._roleData.equipSkinSet);
  }

  #titleNow() {
    return playerData.getTittle(playerData.role._roleData.equipSkinSet);
  }

  /** His buffs show in the home screen. */
  #lendBars({ statsView }: RoleObject): void {
    const { buffBar, buffTips } = this.battle._levelInHome;
    if (!(statsView instanceof StatsView)) return;
    // Hides the pattern for the items of its own bar, then that of the other.
    statsView.setBuffItemTemp();
    Object.assign(statsView, { buffBar, buffTips });
    statsView.setBuffItemTemp();
  }

  flushSkill = async (skills: FSkillData[] = heroSkills()): Promise<void> => {
    if (this.isUpdateSkin) {
      CCWarn('此时需要切换模型,不能重置技能!!!');
      return;
    }
    const { unit } = this;
    // Another star or another neighbour does not make a skill ready.
    for (const skill of skills)
      skill.goOnFrom(unit?.skills?.find(({ __skill }) => __skill === skill.__skill));
    unit?.setSkills(skills);
    this.updateBuff();
    await this.battle.ff.skillCache.load(skills);
  };

  /** He has other things than before. */
  updateBuff(): void {
    this.unit?.exchangeBuffs(playerData.getBuffs());
  }

  /** Another stage begins. */
  renewBuffs(): void {
    void this.unit?.setBuffs(playerData.getBuffs());
  }

  /** Allows the next strike, or none. */
  setRoleUseSkill(mayStrike: boolean): void {
    const ai = this.unit?.getComponent(RoleAI);
    if (ai) ai.canUseSkill = mayStrike;
  }

  /** After changes of equipment, career or looks, also of those that came while he was loading. */
  changeSkin = (): void => {
    // A restart may have taken the player away meanwhile.
    if (!playerData.role) return;
    const look = this.#lookNow();
    if (look.model !== this.modeldata?.model) {
      this.isUpdateSkin = true;
      this.battle.takeNewModel();
      return;
    }
    const { unit } = this;
    unit?.updateWeapon(look.weapon);
    unit?.updateHalo(look.mount);
    unit?.updateGodEquip(look.god);
    unit?.updateWing(look.wing);
    this.updateTitle();
    this.modeldata = look;
  };

  updateTitle(): void {
    const { unit } = this;
    const title = this.#titleNow();
    if (!unit || unit.titUrl === title) return;
    unit.titUrl = title;
    unit.statsView?.init(unit);
  }

  soulSpriteSwap = (): void => {
    this.isUpdateSoul = true;
    this.battle.takeNewModel();
  };

  /** Skills of sprites grow with their level. */
  soulSpriteUpLv = ({ slot }: { slot: number }): void => {
    if (slot < 0) this.soulSpriteSwap();
  };

  /** The totals of the player have changed; the hero keeps his share of health. */
  flushMain = (): void => {
    const { unit } = this;
    if (!unit) return;
    const share = unit.hp / Math.max(1, unit.attr.fin_hp);
    const { roleCareerRfid } = unit._attr;
    unit.attr = Object.assign(playerData.getAttr(), { roleCareerRfid });
    if (unit.isAlive) unit.hp = Math.max(1, Math.ceil(unit.attr.fin_hp * Math.min(1, share)));
    unit.flushHp();
  };

  levelUp = (): void => {
    const { battle, unit } = this;
    if (!unit || !battle.isFight) return;
    const effect = instantiate(battle.levelUpParitclePrefab);
    placeUnder(unit.node, effect);
    battle.scheduleOnce(() => effect.destroy(), 1);
  };

  /** A fallen hero has left his side. */
  returnToSide(): void {
    const { ff } = this.battle;
    if (this.unit && ff.A.length === 0) ff.A.push(this.unit);
  }

  // Pet

  loadPet = async (): Promise<void> => {
    const { battle, unit } = this;
    const { id = 0, usednum = 0, atkSpd = 0 } = playerData.getHeroPet() ?? {};
    const shown = unit?.pet;
    if (id === this.petId) {
      if (shown) Object.assign(shown, { ratio: usednum / WHOLE, atkSpeed: atkSpd });
      return;
    }
    this.petId = id;
    this.removeAllPet();
    const pet = id > 0 ? await ffManage.loadIPet() : null;
    if (!pet) return;
    // Meanwhile there may be another pet or hero.
    if (!battle.valid || this.petId !== id || this.unit !== unit || !unit) {
      pet.node.destroy();
      return;
    }
    pet.atkSpeed = atkSpd;
    pet.ff = battle.ff;
    pet.cobject = unit;
    unit.pet = pet;
    placeUnder(battle.ff.sprineNode, pet.node);
    pet.node.setPosition(unit.node.x - 1, 0, unit.node.z - 1.5);
    battle.scheduleOnce(() => pet.valid && pet.setLR(true));
  };

  removeAllPet(): void {
    const { unit } = this;
    unit?.pet?.node.destroy();
    if (unit) unit.pet = null;
  }
}
