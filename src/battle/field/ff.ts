import { application } from '#engine/application';
import { resources } from '#engine/bundles';
import { Component } from '#engine/component';
import { Camera, ScreenLayer } from '#engine/field/camera';
import { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import { optional, ref, refs } from '#engine/refs';
import { screen } from '#engine/screen';
import { Label } from '#engine/ui/label';
import { host } from '#host/current';
import type { FightRecord } from '#messages/records/fight-record';
import { CCError } from '#startup/cc-log';
import { DAY } from '#startup/game-calendar';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { BuffType } from '../buffs/buff-type';
import { createBuffRef } from '../buffs/skill-buff-row';
import { placeUnder } from '../effects/placing';
import { type BossHpBar, SkillDamagePanel, UnitHud } from '../ui/unit-hud';
import type { CObject } from '../units/c-object';
import { RandomX } from '../units/damage/random-x';
import { unitOf } from '../units/fight-unit';
import { CampType, StatusType } from '../units/unit-kinds';
import { CMap } from './c-map';
import { enemyCache } from './enemy-cache';
import { FSkillCache } from './f-skill-cache';
import { FieldCamera } from './field-camera';
import { type MonsterCampEntry, MonsterType } from './monster-rows';
import { spawn } from './spawning';
import { standApart } from './standing';

export const BattleResult = { darw: 0, win: 1, fail: 2 } as const;
export type BattleResult = (typeof BattleResult)[keyof typeof BattleResult];

/** Group with which it starts, first delay, interval, monster camp. */
export type RefreshRow = readonly [group: number, delay: number, interval: number, camp: number];

/** Reinforcements of one rule. */
const WAVES = 3;

/** The height of screen for which the camera of a field stands right. */
const USUAL_HEIGHT = 1625;

/** Where a pet begins, seen from its owner. */
const BESIDE = 1.5;

/** A kind of buff that weakens every enemy on the field, also those who come later. */
const AURA = 223;

/**
 * A fight: two camps, their dice, their speed, and the news of who has fallen. Units, buffs and effects stand still
 * while it is paused; the mode that runs the fight starts it.
 */
export class FF extends Component {
  /** Looks at the units. */
  mapCamera = ref(Camera);
  cameras = refs(Camera);
  /** Health bars, numbers and bubbles. */
  effectNode = ref(Node);
  /** Scenery that scrolls with the map. */
  itemNode = optional(Node);
  /** Units, pets and their effects. */
  sprineNode = ref(Node);
  mapNode = ref(Node);
  map = optional(CMap);
  /** Darkens the map. */
  blockNode = optional(Node);
  countDown = optional(Label);
  startTips = optional(Node);
  statsPrefab: Prefab | null = null;
  mBubblePrefab: Prefab | null = null;

  main: CObject | null = null;
  A: CObject[] = [];
  B: CObject[] = [];
  fType = 0;
  winSide = -1;
  record: FightRecord | null = null;
  battleResult: BattleResult = BattleResult.darw;
  random = new RandomX();
  /** For places and flights: what the dice of the combat must not notice. */
  scatter = new RandomX(Math.floor(application.random() * 233_280));
  skillCache = new FSkillCache();

  _pause = true;
  /** Fight seconds; -1 before the start. */
  runTime = -1;
  startTime = 0;
  /** Begins late, so that nothing counts as used a moment ago. */
  #clock = DAY;
  timeX1 = 1;
  /** Speed of all that moves, and of the clocks of buffs. */
  timeScale = this.timeX1;
  _timeScale = this.timeX1;

  /** The camera stays where it is. */
  autoCamera = true;
  openOffsetx = true;
  offsetx = 1;
  /** The field is to be seen; otherwise it is silent. */
  isHot = true;
  /** Off for a fight that nobody will ever see: all that only pleases the eye is left out. */
  isWatched = true;
  autoSkill = true;
  needAtk = true;

  killCallback: ((unit: CObject) => void) | null = null;
  finishCallback: ((result: BattleResult, unit: CObject) => void) | null = null;
  _onDestroy: (() => void) | null = null;

  flushMonsterTime = 0;
  _curFlushData: RefreshRow | null = null;
  /** That reinforcements show, if it isn't that of their camp. */
  flushMonsterLevel: number | undefined;
  flushCount = 0;
  flushLR = 0;
  soulSkillNode: Node | null = null;
  #eye: FieldCamera | null = null;

  override onLoad(): void {
    const { parent, siblingIndex } = this.effectNode;
    this.soulSkillNode = new Node('soulSkillNode');
    this.soulSkillNode.layer = this.effectNode.layer;
    this.soulSkillNode.addComponent(ScreenLayer);
    parent?.insertChild(this.soulSkillNode, siblingIndex + 1);
    if (this.map) this.map.ff = this;
    host.life.collectGarbage();
    const { node } = this.mapCamera;
    node.y *= screen.visibleHeight / USUAL_HEIGHT;
    if (this.isWatched) void this.loadSkillHit();
    else for (const layer of this.node.getComponentsInChildren(ScreenLayer)) layer.enabled = false;
  }

  /** Also of a field that has never come into the scene. */
  override dispose(): void {
    this._onDestroy?.();
    this.skillCache.destroy();
  }

  override update(dt: number): void {
    if (!this._pause || this.runTime >= 0) this.#clock += dt;
    if (this._pause) return;
    this.runTime = Math.max(this.runTime, 0) + dt * this._timeScale;
    if (this._curFlushData) this.#reinforce(this._curFlushData, dt);
  }

  override lateUpdate(dt: number): void {
    if (!this.autoCamera && this.main?.valid) this.#camera.follow(this.#cameraGoal(this.main), dt);
    this.#eye?.show();
    if (!this.isWatched) return;
    standApart(this.A, dt);
    standApart(this.B, dt);
  }

  // Time

  get pause(): boolean {
    return this._pause;
  }

  /** The first start of a fight sets its clock. */
  set pause(pause: boolean) {
    this._pause = pause;
    if (!pause && this.runTime < 0) this.runTime = this.startTime;
  }

  /** Seconds of the running fight, at its own speed. */
  getRunTime(): number {
    return Math.max(this.runTime, 0);
  }

  /**
   * Whole seconds for cool-downs that follow neither pause nor speed, from the first start on. Not those of the device:
   * a replay, and a fight that is only calculated, have to come out the same.
   */
  getSecond(): number {
    return Math.floor(this.#clock + 1e-6);
  }

  /** 0, 1 or 2 for "x1", "x2" and "x3". */
  setTimeScleX(index: number): void {
    this.timeScale = this.timeX1 * (index + 1);
    this._timeScale = this.timeScale;
  }

  /** The same seed, the same fight. */
  seed(seed: number): void {
    this.random.setSeed(seed);
    this.scatter.setSeed(seed);
  }

  setRecord(record: FightRecord): void {
    this.record = record;
    this.winSide = record.winSide ?? 0;
  }

  // Camps

  /** Places are seen from here: members of a team see the same fight, though the `main` of each is his own hero. */
  get front(): CObject | null {
    return this.A[0] ?? this.main;
  }

  getEnemy(unit: CObject): readonly CObject[] {
    return unit.campType === CampType.A ? this.B : this.A;
  }

  setMain(unit: CObject): void {
    const before = this.main;
    if (before && before !== unit) {
      before.pet?.node.destroy();
      before.statsView?.clearBuffBar();
      before.statsView?.node.destroy();
      before.statsView = null;
      before.node.destroy();
    }
    this.A = [];
    this.addCObject(unit, CampType.A, true);
    this.#lead(unit);
  }

  setAB(main: CObject, a: readonly CObject[], b: readonly CObject[]): void {
    this.A = [];
    this.B = [];
    for (const unit of a) this.addCObject(unit, CampType.A, true);
    for (const unit of b) this.addCObject(unit, CampType.B, true);
    this.#lead(main);
  }

  #lead(unit: CObject): void {
    this.main = unit;
    this.offsetx = unit.attr.roleCareerRfid === 1 ? 1 : 1.5;
  }

  addCObject(unit: CObject, camp: CampType, push = false): void {
    if (push) (camp === CampType.A ? this.A : this.B).push(unit);
    unit.setCamp(camp);
    unit.ff = this;
    placeUnder(this.sprineNode, unit.node);
    // Who has not been turned yet looks at the other side.
    if (unit.eulerAngles.y === 0) unit.setLR(camp === CampType.A || unit.node.x < (this.front?.node.x ?? 0));
    unit.ai ??= unit.makeAI();
    if (unit.ai) unit.ai.cobject = unit;
    this.#showStats(unit);
    if (unit.pet) this.#placePet(unit);
    this.exBuff223();
  }

  /** Whatever it is, its health shows above it. */
  addEnemy(unit: CObject, dx: number, z: number): void {
    const { x = 0, y = 0 } = this.front?.node ?? {};
    unit.node.setPosition(x + 5 + dx, y, z);
    this.addCObject(unit, CampType.B, true);
    if (unit.statsView) unit.statsView.node.active = true;
    for (const skill of unit.skills ?? []) skill.setSkillDjs();
  }

  addBoss(unit: CObject, hpView: BossHpBar): void {
    this.addEnemy(unit, 2, 0);
    if (unit.statsView) unit.statsView.node.active = false;
    this.bindHpView(unit, hpView);
  }

  /** A creature fights with its owner and counts for nothing. */
  addZhaohuan(unit: CObject, camp: CampType): void {
    this.addCObject(unit, camp);
  }

  __addEnemy(entry: MonsterCampEntry, level?: number): Promise<boolean> {
    return spawn(this, entry, level);
  }

  async addMonsterCamp(entries: readonly MonsterCampEntry[], level?: number): Promise<void> {
    for (const entry of entries) await this.__addEnemy(entry, level);
  }

  bindHpView(unit: CObject, hpView: BossHpBar, _first = true): void {
    unit.hpView = hpView;
    const { fin_hp, level = 1, bloodReservoir } = unit.attr;
    hpView.initx(unit.monster, unit.hp, fin_hp, level, bloodReservoir);
  }

  #showStats(unit: CObject): void {
    if (unit.statsView?.valid) {
      placeUnder(this.effectNode, unit.statsView.node);
      unit.statsView.node.active = true;
    } else if (this.statsPrefab && this.isWatched) {
      const node = instantiate(this.statsPrefab);
      unit.statsView = node.getComponent(UnitHud);
      node.active = unit.monster?.monsterType !== MonsterType.boss;
      placeUnder(this.effectNode, node);
    }
    unit.statsView?.init(unit);
  }

  #placePet(unit: CObject): void {
    const pet = unit.pet!;
    pet.ff = this;
    pet.cobject = unit;
    pet.node.setPosition(unit.node.x - BESIDE, 0, unit.node.z - BESIDE);
    placeUnder(this.sprineNode, pet.node);
  }

  /** Each unit with such a buff weakens all enemies that are not yet weakened by it. */
  exBuff223(): void {
    for (const unit of [...this.A, ...this.B]) {
      for (const aura of unit.getAllBuffByType(AURA)) {
        const row = createBuffRef(aura.__skillBuff, BuffType.attr, aura.__skillBuff.attr);
        for (const enemy of this.getEnemy(unit)) {
          if (enemy.getAllBuffByKey(row.key).length === 0) enemy.addBuff(unit, row, aura.values);
        }
      }
    }
  }

  // Deaths and the outcome

  cobjectDie(unit: CObject): void {
    if (unit.campType === CampType.C) return;
    const isOwn = unit.campType === CampType.A;
    const camp = isOwn ? this.A : this.B;
    const index = camp.indexOf(unit);
    if (index < 0) {
      CCError('移除的对象不存在!!!');
      return;
    }
    camp.splice(index, 1);
    const isOver = camp.length === 0;
    if (isOver) this.battleResult = isOwn ? BattleResult.fail : BattleResult.win;
    else if (isOwn && unit === this.main) this.main = camp[0]!;
    if (this.node.ending || !this.valid) return;
    if (isOver) this.finishCallback?.(this.battleResult, unit);
    else this.killCallback?.(unit);
  }

  /** A unit that goes without having died decides nothing. */
  forget(unit: CObject): void {
    this.A = this.A.filter(other => other !== unit);
    this.B = this.B.filter(other => other !== unit);
    if (this.main === unit) this.main = this.A[0] ?? null;
  }

  /** The side that has won or, without an outcome, is ahead: 0 on the left, 1 on the right. */
  getPrediction(): number {
    if (this.winSide >= 0) return this.winSide;
    const health = (camp: readonly CObject[]) =>
      camp.reduce((sum, unit) => sum + Math.max(0, unit.hp) / Math.max(1, unit.attr.fin_hp), 0);
    return health(this.A) >= health(this.B) ? 0 : 1;
  }

  /** Pauses and empties the field; camp A stays. */
  clear(): void {
    this.pause = true;
    this.runTime = -1;
    for (const unit of this.B) dispose(unit);
    this.B = [];
    for (const node of [...this.sprineNode.children].reverse()) {
      const unit = unitOf(node);
      const isPet = this.A.some(({ pet }) => pet?.node === node);
      if (unit?.monster) dispose(unit);
      // Creatures and effects that are under way.
      else if (!isPet && (!unit || unit.extends.isZhw)) node.destroy();
    }
  }

  // Reinforcements

  get curFlushData(): RefreshRow | null {
    return this._curFlushData;
  }

  set curFlushData(row: RefreshRow | null | undefined) {
    this._curFlushData = row ?? null;
    this.flushCount = 0;
  }

  #reinforce([, , interval, camp]: RefreshRow, dt: number): void {
    this.flushMonsterTime -= dt;
    if (this.flushMonsterTime > 1e-9) return;
    this.flushCount++;
    const entries = sysData.sysMonster?.findCampById(camp).Monstercamp ?? [];
    void this.addMonsterCamp(entries, this.flushMonsterLevel);
    this.flushMonsterTime = interval;
    if (this.flushCount >= WAVES) this.curFlushData = null;
  }

  // Picture

  get #camera(): FieldCamera {
    this.#eye ??= new FieldCamera(this.mapCamera);
    return this.#eye;
  }

  #cameraGoal(main: CObject): number {
    const { x } = main.node;
    if (!this.openOffsetx) return x;
    return main.eulerAngles.y < 0 ? x - this.offsetx : x + this.offsetx;
  }

  setHot(on: boolean): void {
    this.isHot = on;
    for (const camera of this.cameras) camera.enabled = on;
  }

  setMap(map: CMap): void {
    if (this.map && this.map !== map) this.map.node.destroy();
    this.map = map;
    map.ff = this;
    placeUnder(this.mapNode, map.node);
  }

  setMainPosition(x: number, y: number, z: number): void {
    if (!this.main) return;
    this.main.node.setPosition(x, y, z);
    this.main.pet?.node.setPosition(x - BESIDE, 0, z - BESIDE);
    this.resetPos();
  }

  reset(): void {
    this.#camera.x = 0;
    this.map?.reset();
  }

  resetPos(): void {
    if (this.main) this.#camera.x = this.#cameraGoal(this.main);
  }

  setAniPause(paused: boolean): void {
    for (const { skeletalAnimation, currentState } of [...this.A, ...this.B]) {
      if (paused) skeletalAnimation.clips.pause();
      else if (currentState !== StatusType.ice) skeletalAnimation.clips.resume();
    }
  }

  moveCamera(distance: number, seconds: number): void {
    this.#camera.move(distance, seconds);
  }

  cameraVibrateUD(strength: number): void {
    this.#shake(0, strength, 2);
  }

  cameraVibrateLR(strength: number): void {
    this.#shake(strength, 0, 2);
  }

  cameraVibrateSpan(strength: number): void {
    this.#shake(strength / 2, strength / 2, 3);
  }

  /** A strength of 1 moves the picture by some 6 design units. */
  #shake(x: number, y: number, times: number): void {
    if (this.isWatched && playerData.isShake) this.#camera.shake(x * 0.05, y * 0.05, times);
  }

  mapBlack(seconds: number): void {
    const { blockNode } = this;
    if (!blockNode || !this.isWatched) return;
    blockNode.active = true;
    this.scheduleOnce(this.#lightUp, seconds);
  }

  #lightUp = (): void => {
    if (this.blockNode) this.blockNode.active = false;
  };

  /** From n down to 1, a second each. */
  async startFFCountDown(n: number): Promise<void> {
    const label = this.countDown;
    if (!label) return;
    label.node.active = true;
    for (let left = n; left > 0; left--) {
      label.text = String(left);
      await this.wait(1);
    }
    if (label.valid) label.node.active = false;
  }

  async showFFStartTips(): Promise<void> {
    if (!this.startTips) return;
    this.startTips.active = true;
    await this.wait(1);
    if (this.startTips.valid) this.startTips.active = false;
  }

  /** Real seconds; for ever when the field ends meanwhile. */
  wait(seconds: number): Promise<void> {
    return new Promise(resolve => this.scheduleOnce(resolve, seconds));
  }

  /** The panel that adds up what each skill of the own hero does. */
  async loadSkillHit(): Promise<void> {
    const prefab = await resources.load('prefab', 'view/home/battle/skill_hit');
    if (prefab instanceof Error) CCError(prefab.message);
    if (prefab instanceof Error || !this.valid) return;
    const node = instantiate(prefab);
    const panel = node.getComponent(SkillDamagePanel);
    if (panel) panel.ff = this;
    placeUnder(this.effectNode, node);
  }
}

function dispose(unit: CObject): void {
  unit.__destroy();
  enemyCache.freeItem(unit);
}
