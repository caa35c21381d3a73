import type { BuffData } from '#battle/buffs/buff-data';
import { enemyCache } from '#battle/field/enemy-cache';
import { BattleResult, type FF, type RefreshRow } from '#battle/field/ff';
import { ffManage } from '#battle/field/ff-manage';
import { type MonsterCampEntry, type MonsterRow, MonsterType } from '#battle/field/monster-rows';
import { joinFight, wayAhead } from '#battle/field/spawning';
import type { CObject } from '#battle/units/c-object';
import type { FightAttr } from '#battle/units/damage/fight-attr';
import { CampType } from '#battle/units/unit-kinds';
import { Component } from '#engine/component';
import type { Vec3 } from '#engine/vec3';
import { dropItems } from '#features/drops/thrown';
import { loadMap } from '#features/stages/fight/backdrop';
import { Curtain } from '#features/stages/fight/curtain';
import { lowerDamagePanel } from '#features/stages/fight/damage-panel';
import { showAdvice } from '#features/stages/fight/defeat';
import type { FightDriver } from '#features/stages/fight/fight-driver';
import { FightPause } from '#features/stages/fight/fight-pause';
import { HeroWalk } from '#features/stages/fight/hero-walk';
import { aboveHero } from '#features/stages/fight/spoils';
import { Turns } from '#features/stages/fight/turns';
import type { FighterRecord } from '#messages/records/fight-record';
import type { ItemChange } from '#messages/records/item-change';
import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { BossEntrance } from './boss-entrance';
import { CopyFightView } from './copy-fight-view';
import { Passage } from './passage';

/** The panel of skills stands below the health of bosses. */
const PANEL_DROP = 80;
/** Seconds until the first wave: the hero walks in. */
const WALK_IN = 1.6;
/** Seconds between a defeat and the advice. */
const AFTERMATH = 3;
/** Seconds for which rewards lie where they have fallen. */
const LIES = 2;
/** Of the curtain, each way. */
const DARKENING = 1;

/** For the log: all monsters have fallen, and nobody says that the level is won. */
export const NOT_PASSED = '所有怪物组已经被击杀,还未通关';

/**
 * What is special about the fights of one copy. All that is left out goes its usual way: the waves come one after the
 * other with a door between them, and the fight is won when the last has fallen.
 */
export interface CopyFightParams {
  title: string;
  /** A hint on the screen. */
  tips?: string;
  /** Seconds that the fight may last. */
  seconds: number;
  /** A wave each: a monster camp, or who comes. */
  monsterGroups: readonly (number | readonly MonsterCampEntry[])[];
  /** That monsters show, if it isn't that of their camps. */
  level?: number;
  /** Monsters that join a wave later, by its number from 1. */
  baseCamp2?: readonly RefreshRow[];
  /** They come from both sides. */
  isAround?: boolean;
  /** Backdrop; "0" or nothing for the usual one. */
  map?: string;
  /** Prefab of the fight; its screen is a `CopyFightView`. */
  scenePath?: string;
  /** Who fights, in place of the player's own hero. */
  team?: readonly FighterRecord[];
  /** For fights that are put together in another way. */
  load?: () => Promise<FF | undefined>;
  /** False: bosses come in like all others. */
  hasEntrances?: boolean;
  /** False: the next wave comes at once, to where the heroes stand. */
  hasDoors?: boolean;
  /** Seconds in which heroes run to a door, and from a defeat to its advice. */
  doorSeconds?: number;
  defeatSeconds?: number;

  // Steps that a copy may take itself

  /** The field and its screen are there, and nobody has come yet: attributes of the hero, further bars. */
  prepare?(fight: CopyHelper): void;
  /** Brings the wave of that index; `fight.bring` does it by entries of camps. */
  wave?(fight: CopyHelper, index: number, camp: readonly MonsterCampEntry[]): void;
  /** Changes what monsters are worth, once for each entry of their camp. */
  strengthen?(attr: FightAttr): void;
  /** How far from the main unit a monster appears; below 0 behind it. */
  place?(): number;
  /** Further buffs of a monster. */
  buffsOf?(unit: CObject): readonly BuffData[];
  /** A monster has joined, from that entry of its camp. */
  joined?(unit: CObject, entry: number): void;
  /** One has fallen, and with `isCleared` there is none left. `fight.goOn(unit)` is what happens usually. */
  fallen?(fight: CopyHelper, unit: CObject, isCleared: boolean): void;
  /** In the dark between two waves, when all have their new places. */
  changed?(fight: CopyHelper): void;
  /** All waves are cleared. The fight ends with `fight.end()`, until which nobody can leave. */
  winCallback?(fight: CopyHelper, last: CObject): void;
  /** At the defeat itself; the field stands for some seconds yet. */
  beaten?(): void;
  /** After a defeat, when the field is gone; `askForOffer(2)` belongs there in some copies. */
  lost?(): void;
  /** Once for each fight, also for one that the player leaves; the field is gone. */
  ended?(result: BattleResult): void;
}

/** Runs the fight of a copy: waves, doors, bosses, the clock and the end. */
export class CopyHelper extends Component implements FightDriver {
  ff!: FF;
  copyFightView!: CopyFightView;
  paramFight!: CopyFightParams;
  readonly turns = new Turns(this);
  readonly pause = new FightPause(this);
  readonly curtain = new Curtain(this, undefined, DARKENING);
  readonly walk = new HeroWalk(this);
  readonly passage = new Passage(this);
  readonly bosses = new BossEntrance(this);

  /** Waves that have come. */
  baseCampIndex = 0;
  /** It is decided, and only rewards are still to be shown. */
  isSettle = false;
  /** After a defeat, until the player is told how to grow stronger. */
  #advise: (() => void) | null = null;
  #isOver = false;

  get swapMask() {
    return this.copyFightView.swapMask;
  }

  /** Seconds left on the clock. */
  get chanllengeTime(): number {
    return this.copyFightView.getTime();
  }

  override onLoad(): void {
    const { ff, paramFight: rules, copyFightView: view } = this;
    view.ff = ff;
    view.init(rules.title, rules.seconds);
    view.tipsLabel.text = rules.tips ?? '';
    view.copyLevelDot.init(rules.monsterGroups.length);
    view.skillView?.setSkills(ff.main?.skills ?? []);
    view.jumpCb = () => this.quitFight();
    view.timeOverCb = () => this.failFight(true);
    ff.killCallback = unit => this.#hasFallen(unit, false);
    ff.finishCallback = (result, unit) => {
      ff._pause = true;
      if (result === BattleResult.win) this.#hasFallen(unit, true);
      else this.failFight();
    };
    rules.prepare?.(this);
    this.scheduleOnce(() => void this.#begin(), rules.team ? 0 : WALK_IN);
  }

  async #begin(): Promise<void> {
    await this.#loadEffects();
    if (!this.valid) return;
    this.ff.autoCamera = false;
    this.nextWave();
  }

  /** Of all waves. What had to be loaded later would make the fight of each member of a team another one. */
  async #loadEffects(): Promise<void> {
    const { skillCache } = this.ff;
    const skills = monstersOf(this.paramFight).map(row => sysData.sysMonster.getMonsterSkill(row!));
    await Promise.all(skills.map(each => skillCache.addSkill(each)));
  }

  // Waves

  nextWave(): void {
    const { ff, paramFight: rules, copyFightView: view } = this;
    const index = this.baseCampIndex;
    ff.pause = false;
    if (index >= rules.monsterGroups.length) {
      CCError(NOT_PASSED, rules.title);
      return;
    }
    view.copyLevelDot.setProgress(index);
    lowerDamagePanel(ff, PANEL_DROP);
    this.baseCampIndex++;
    this.turns.next();
    const camp = campOf(rules.monsterGroups[index]!);
    if (rules.wave) rules.wave(this, index, camp);
    else this.bring(camp);
    this.#reinforce();
  }

  #reinforce(): void {
    const { ff, paramFight: rules } = this;
    const row = rules.baseCamp2?.find(([wave]) => wave === this.baseCampIndex);
    ff.flushMonsterLevel = rules.level;
    ff.flushLR = rules.isAround ? 1 : 0;
    ff.curFlushData = row;
    ff.flushMonsterTime = row?.[1] ?? 0;
  }

  /** All at once: no wave is over before it is complete. They are among the `monsterGroups`, which are loaded. */
  bring(entries: readonly MonsterCampEntry[]): void {
    const { ff, paramFight: rules } = this;
    const { sysMonster } = sysData;
    if (!ff.main) return;
    ff.pause = false;
    for (const [i, [id, grown, count]] of entries.entries()) {
      const row = sysMonster.findMonsterById(id)!;
      const attr = sysMonster.getMonsterAttr(row, grown);
      attr.level = rules.level ?? grown;
      rules.strengthen?.(attr);
      for (let n = 0; n < count; n++) {
        const unit = enemyCache.take(row)!;
        Object.assign(unit, { mid: id, attr, hp: attr.fin_hp });
        this.join(unit, i);
      }
    }
    this.copyFightView.isStartTime = false;
  }

  /** A monster comes in, a boss with his entrance. */
  join(unit: CObject, entry = 0): void {
    const { bosses, ff, paramFight: rules, copyFightView: view } = this;
    joinFight(ff, unit, rules.place?.() ?? wayAhead(ff), rules.buffsOf?.(unit));
    rules.joined?.(unit, entry);
    if (unit.monster?.monsterType !== MonsterType.boss) return;
    ff.bindHpView(unit, view.bossHpView);
    view.bossHpView.node.active = true;
    if (rules.hasEntrances !== false) void bosses.bossStart(unit);
  }

  #hasFallen(unit: CObject, isCleared: boolean): void {
    if (unit.campType === CampType.A || this.isSettle) return;
    if (unit.hpView) this.copyFightView.bossHpView.node.active = false;
    if (this.paramFight.fallen) this.paramFight.fallen(this, unit, isCleared);
    else if (isCleared) this.goOn(unit);
  }

  /** A wave is cleared. */
  goOn(last: CObject): void {
    const { paramFight: rules } = this;
    if (this.baseCampIndex < rules.monsterGroups.length) {
      if (rules.hasDoors === false) this.nextWave();
      else this.passage.showDoor(() => this.nextWave());
    } else {
      this.settle();
      if (rules.winCallback) rules.winCallback(this, last);
      else this.end();
    }
  }

  // The end

  /** Rewards fall out of the last monster and fly to the hero; resolves when all are there. */
  dropRewards(rewards: readonly ItemChange[], from: Vec3): Promise<void> {
    const { ff, copyFightView: view } = this;
    const itemFlyPos = aboveHero(ff);
    const entries = rewards.map(item => ({ item, itemFlyPos }));
    return dropItems(entries, from, ff, view.dropItemPrefab, LIES);
  }

  /** From here on the outcome is certain, and the player waits for his rewards. */
  settle(): void {
    this.isSettle = true;
    this.ff._pause = true;
    this.ff.curFlushData = null;
  }

  /** It wasn't certain after all: the clock goes on, and the player may leave. */
  unsettle(): void {
    this.isSettle = false;
    this.ff.pause = false;
  }

  end(result: BattleResult = BattleResult.win): void {
    if (this.#isOver) return;
    this.#isOver = true;
    this.ff.clear();
    this.ff.node.destroy();
    this.paramFight.ended?.(result);
  }

  /** The player has had enough. */
  quitFight(): void {
    if (this.#advise) this.#advise();
    else if (!this.isSettle) this.end(BattleResult.fail);
  }

  failFight(isTimeUp = false): void {
    if (this.#advise || this.isSettle) return;
    const { paramFight: rules } = this;
    this.ff._pause = true;
    this.ff.curFlushData = null;
    this.#advise = () => {
      if (this.#isOver) return;
      this.end(BattleResult.fail);
      rules.lost?.();
      showAdvice(isTimeUp);
    };
    rules.beaten?.();
    this.scheduleOnce(this.#advise, rules.defeatSeconds ?? AFTERMATH);
  }
}

/** A wave each: a monster camp, or who comes. */
export const campOf = (wave: CopyFightParams['monsterGroups'][number]): readonly MonsterCampEntry[] =>
  typeof wave === 'number' ? (sysData.sysMonster.findCampById(wave).Monstercamp ?? []) : wave;

/** Each kind once, with those who join later; nothing for one that the table doesn't know. */
function monstersOf({
  monsterGroups,
  baseCamp2 = [],
}: Pick<CopyFightParams, 'monsterGroups' | 'baseCamp2'>): (MonsterRow | undefined)[] {
  const camps = [...monsterGroups, ...baseCamp2.map(([, , , camp]) => camp)];
  const ids = new Set(camps.flatMap(campOf).map(([id]) => id));
  return [...ids].map(id => sysData.sysMonster.findMonsterById(id));
}

/** Whether all monsters are there. Without them a fight would never end, or end without a victory. */
export async function loadMonsters(
  rules: Pick<CopyFightParams, 'monsterGroups' | 'baseCamp2'>,
): Promise<boolean> {
  const waves = rules.monsterGroups.map(campOf);
  const areFull = waves.length > 0 && waves.every(({ length }) => length > 0);
  const rows = monstersOf(rules);
  const loaded = await Promise.all(rows.map(row => !!row && enemyCache.loadEnemy(row)));
  return areFull && !loaded.includes(false);
}

/** The field comes when all monsters are there. */
async function loadAll(rules: CopyFightParams): Promise<FF | undefined> {
  let loading: Promise<FF | undefined>;
  viewManage.startShortLoad();
  try {
    if (!(await loadMonsters(rules))) throw new Error('a monster is missing');
    // From here on the field has an overlay of its own, which goes as soon as there is something to be seen.
    loading = (rules.load ?? (() => load(rules)))();
  } finally {
    viewManage.endShortLoad();
  }
  return loading;
}

/** Nothing when it cannot be loaded, of which the player is told, or when he is no longer there. */
export async function openCopyFight(rules: CopyFightParams): Promise<CopyHelper | null> {
  if (!viewManage.errands.mayOpen()) return null;
  let ff: FF | undefined;
  try {
    ff = await loadAll(rules);
  } catch (error) {
    CCError('载入战斗失败', rules.title, error);
    viewManage.showTips('战斗载入失败');
  }
  const view = ff?.node.getComponentInChildren(CopyFightView);
  if (!ff?.valid || !view) {
    ff?.node.destroy();
    return null;
  }
  return ff.node.addComponent(CopyHelper, { ff, copyFightView: view, paramFight: rules });
}

async function load({
  map,
  scenePath: path = 'fight/jarFight',
  team,
}: CopyFightParams): Promise<FF | undefined> {
  // All members see the same fight: none at a speed of his own.
  if (team) return ffManage.loadTeamPve(path, team);
  const ff = await ffManage.loadPve(path, 0, async field => {
    if (map && map !== '0') await loadMap(field, map);
    return false;
  });
  ffManage.setFightBattleSpeedUp(ff);
  return ff;
}
