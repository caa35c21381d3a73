/*
 * Drives one run: counts its time, starts its waves, seats and removes pets, and sums up damage
 * and auras. `update` moves the clock and adds a `TDGameScheduledTask` for a wave whose second has
 * come. Monsters become children of `spriteNode`, and that list is the record of who is on the
 * field. New pets get a seat from `findRightGrld` and a picture that flies there. `setLevel` has
 * to come before `loadMonsters`, which reads the waves it sets. Screens listen through the
 * optional callbacks, and the clock stands while anything in `holds` remains.
 */
import { application } from '#engine/application';
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { optional, ref, refs } from '#engine/refs';
import { EditBox } from '#engine/ui/edit-box';
import type { Vec2 } from '#engine/vec3';
import { RunPause } from '#features/minigames/run-pause';
import type { PetRow } from '#features/pets/rows';
import { CCError, CCLog } from '#startup/cc-log';
import { audioManage } from '#state/audio-manage';
import { overallEventTarget } from '#state/overall-event-target';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { bezierTo, setLayer } from '#state/utils';
import { musicBefore } from '#ui/home/town/music';
import { RisingTexts } from '#ui/kit/rising-texts';
import { TDBuff107 } from '../heroes/buffs/aura';
import type { AttrMap } from '../heroes/buffs/td-buff';
import { TDGameCheckHero } from '../heroes/td-game-check-hero';
import { TDHeroGrid } from '../heroes/td-hero-grid';
import { TDTouchMove } from '../heroes/td-touch-move';
import type { TDChapterRow, TDWaveRow } from '../rows';
import { CrowdSounds } from './crowd-sounds';
import { TDTaskType } from './task-types';
import { run, TDStatsType } from './td-game-data';
import { TDGameScheduledTask } from './td-game-scheduled-task';
import type { TDMain } from './td-main';
import { MonsterKind, TDMonsterCtrl } from './td-monster-ctrl';

/** Seconds from the first change of auras to the next sums. */
const AURAS = 0.2;
/**
 * Seconds, the same at every `timeScale`.
 */
const FLIGHT = 0.5;
/** How high a new pet flies above both ends of its way. */
const ARC = 350;
const MUSIC = 'sound/music_5';

/** Nobody releases `outcome`: what has been decided stays so. */
type PauseReason = 'start' | 'guide' | 'menu' | 'boss' | 'outcome';

/** The field of a run: its clock, its seats, and the monsters around them. */
export class TDGameCtrl extends Component {
  /** Its children are the corners of the way. */
  pathNode = ref(Node);
  /** Its children are the monsters. All layers of the field have the same middle. */
  spriteNode = ref(Node);
  hpBarNode = ref(Node);
  hpBar = ref(Prefab);
  hpBarBoss = ref(Prefab);
  /** Slow, open, stunned. */
  buffPrefab = refs(Prefab);
  levelUpPrefab = ref(Prefab);
  /** What lies on the ground, and what flies over all. */
  spikes = ref(Node);
  hpPanel = ref(Node);
  /** Its children are the seats. */
  heroPanel = ref(Node);
  touchMove = ref(TDTouchMove);
  checkHero = ref(TDGameCheckHero);
  fly_pet = ref(Prefab);
  shadow = ref(SpriteFrame);
  shadowPrefab = refs(Prefab);
  hurtTexts = ref(RisingTexts);
  /** Only in development builds. */
  testZH = optional(Node);

  heroGrids: TDHeroGrid[] = [];
  readonly holds = new RunPause<PauseReason>();
  readonly sounds = new CrowdSounds();
  heroCount = 0;
  /** Seconds of the run; they stand still while there is a boss. */
  time = 0;
  /**
   * The whole second that `time` must pass before `update` looks at the waves again.
   */
  _tempTime = 0;
  /**
   * Index of the next wave to begin, and so also the number of waves begun.
   */
  taskIndex = 0;
  timeScale = 1;
  heroOrderId = 0;
  towerDefendChapterConfig: TDChapterRow | null = null;
  towerDefendWaveConfig: readonly TDWaveRow[] = [];
  pathPoints: Vec2[] = [];
  scheduleTask: TDGameScheduledTask | null = null;
  readonly damageCount = new Map<number, number>();
  damageTotal = 0;
  /** Sums of the auras: for all pets, and against all monsters. */
  myBuffs: AttrMap = new Map();
  myBuffs2: AttrMap = new Map();
  __tempFlushAura = false;
  /**
   * Stops the clock in `update`, so later waves wait too.
   */
  isBossTime = false;
  tdMain: TDMain | null = null;
  /** The music that played before the run. */
  currentSound = '';
  /** Pets that are still to be put on the stage, such as those that have been won while the picture turns. */
  readonly expected: number[] = [];

  /**
   * Gets the seconds left until the next wave, not the time of the run.
   */
  timeUpdateCB?: (seconds: number) => void;
  taskCB?: (task: TDGameScheduledTask | null, begun: number, all: number) => void;
  taskEndCB?: (row: TDWaveRow) => void;
  addMonsterCB?: (row: TDWaveRow, live: number, monster: TDMonsterCtrl) => void;
  monsterDeadCB?: (row: TDWaveRow, live: number, monster: TDMonsterCtrl) => void;
  /** Somebody has left without having been beaten. */
  liveCB?: (live: number) => void;
  bossTimeUpdateCB?: (seconds: number) => void;
  eliteCB?: () => void;
  addCoinCB?: (reward: ItemPair) => void;
  addHeroCB?: (count: number) => void;
  buffUpdateCB?: () => void;
  guildAddHero?: () => void;
  guildMoveHero?: () => void;
  guildSynthHero?: () => void;
  guildOpenHero?: () => void;

  get pause(): boolean {
    return this.holds.isHeld;
  }

  get monsters(): TDMonsterCtrl[] {
    return this.spriteNode.children.flatMap(node => node.getComponent(TDMonsterCtrl) ?? []);
  }

  /**
   * Counts nodes without looking at their components, so nothing but monsters may lie under
   * `spriteNode`.
   */
  get liveCount(): number {
    return this.spriteNode.children.length;
  }

  override onLoad(): void {
    // Keeps the clock at 0 until the reason 'start' is released.
    this.holds.hold('start');
    this.holds.followConnection(this);
    this.heroGrids = this.heroPanel.children.flatMap(node => node.getComponent(TDHeroGrid) ?? []);
    for (const grid of this.heroGrids) {
      grid.gameCtrl = this;
      // The layout gives each seat its first place. Later swaps exchange `place`, while the node
      // itself may still be on its way.
      grid.place = { x: grid.node.x, y: grid.node.y };
    }
    this.pathPoints = this.pathNode.children.map(({ x, y }) => ({ x, y }));
    this.touchMove.gameCtrl = this;
    this.checkHero.node.active = false;
    if (this.testZH) this.testZH.active = application.development;
    this.currentSound = musicBefore();
    audioManage.play(MUSIC);
  }

  // Waves

  setLevel(chapter: TDChapterRow): void {
    this.towerDefendChapterConfig = chapter;
    // A chapter without waves becomes an empty list: the callbacks hear 0, and no wave ever
    // begins.
    this.towerDefendWaveConfig = sysData.sysTowerDefend.getTowerDefendWaveConfigs(chapter.id) ?? [];
    this.timeUpdateCB?.(this.towerDefendWaveConfig[0]?.num1 ?? 0);
    this.taskCB?.(null, 0, this.towerDefendWaveConfig.length);
  }

  /** False when one of the chapter's monsters cannot be had: then the run must not begin. */
  async loadMonsters(): Promise<boolean> {
    const rows = this.towerDefendWaveConfig;
    // Each monster is loaded once however many waves use it. Waves without an elite put in 0,
    // which is taken out again: monsters 7 and 7 with one elite 9 give 7, 0, 9, and then 7 and 9.
    const ids = new Set(
      rows.flatMap(({ minMonster, eliteMonster }) => [minMonster[0], eliteMonster?.[0] ?? 0]),
    );
    ids.delete(0);
    const loaded = await Promise.all([...ids].map(id => TDGameScheduledTask.loadRes(id)));
    // These are only a trial, so they go at once; the waves load their own monsters.
    for (const monster of loaded) monster?.node.destroy();
    return loaded.every(monster => monster !== null);
  }

  override update(dt: number): void {
    if (this.pause || this.isBossTime) return;
    this.time += dt * this.timeScale;
    // Below this line things happen about once a second of the run. At 9.02 the next look is set
    // to 10 and a wave due at 10 is announced with 0.98 left; the first frame past 10 starts it. A
    // look starts one wave at most.
    if (this.time <= this._tempTime) return;
    this._tempTime = Math.floor(this.time) + 1;
    const row = this.towerDefendWaveConfig[this.taskIndex];
    // All waves have begun; the clock still runs on.
    if (!row) return;
    if (this.time < row.num1) {
      this.timeUpdateCB?.(row.num1 - this.time);
      return;
    }
    this.isBossTime = this.isBossTask(row);
    // Raised before `taskCB`, which therefore gets 1 for the first wave.
    this.taskIndex++;
    this.scheduleTask = this.node.addComponent(TDGameScheduledTask);
    this.scheduleTask.init(this, row);
    this.taskCB?.(this.scheduleTask, this.taskIndex, this.towerDefendWaveConfig.length);
  }

  /**
   * Having the list at all marks a boss wave, even if the list is empty.
   */
  isBossTask({ extraAward }: TDWaveRow): boolean {
    return extraAward !== undefined;
  }

  addMonster(monster: TDMonsterCtrl, row: TDWaveRow): void {
    this.spriteNode.addChild(monster.node);
    setLayer(monster.node, this.spriteNode);
    // Told after the node has been added, so the count includes the newcomer.
    this.addMonsterCB?.(row, this.liveCount, monster);
  }

  async addHunt(row: TDWaveRow): Promise<void> {
    const [id, level] = row.eliteMonster ?? [0, 1];
    const monster = await TDGameScheduledTask.loadRes(id);
    // The field may have been closed during the loading. The monster then belongs to nobody and
    // has to be destroyed here.
    if (!monster || !this.valid) {
      monster?.node.destroy();
      return;
    }
    monster.type = MonsterKind.elite;
    monster.setTime(this.towerDefendChapterConfig?.elite ?? 0);
    monster.init(this, row, id, level);
    this.addMonster(monster, row);
  }

  // Pets

  /** A seat with room beside its like, or else a free one: from the left, and from the top. */
  findRightGrld(petId: number): TDHeroGrid | undefined {
    // A pet without a row has a limit of 0, so it never shares a seat and can only take a free
    // one.
    const { upperlimit = 0 } = sysData.sysTowerDefend.tdAttrConfigMap.get(petId) ?? {};
    // Sorts `heroGrids` itself, and anew each time, because swaps change where the seats are.
    this.heroGrids.sort((a, b) => a.node.x - b.node.x || b.node.y - a.node.y);
    const isRight = ({ heroId, heroCount }: TDHeroGrid) =>
      heroCount > 0 && heroId === petId && heroCount < upperlimit;
    return this.heroGrids.find(isRight) ?? this.heroGrids.find(({ heroCount }) => heroCount === 0);
  }

  /** Whether these pets find seats beside all that are on their way, once others have left. */
  hasRoomFor(petIds: readonly number[], leaving: readonly number[] = []): boolean {
    // A trial on copies: the real seats stay as they are whatever the answer.
    const seats = this.heroGrids.map(({ heroId, heroCount }) => ({ heroId, heroCount }));
    for (const id of leaving) {
      const seat = seats.find(({ heroId, heroCount }) => heroId === id && heroCount > 0);
      if (seat) seat.heroCount--;
    }
    const coming = [...this.expected, ...petIds];
    const standing = seats.reduce((sum, { heroCount }) => sum + heroCount, 0);
    // The stage as a whole has a limit besides that of each seat. With 18 standing, 1 expected and
    // 2 asked for, a limit of 20 is passed and the answer is no.
    if (standing + coming.length > run().petStageMax) return false;
    return coming.every(id => {
      const { upperlimit = 0 } = sysData.sysTowerDefend.tdAttrConfigMap.get(id) ?? {};
      const seat =
        seats.find(each => each.heroCount > 0 && each.heroId === id && each.heroCount < upperlimit) ??
        seats.find(({ heroCount }) => heroCount === 0);
      // Each pet takes its seat in the copy before the next one looks. With a limit of 3 and a
      // seat holding 2, the first of two equal pets fills it and the second needs a free seat.
      if (seat) Object.assign(seat, { heroId: id, heroCount: seat.heroCount + 1 });
      return seat !== undefined;
    });
  }

  addHero(source: Node, pet: PetRow, usesSource = false): void {
    const found = this.findRightGrld(pet.id);
    if (!found) {
      CCLog('没有合适的格子');
      return;
    }
    // The source can be the seat only if the pet would have opened a new one; a started seat with
    // room goes first.
    const grid = (usesSource && found.heroCount === 0 && source.getComponent(TDHeroGrid)) || found;
    const hero = grid.addHero(pet);
    if (!hero) {
      CCError('召唤不到英雄');
      return;
    }
    this.heroCount++;
    // Counts, tasks and statistics change at once, while the pet is made active only on landing.
    // It may have been removed by then, hence the check.
    this.addFly(source, grid.node, () => {
      if (!hero.valid) return;
      hero.node.active = true;
      grid.setPos();
    });
    this.addHeroCB?.(this.heroCount);
    overallEventTarget.emit('TowerDefendTaskUpdate', { type: TDTaskType.COLLECT_PET, petId: pet.id });
    run().setStatsData(TDStatsType.CALL_PET, pet.id);
    this.guildAddHero?.();
  }

  addFly(source: Node, target: Node, done: () => void): void {
    const node = instantiate(this.fly_pet);
    this.node.addChild(node);
    // Both ends are brought into the coordinates of this node, the parent of the flying picture.
    const start = this.node.fromWorld(source.worldPosition);
    const end = this.node.fromWorld(target.worldPosition);
    const isSame = start.x === end.x && start.y === end.y;
    const top = Math.max(start.y, end.y);
    // Between equal points the picture rises and comes back down. Otherwise the control point lies
    // midway and above the higher end: from (0, 100) to (400, 300) it is (200, 300 + 350 = 650).
    // Height differences over 700 lift it further.
    const control = isSame
      ? { ...end, y: start.y + 200 }
      : { ...end, x: (start.x + end.x) / 2, y: top + Math.max(ARC, Math.abs(start.y - end.y) / 2) };
    node.setPosition(start.x, start.y);
    bezierTo(node, FLIGHT, start, control, end)
      .call(() => {
        done();
        node.destroy();
      })
      .start();
  }

  /**
   * One kind of pet can fill several seats, so its count is summed over all of them.
   */
  getHeroStageCount(petId?: number): number {
    if (petId === undefined) return this.heroCount;
    const own = this.heroGrids.filter(({ heroId }) => heroId === petId);
    return own.reduce((sum, { heroCount }) => sum + heroCount, 0);
  }

  /**
   * Takes away one pet for each entry, so an id listed twice removes two. Ids that nobody on the
   * stage has are passed over.
   */
  removeHero(petIds: readonly number[]): boolean {
    for (const id of petIds) this.removeHeroById(id);
    return true;
  }

  removeHeroById(petId: number): boolean {
    const grid = this.heroGrids.find(({ heroId, heroCount }) => heroId === petId && heroCount > 0);
    grid?.removeHero();
    return grid !== undefined;
  }

  /**
   * Adds to what the pet has dealt so far. The statistics get the new total of the run, not the
   * single amount.
   */
  setDamageCount(petId: number, amount: number): void {
    this.damageCount.set(petId, (this.damageCount.get(petId) ?? 0) + amount);
    this.damageTotal += amount;
    run().setStatsData(TDStatsType.TOTAL_DAMAGE, this.damageTotal);
  }

  /** However many come and go, the sums are made once. */
  flushAura(): void {
    // The first call sets the timer, and further calls within those 0.2 seconds are covered by it.
    if (this.__tempFlushAura) return;
    this.__tempFlushAura = true;
    this.scheduleOnce(this.#sumAuras, AURAS);
  }

  #sumAuras = (): void => {
    this.__tempFlushAura = false;
    // Built from nothing each time, so the share of a pet that has left vanishes without being
    // subtracted. The fields are replaced only when both sums are complete.
    const [allies, enemies]: AttrMap[] = [new Map(), new Map()];
    for (const { node } of this.heroGrids.flatMap(({ heroes }) => heroes)) {
      for (const aura of node.getComponents(TDBuff107)) {
        aura.getBuffs3(allies!);
        aura.getBuffs2(enemies!);
      }
    }
    this.myBuffs = allies!;
    this.myBuffs2 = enemies!;
    this.buffUpdateCB?.();
  };

  // For those who build the game

  get #typed(): number {
    // Without the panel, or with text that is no number, this is 0.
    return Number(this.testZH?.getComponentInChildren(EditBox)?.text) || 0;
  }

  testAddPet({ target }: { target: Node }): void {
    const pet = sysData.sysPet.findById(this.#typed);
    if (pet) this.addHero(target, pet);
  }

  testAddBoss(): void {
    // Between waves the last one begun stands in. Before the first wave there is none, and nothing
    // happens.
    const task = this.scheduleTask?.task ?? this.towerDefendWaveConfig[this.taskIndex - 1];
    if (task) void this.addHunt({ ...task, eliteMonster: [this.#typed, 1] });
  }

  testJump(): void {
    const place = this.towerDefendWaveConfig.findIndex(({ level }) => level === this.#typed);
    if (place < 0) return;
    this.taskIndex = place;
    this.time = this.towerDefendWaveConfig[place]!.num1 - 1;
    // Without this, a jump backwards would wait for the old second to pass. For a wave at 60, time
    // becomes 59, the next update announces it, and it begins just after 60.
    this._tempTime = 0;
  }
}
