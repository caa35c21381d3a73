import { BattleResult } from '#battle/field/ff';
import type { CObject } from '#battle/units/c-object';
import { EnemyObject } from '#battle/units/enemy-object';
import { AnimationName } from '#battle/units/unit-kinds';
import { application } from '#engine/application';
import type { Vec3 } from '#engine/vec3';
import { GameRoute } from '#messages/game-route';
import { gameApi, MsgCode } from '#startup/game-api';
import { audioManage } from '#state/audio-manage';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { WHOLE } from '#state/utils';
import { Arrivals } from '../../fight/arrivals';
import { autoSell } from '../stage-api';
import { FightType } from './fight-type';
import type { LevelBattle } from './level-battle';
import { type ComingMonster, planWave, USUAL_DROP } from './wave-plan';

/** Seconds for which kills are gathered. */
const GATHERING = 0.5;
/** Seconds from the last kill to the next step, and from there to the next wave. */
const AFTERMATH = 1;
const BETWEEN_WAVES = 1;

/** Monsters appear so far before the hero, and that far apart. */
const BREADTH = 6;
const DEPTH = 2;

/** Waves of monsters, and the kills that the server rewards. */
export class StageWaves {
  readonly arrivals: Arrivals<ComingMonster>;
  /** Kills since the last report, by what the monsters carried. */
  _qualitys: Record<number, number> = {};
  _worldPosition: Vec3 = { x: 0, y: 0, z: 0 };
  #isGathering = false;

  constructor(readonly battle: LevelBattle) {
    this.arrivals = new Arrivals(battle, {
      bonus: () => this.bonus,
      place: (unit, monster) => this.#place(unit, monster),
      failed: () => battle.ways.onclickBack(),
    });
  }

  /** What all monsters have for this player. */
  get bonus(): number {
    return 1 + this.battle.stage.add / WHOLE;
  }

  // Coming

  initEnemy(): void {
    const { battle } = this;
    const { ff, turns, upkeep } = battle;
    if (ff.fType === FightType.boss) return;
    const begin = turns.inTurn(() => {
      if (upkeep.isOutdated) {
        battle.renewHero();
        return;
      }
      battle.showAutomatic();
      battle.goHome.active = true;
      ff.fType = FightType.waves;
      ff.needAtk = battle.isAuto;
      battle.hero?.reborn();
      upkeep.returnToSide();
      turns.next();
      // Each wave is a fight of its own: blows grow when one lasts too long.
      ff.runTime = -1;
      ff.pause = false;
      battle.scheduleOnce(turns.inTurn(() => this.addMonsterCamp()));
    });
    battle.pause.whenFree(begin);
  }

  addMonsterCamp(): void {
    const { stage } = this.battle;
    const { __chapter } = stage;
    const wave = planWave({
      stageId: stage.stageId,
      chapterId: __chapter.id,
      monsterCount: stage.monsterCount,
      monsterLv: stage.monsterLv,
      baseCampIndex: stage.baseCampIndex,
      isBossDue: stage.isBossDue,
      candidates: __chapter.MonsterCamp2,
      dropCounts: stage.dropCounts,
      carriersOf,
      random: application.random,
    });
    this.arrivals.bring(wave);
  }

  #place(unit: CObject, { dropId, xxe }: ComingMonster): void {
    unit.xxe = xxe;
    if (unit instanceof EnemyObject) {
      unit.dropId = dropId;
      unit.showBubble = false;
    }
    const { ff } = this.battle;
    ff.addEnemy(unit, application.random() * BREADTH, application.random() * DEPTH - DEPTH / 2);
    unit.reset();
    unit.playAnimation(AnimationName.Run);
  }

  // Kills

  killCallback = (unit: CObject): void => {
    const { battle } = this;
    if (battle.ff.fType === FightType.boss) void battle.bosses.killBoss(unit);
    else this.killMonster(unit);
  };

  finishCallback = (result: BattleResult, unit: CObject): void => {
    const { battle } = this;
    if (result !== BattleResult.win) {
      // Also a wave or a stage that was cleared a moment ago leads nowhere any more.
      battle.turns.next();
      battle.goHome.active = false;
      battle.bossBt.active = false;
    } else if (battle.ff.fType === FightType.boss) void battle.bosses.killBoss(unit);
    else {
      this.killMonster(unit);
      if (this.arrivals.__addList.length > 0) battle.ff.pause = false;
      else this.#endWave();
    }
  };

  #endWave(): void {
    const { pause, turns } = this.battle;
    const end = turns.inTurn(() => this.killAllEnemy());
    this.battle.scheduleOnce(() => pause.whenFree(end), this.#rest(AFTERMATH));
  }

  /** Who has his fights at double speed waits half as long. */
  #rest(seconds: number): number {
    const { ff, strikes } = this.battle;
    return strikes.isHurried ? 0 : seconds / ff.timeScale;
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
    this.battle.scheduleOnce(() => {
      this.#isGathering = false;
      const kills = this._qualitys;
      this._qualitys = {};
      // A blow may have thrown it further.
      if (unit.valid && unit.ff) this._worldPosition = onGround(unit);
      this.sendKillMsg(kills, this._worldPosition);
    }, GATHERING);
  }

  sendKillMsg(qualitys: Record<number, number>, from: Vec3): void {
    const { battle } = this;
    const body = { qualitys, autoSell: autoSell() };
    gameApi.request(GameRoute.connector_mainlineHandler_killMonster, body, ({ code, data }) => {
      if (code === MsgCode.OK && battle.valid) battle.decisions.takeSpoils(data, from);
    });
  }

  // From wave to wave

  /** A wave counts also when he is on his way home. */
  killAllEnemy(): void {
    const { bosses, isFight, stage } = this.battle;
    if (bosses.__onclickChallenge || !isFight) return;
    void audioManage.playOneShot('sound/sound_8');
    if (!stage.isBossDue) this.#passStage();
    else if (bosses.isTzBoss) bosses.onclickChallenge();
    else this.next();
  }

  #passStage(): void {
    const { battle } = this;
    const { bosses, pause, stage, turns } = battle;
    const before = stage.stageId;
    const goOn = turns.inTurn(() => {
      if (stage.isBossDue) pause.whenFree(() => bosses.onclickChallenge());
      else battle.scheduleOnce(turns.inTurn(this.next), this.#rest(BETWEEN_WAVES));
    });
    const repeat = turns.inTurn(this.next);
    gameApi.request(GameRoute.connector_mainlineHandler_passStage, {}, ({ code, data }) => {
      if (!battle.valid) return;
      if (code !== MsgCode.OK) {
        repeat();
        return;
      }
      const { stageId = before, stageBoss = 0, passTimes = 0 } = data;
      stage.reach(stageId, stageBoss, passTimes);
      // Other monsters live in the next stage.
      if (stageId === before) goOn();
      else stage.getLevelInfo(goOn);
    });
  }

  next = (): void => {
    const { bosses, isFight, ways } = this.battle;
    if (isFight && !ways.__onclickBack && !bosses.__onclickChallenge) this.initEnemy();
  };
}

/** An unknown monster would end the hero's way, so the usual ones come in its place. */
function carriersOf(dropId: number): readonly number[] | undefined {
  const { sysEquip, sysMonster } = sysData;
  const group = sysEquip.getMonsterGroup(playerData.role.boxLevel, dropId) ?? [];
  const known = group.filter(id => sysMonster.findMonsterById(id));
  return known.length > 0 ? known : undefined;
}

/** Where the unit is, or below it when it was thrown up. */
export function onGround({ node }: CObject): Vec3 {
  const { x, y, z } = node.worldPosition;
  return { x, y: Math.min(y, 0), z };
}
