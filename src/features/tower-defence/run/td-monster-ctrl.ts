/*
 * Moves one monster along the path, keeps its time and takes its damage. Each frame adds scaled
 * seconds to its age, which drives the countdown, and then turns speed and slowing effects into a
 * distance to walk. Heroes reach it through subHP and addBuff. Its hp doubles as the sign of life:
 * at 0 it no longer moves, takes damage or accepts effects, even while its node still exists. What
 * happens after it is gone is left to the callbacks of the game controller.
 */
import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import { instantiate } from '#engine/prefab';
import { ref } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import { sysData } from '#state/sys-data';
import { changeNumToK, getDistance } from '#state/utils';
import { TDBuff100, TDBuff101, TDBuff102 } from '../heroes/buffs/monster-buffs';
import { addBuffTo, TDBuffAttrKey, type TDBuffType } from '../heroes/buffs/td-buff';
import type { TDHeroCtrl } from '../heroes/td-hero-ctrl';
import { TDHpBar } from '../heroes/td-hp-bar';
import type { TDWaveRow } from '../rows';
import { traitOf } from './boss-traits';
import { share } from './shares';
import type { TDGameCtrl } from './td-game-ctrl';

/**
 * The kind decides about boss traits, the health bar, which hits are shown, and what happens when
 * the time is up.
 */
export const MonsterKind = { usual: 0, boss: 1, elite: 2 } as const;
export type MonsterKind = (typeof MonsterKind)[keyof typeof MonsterKind];

/** Nobody is slowed down more than this. */
const SLOWEST = 0.2;

/** Walks round and round until it is beaten, or until its time is over. */
export class TDMonsterCtrl extends Component {
  spine = ref(ModelView);
  /** From feet to head. */
  height = 60;
  /**
   * Has to be set before init, which picks the traits and the health bar by it.
   */
  type: MonsterKind = MonsterKind.usual;
  hp = 0;
  maxHp = 0;
  defence = 0;
  gameCtrl: TDGameCtrl | null = null;
  task!: TDWaveRow;
  hpBar: TDHpBar | null = null;
  /** Seconds of the run; 0 for no limit. */
  #limit = 0;
  /**
   * The whole seconds told last; -1 makes sure that the first value is told, even a 0.
   */
  #told = -1;
  #age = 0;
  #speed = 0;
  /** The point that it walks to. */
  #next = 1;

  setTime(seconds: number): void {
    this.#limit = seconds;
  }

  /** Seconds of the run since it has come. */
  getCostTime(): number {
    return this.#age;
  }

  /**
   * Health is multiplied and rounded: 100 hp with tough 1.5 and a trait of 2 makes 300. A trait's
   * defence is added, its speed multiplied. Without a row for the level, hp counts as 1.
   */
  init(gameCtrl: TDGameCtrl, task: TDWaveRow, monsterId: number, level: number): void {
    const { sysTowerDefend } = sysData;
    const { growthType, speed, tough, defence } = sysTowerDefend.getTDMonsterConfig(monsterId)!;
    const { hp = 1 } = sysTowerDefend.getTDMonsterLvConfig(growthType, level) ?? {};
    const trait = this.type === MonsterKind.boss ? traitOf(task) : undefined;
    this.gameCtrl = gameCtrl;
    this.task = task;
    this.maxHp = Math.round(hp * tough * (trait?.health ?? 1));
    this.hp = this.maxHp;
    this.defence = defence + (trait?.defence ?? 0);
    this.#speed = speed * (trait?.speed ?? 1);
    // It stands on the first point, which is why #next begins at 1.
    const [start = { x: 0, y: 0 }] = gameCtrl.pathPoints;
    this.node.setPosition(start.x, start.y);
    this.spine.clips.play('run');
    const bar = instantiate(this.type === MonsterKind.usual ? gameCtrl.hpBar : gameCtrl.hpBarBoss);
    gameCtrl.hpBarNode.addChild(bar);
    this.hpBar = bar.getComponent(TDHpBar);
    this.hpBar?.init(this);
  }

  override update(dt: number): void {
    const { gameCtrl } = this;
    if (!gameCtrl || gameCtrl.pause || this.hp <= 0) return;
    // Age and distance share the scaled time, so a faster game also shortens the time limit.
    const seconds = dt * gameCtrl.timeScale;
    this.#age += seconds;
    if (this.#limit > 0) this.#tellTime();
    // Telling the time may just have removed it. A stun stops the walk, but not the clock above.
    if (this.node.ending || this.getComponent(TDBuff102)) return;
    this.#walk(seconds * this.#speed * this.#haste);
  }

  /**
   * Rounds up and tells each whole second once: with a limit of 30, an age of 0.4 gives 30 and an
   * age of 29.5 gives 1. For a boss the callback gets the 0 and decides; any other monster leaves
   * by itself.
   */
  #tellTime(): void {
    const left = Math.max(0, Math.ceil(this.#limit - this.#age));
    if (left === this.#told) return;
    this.#told = left;
    this.hpBar?.updateTime(left);
    if (this.type === MonsterKind.boss) this.gameCtrl?.bossTimeUpdateCB?.(left);
    else if (left === 0) this.#escape();
  }

  /** An elite that nobody has beaten in time. */
  #escape(): void {
    const { gameCtrl } = this;
    this.#leave();
    gameCtrl?.eliteCB?.();
    gameCtrl?.liveCB?.(gameCtrl.liveCount);
  }

  /**
   * Slowing by its own effect and by the run's are summed first and limited afterwards: a share of
   * 0.9 leaves 0.2 of the speed, not 0.1.
   */
  get #haste(): number {
    const slow = this.getComponent(TDBuff100)?.getSpeed() ?? 0;
    const everywhere = this.gameCtrl?.myBuffs2.get(TDBuffAttrKey.MOVE_SPEED) ?? 0;
    return Math.max(SLOWEST, 1 - share(slow + everywhere));
  }

  /**
   * Distance left over at a corner is carried on to the next point, so long frames cut no corners.
   * With 50 to go and a point 30 away, it reaches the point and walks 20 towards the one after.
   * After the last point comes the first again.
   */
  #walk(distance: number): void {
    const { node } = this;
    const points = this.gameCtrl!.pathPoints;
    let [left, place]: [number, Vec2] = [distance, { x: node.x, y: node.y }];
    for (let goal = points[this.#next]; goal && left > 0; goal = points[this.#next]) {
      const way = getDistance(place, goal);
      const part = way > left ? left / way : 1;
      place = { x: place.x + (goal.x - place.x) * part, y: place.y + (goal.y - place.y) * part };
      left -= way;
      // The point has not been reached, so it stays the goal for the next frame.
      if (left < 0) break;
      this.#next = (this.#next + 1) % points.length;
      if (way === 0 && points.length === 1) break;
    }
    const figure = this.spine.node;
    // Compared before the node moves; afterwards both would be equal. A negative scaleX faces
    // left, and only the sign changes.
    const isLeft = place.x < node.x;
    if (isLeft !== figure.scaleX < 0) figure.setScale(-figure.scaleX, figure.scaleY);
    node.setPosition(place.x, place.y);
    // Who is further down stands in front.
    node.priority = -Math.round(place.y);
  }

  /** How much its defence is lowered. */
  get loweredDefence(): number {
    const everywhere = this.gameCtrl?.myBuffs2.get(TDBuffAttrKey.DEFENCE) ?? 0;
    return (this.getComponent(TDBuff101)?.getDefence() ?? 0) + everywhere;
  }

  /**
   * The full damage goes into the statistics, even beyond what was left: 50 against 30 hp counts
   * as 50. The hurt text comes before #leave, as it needs the node's place. Since hits at 0 hp are
   * ignored, a death is told once.
   */
  subHP(damage: number, hero: TDHeroCtrl): void {
    const { gameCtrl } = this;
    if (!gameCtrl || this.hp <= 0 || damage <= 0) return;
    this.hp = Math.max(0, this.hp - damage);
    gameCtrl.setDamageCount(hero.heroId, damage);
    this.#showHurt(damage, hero.isCritical);
    this.hpBar?.updateHp();
    if (this.hp > 0) return;
    this.#leave();
    gameCtrl.monsterDeadCB?.(this.task, gameCtrl.liveCount, this);
  }

  /** Only where it matters: critical hits, and all against bosses and elites. */
  #showHurt(damage: number, isCritical: boolean): void {
    if (this.type === MonsterKind.usual && !isCritical) return;
    const place = { x: this.node.x, y: this.node.y + this.height / 2 };
    this.gameCtrl?.hurtTexts?.show(place, `-${changeNumToK(damage, 1)}`, isCritical ? 1.2 : 0.9);
  }

  #leave(): void {
    this.hp = 0;
    // The bar hangs under the controller's hpBarNode, not under this node, and would otherwise
    // stay behind.
    this.hpBar?.node.destroy();
    this.node.destroy();
  }

  /** One of each type: a further one adds to it, and only a longer stun takes the place of another. */
  addBuff(hero: TDHeroCtrl, type: TDBuffType, values: readonly number[]): void {
    if (this.hp <= 0) return;
    const Kind = { 100: TDBuff100, 101: TDBuff101, 102: TDBuff102 }[type as 100 | 101 | 102];
    const known = this.node
      .getComponents<TDBuff100 | TDBuff101 | TDBuff102>(Kind)
      // One whose time is up goes at the end of the frame.
      .find(({ time }) => time > 0);
    // A running stun decides in added whether the new values replace its own. The other two types
    // take over the new values only if the second one is greater: 30 replaces 20, while 10 changes
    // nothing.
    if (known instanceof TDBuff102 && known.added(hero, values)) known.values = values;
    else if (known && !(known instanceof TDBuff102) && values[1]! > known.values[1]!) known.values = values;
    const buff = known ?? addBuffTo(this.node, hero, type, values);
    buff?.addOverlay();
  }
}
