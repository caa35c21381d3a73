import { enemyCache } from '#battle/field/enemy-cache';
import { BattleResult } from '#battle/field/ff';
import type { CObject } from '#battle/units/c-object';
import { EnemyObject } from '#battle/units/enemy-object';
import type { FSkillData } from '#battle/units/f-skill-data';
import { calAttr } from '#battle/units/fight-attr';
import { AnimationName } from '#battle/units/unit-kinds';
import { application } from '#engine/application';
import { game } from '#engine/game';
import type { Vec3 } from '#engine/vec3';
import { GameRoute } from '#messages/game-route';
import { CCError } from '#startup/cc-log';
import { gameApi, MsgCode } from '#startup/game-api';
import { WHOLE } from '#state/number-texts';
import { playerData } from '#state/player-data';
import { ItemIdStatic } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { autoSell } from '../stage-api';
import { FightType } from './stage-info';
import { StageSpoils } from './stage-spoils';
import { type ComingMonster, planWave, USUAL_DROP } from './wave-plan';

const { ItemIdBox } = ItemIdStatic;

/** Seconds between two uses of boxes, and for which kills are gathered. */
const BOX_REST = 0.5;
const GATHERING = 0.5;
/** Seconds from the last kill to the next step. */
const AFTERMATH = 1;
/** Seconds from the last box to the way home. */
const FAREWELL = 3;
/** Seconds that the hero rests between strikes of his own; nobody waits for him with the speed-up. */
const STRIKE_REST = 0.6;

/** Monsters appear so far before the hero, and that far apart. */
const BREADTH = 6;
const DEPTH = 2;

/** Waves of monsters, the boxes that the hero's strikes take, and the kills that the server rewards. */
export abstract class StageWaves extends StageSpoils {
  /** Counts the turns of the fight, such as waves and defeats: what belongs to an older one comes too late. */
  __patchId = 0;
  /** Monsters that are still to come. */
  __addList: ComingMonster[] = [];
  /** Kills since the last report, by what the monsters carried. */
  _qualitys: Record<number, number> = {};
  _worldPosition: Vec3 = { x: 0, y: 0, z: 0 };
  #isGathering = false;
  #lastStrike = 0;
  #lastUse = 0;

  abstract killAllEnemy(): void;
  abstract killBoss(unit: CObject): void;
  abstract onclickBack(): void;
  /** In the dark; then he goes on with what he was at. */
  abstract renewHero(): void;

  get boxes(): number {
    return playerData.bag.getAmount(ItemIdBox);
  }

  /** Does the step only if the fight has not taken another turn by then. */
  inTurn(step: () => void): () => void {
    const turn = this.__patchId;
    return () => {
      if (this.valid && turn === this.__patchId) step();
    };
  }

  // Coming

  initEnemy(): void {
    const { ff } = this;
    if (ff.fType === FightType.boss) return;
    const begin = this.inTurn(() => {
      if (this.isOutdated) {
        this.renewHero();
        return;
      }
      this.showAutomatic();
      this.goHome.active = true;
      ff.fType = FightType.waves;
      ff.needAtk = this.isAuto;
      this.hero?.reborn();
      this.returnToSide();
      this.__patchId++;
      // Each wave is a fight of its own: blows grow when one lasts too long.
      ff.runTime = -1;
      ff.pause = false;
      this.scheduleOnce(this.inTurn(() => this.addMonsterCamp()));
    });
    this.whenFree(begin);
  }

  showAutomatic(): void {
    const strip = this._levelInHome;
    strip.playani(this.isAuto);
    strip.playani1(this.isAuto);
    strip.autoLabel.text = this.isAuto ? '停止自动' : '自动战斗';
  }

  addMonsterCamp(): void {
    const { __chapter } = this;
    const { sysEquip } = sysData;
    this.__addList = planWave({
      stageId: this.stageId,
      chapterId: __chapter.id,
      monsterCount: this.monsterCount,
      monsterLv: this.monsterLv,
      baseCampIndex: this.baseCampIndex,
      isBossDue: this.isBossDue,
      candidates: __chapter.MonsterCamp2,
      dropCounts: this.dropCounts,
      carriersOf: dropId => sysEquip.getMonsterGroup(playerData.role.boxLevel, dropId),
      random: application.random,
    });
    void this.__addEnemy();
  }

  /** One in a frame. */
  async __addEnemy(): Promise<void> {
    const [coming] = this.__addList;
    if (!coming) return;
    const turn = this.__patchId;
    const unit = await this.createMonster(coming.id, coming.lv, coming.hpb);
    if (!this.valid || turn !== this.__patchId) {
      unit?.node.destroy();
      return;
    }
    this.__addList.shift();
    if (!unit) {
      CCError('刷怪错误:怪物数量为0');
      this.onclickBack();
      return;
    }
    try {
      this.#place(unit, coming);
    } catch (error) {
      CCError('怪物添加失败', error);
    }
    this.scheduleOnce(this.inTurn(() => void this.__addEnemy()));
  }

  #place(unit: CObject, { dropId, xxe }: ComingMonster): void {
    unit.xxe = xxe;
    if (unit instanceof EnemyObject) {
      unit.dropId = dropId;
      unit.showBubble = false;
    }
    this.ff.addEnemy(unit, application.random() * BREADTH, application.random() * DEPTH - DEPTH / 2);
    unit.reset();
    unit.playAnimation(AnimationName.Run);
  }

  /** With the bonus that monsters have for this player. Nothing when there is no such monster. */
  async createMonster(id: number, level: number, healthFactor = 1): Promise<CObject | null> {
    const { sysMonster } = sysData;
    const row = sysMonster.findMonsterById(id);
    const [unit] = row ? await enemyCache.createEnemy(row, level, 1) : [];
    if (!row || !unit) return null;
    const { attr } = unit;
    const bonus = 1 + this.add / WHOLE;
    for (const name of ['atk', 'hp', 'def', 'spd'] as const) attr[name] *= bonus;
    attr.hp *= healthFactor;
    attr.level = level;
    calAttr(attr);
    unit.hp = attr.fin_hp;
    unit.setSkills(sysMonster.getMonsterSkill(row));
    void unit.setBuffs(sysMonster.getBuff(row));
    return unit;
  }

  // Strikes

  /** Comes with every decision of the hero, enemies in sight. */
  readySkillCallBack(skill: FSkillData | null): void {
    this._levelInHome.levelSkill?.setSkill(skill);
    if (this.ff.fType === FightType.boss) this.setRoleUseSkill(true);
    else if (this.isAuto && this.boxes > 0) {
      const rest = playerData.role.getAutoData().accelerate ? 0 : STRIKE_REST;
      if (game.time >= this.#lastStrike + rest) this.setRoleUseSkill(true);
    }
  }

  /** The hero strikes, which opens boxes: coming monsters carry what was in them. */
  useSkillCallBack(): void {
    this._levelInHome.levelSkill?.playSkill();
    this.#lastStrike = game.time;
    if (this.ff.fType === FightType.boss || game.time < this.#lastUse + BOX_REST) return;
    this.#lastUse = game.time;
    const amount = Math.min(playerData.role.getAutoData().num, this.boxes);
    gameApi.request(GameRoute.connector_mainlineHandler_useBox, { amount }, ({ code, data }) => {
      if (code !== MsgCode.OK || !this.valid) return;
      this.dropCounts = { ...data.dropCounts };
      playerData.bag.setPopNum(ItemIdBox, data.newAmount ?? 0);
      if (this.boxes === 0 && this.ff.fType === FightType.waves) this.#endWithoutBoxes();
    });
  }

  #endWithoutBoxes(): void {
    this.setRoleUseSkill(false);
    viewManage.showTips('圣光石消耗完了');
    this.scheduleOnce(() => this.whenFree(this.#leaveWithoutBoxes), FAREWELL);
  }

  /** Unless there are some again. */
  #leaveWithoutBoxes = (): void => {
    if (this.boxes === 0 && this.isFight && this.ff.fType === FightType.waves) this.onclickBack();
  };

  // Kills

  killCallback = (unit: CObject): void => {
    if (this.ff.fType === FightType.boss) this.killBoss(unit);
    else this.killMonster(unit);
  };

  finishCallback = (result: BattleResult, unit: CObject): void => {
    if (result !== BattleResult.win) {
      // Also a wave or a stage that was cleared a moment ago leads nowhere any more.
      this.__patchId++;
      this.goHome.active = false;
      this.bossBt.active = false;
    } else if (this.ff.fType === FightType.boss) this.killBoss(unit);
    else {
      this.killMonster(unit);
      if (this.__addList.length > 0) this.ff.pause = false;
      else this.#endWave();
    }
  };

  #endWave(): void {
    const end = this.inTurn(() => this.killAllEnemy());
    this.scheduleOnce(() => this.whenFree(end), AFTERMATH);
  }

  /** Other units that fall add nothing. */
  killMonster(unit: CObject): void {
    if (unit instanceof EnemyObject) {
      const kind = unit.dropId || USUAL_DROP;
      this._qualitys[kind] = (this._qualitys[kind] ?? 0) + 1;
      this._worldPosition = onGround(unit);
    }
    if (this.#isGathering) return;
    this.#isGathering = true;
    this.scheduleOnce(() => {
      this.#isGathering = false;
      const kills = this._qualitys;
      this._qualitys = {};
      // A blow may have thrown it further.
      if (unit.valid && unit.ff) this._worldPosition = onGround(unit);
      this.sendKillMsg(kills, this._worldPosition);
    }, GATHERING);
  }

  sendKillMsg(qualitys: Record<number, number>, from: Vec3): void {
    const body = { qualitys, autoSell: autoSell() };
    gameApi.request(GameRoute.connector_mainlineHandler_killMonster, body, ({ code, data }) => {
      if (code === MsgCode.OK && this.valid) this.takeSpoils(data, from);
    });
  }
}

/** Where the unit is, or below it when it was thrown up. */
export function onGround({ node }: CObject): Vec3 {
  const { x, y, z } = node.worldPosition;
  return { x, y: Math.min(y, 0), z };
}
