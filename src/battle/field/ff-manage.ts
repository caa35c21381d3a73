import { application } from '#engine/application';
import { resources } from '#engine/bundles';
import { game } from '#engine/game';
import type { Node } from '#engine/node';
import type { FighterRecord, FightRecord } from '#messages/records/fight-record';
import { CCError } from '#startup/cc-log';
import { playerData } from '#state/player-data';
import { ports } from '#state/ports';
import { instanceOf } from '#state/prefab-manage';
import { sysData } from '#state/sys-data';
import { FightScreen } from '../ui/fight-screen';
import type { CObject } from '../units/c-object';
import type { PetObject } from '../units/pet-object';
import { enterAlone, enterAsTeam } from './entrance';
import { FF } from './ff';
import * as fighters from './fighters';
import { loadEffects } from './preload';

const BETWEEN_PLAYERS = 2;
const AGAINST_MONSTERS = 1;

/** Names of roots: the resident field of the main line, and the interface. */
const RESIDENT = 'ff';
const INTERFACE = 'Canvas';

/** Starts every fight outside the main line: it hands over a paused field, and the mode lets it run. */
class FFManage {
  readonly #onStage = new Set<FF>();
  #hidResident = false;

  readonly loadRole = fighters.loadRole;
  readonly loadPet = fighters.loadPet;
  readonly loadMonster = fighters.loadMonster;
  readonly loadIRole = fighters.loadIRole;
  readonly loadIPet = fighters.loadIPet;
  readonly createSkill = fighters.createSkill;
  readonly createAttr = fighters.createAttr;
  readonly createBuff = fighters.createBuff;
  readonly createBuff1 = fighters.createBuff1;
  readonly getSoulBuffs = fighters.getSoulBuffs;

  /** Replays what the server has decided; its winner cannot fall. */
  load(
    record: FightRecord,
    countdown = 3,
    loaded?: (field: FF) => void,
    path = 'fight/jjcFight',
  ): Promise<FF> {
    return this.#open(path, async (field, reveal) => {
      const { leftFights = [], rightFights = [], dtMill = 0 } = record;
      const divisor = this.getPVPrectify(leftFights, rightFights);
      field.fType = divisor === -1 ? AGAINST_MONSTERS : BETWEEN_PLAYERS;
      field.setRecord(record);
      const usedDivisor = divisor === -1 ? undefined : divisor;
      const left: CObject[] = [];
      for (const fighter of leftFights)
        left.push(await this.#loadFighter(field, fighter, usedDivisor, false));
      const right: CObject[] = [];
      for (const fighter of rightFights) {
        if (fighter.role_type) {
          right.push(await this.#loadFighter(field, fighter, usedDivisor, true));
          continue;
        }
        const monster = await this.loadMonster(field, fighter);
        fighter.fightScore = similarScore(leftFights[0]);
        if (monster) right.push(monster);
      }
      const effects = loadEffects(field, [...left, ...right]);
      for (const unit of left) enterAlone(unit);
      for (const unit of right) enterAlone(unit, true);
      this.#takeStage(field);
      field.setAB(left[0]!, left, right);
      lendBars(field);
      game.scene.addChild(field.node);
      reveal();
      for (const screen of screensOf(field)) screen.setFightData?.(leftFights, rightFights);
      loaded?.(field);
      await field.wait(1);
      if (countdown > 0) await field.startFFCountDown(countdown);
      await effects;
      await field.showFFStartTips();
      start(field, [...left, ...right], dtMill);
      return field;
    });
  }

  /** The own hero alone; the mode brings the monsters. `isUnwanted` may still call the fight off. */
  loadPve(path: string): Promise<FF>;
  loadPve(path: string, countdown: number): Promise<FF>;
  loadPve(path: string, countdown: number, isUnwanted?: (field: FF) => unknown): Promise<FF | undefined>;
  loadPve(path: string, _countdown = 5, isUnwanted?: (field: FF) => unknown): Promise<FF | undefined> {
    return this.#open(path, async (field, reveal) => {
      field.fType = AGAINST_MONSTERS;
      const hero = await this.loadIRole(field);
      join(hero, await this.loadIPet());
      const effects = loadEffects(field, [hero]);
      enterAlone(hero);
      field.setAB(hero, [hero], []);
      lendBars(field);
      this.#takeStage(field);
      if ((await isUnwanted?.(field)) === true) {
        field.node.destroy();
        return undefined;
      }
      game.scene.addChild(field.node);
      reveal();
      await effects;
      return field;
    });
  }

  /**
   * Up to three players; the mode brings the monsters. The fight is played on the client of each member, and is the same
   * on all of them if the monsters come at the same moments and places. With a record, the server has decided it.
   */
  loadTeamPve(
    path: string,
    members: readonly FighterRecord[],
    _countdown = 5,
    record?: FightRecord,
  ): Promise<FF> {
    return this.#open(path, async (field, reveal) => {
      field.fType = record ? AGAINST_MONSTERS : BETWEEN_PLAYERS;
      if (record) field.setRecord(record);
      const team: CObject[] = [];
      for (const member of members) team.push(await this.#loadFighter(field, member, undefined, false));
      const effects = loadEffects(field, team);
      enterAsTeam(team);
      this.#takeStage(field);
      const own = team.find(({ rid }) => rid === playerData.getPlayerId());
      field.setAB(own ?? team[0]!, team, []);
      for (const { statsView } of team) if (statsView?.buffBar) statsView.buffBar.active = false;
      game.scene.addChild(field.node);
      reveal();
      await field.wait(1);
      await effects;
      await field.showFFStartTips();
      start(field, team, record?.dtMill ?? 0);
      return field;
    });
  }

  /** Shows the short overlay until the field is there. Of a load that fails nothing stays. */
  async #open<T>(path: string, fill: (field: FF, reveal: () => void) => Promise<T>): Promise<T> {
    const { viewManage } = ports;
    let field: FF | undefined;
    let isCovered = true;
    const reveal = () => {
      if (isCovered) viewManage.endShortLoad();
      isCovered = false;
    };
    viewManage.startShortLoad();
    try {
      field = await this.loadFF(path);
      return await fill(field, reveal);
    } catch (error) {
      field?.node.destroy();
      throw error;
    } finally {
      reveal();
    }
  }

  async loadFF(path: string): Promise<FF> {
    const prefab = await resources.load('prefab', path);
    if (prefab instanceof Error) {
      CCError('载入战斗失败', path, prefab);
      throw prefab;
    }
    const node = instanceOf(prefab);
    return node.getComponent(FF)!;
  }

  async #loadFighter(
    field: FF,
    fighter: FighterRecord,
    divisor: number | undefined,
    isRight: boolean,
  ): Promise<CObject> {
    const unit = await this.loadRole(field, fighter, divisor, isRight);
    join(unit, await this.loadPet(fighter));
    return unit;
  }

  /** -1 as soon as a monster takes part. */
  getPVPrectify(left: readonly FighterRecord[], right: readonly FighterRecord[]): number {
    const all = [...left, ...right];
    if (all.some(({ role_type }) => !role_type)) return -1;
    const highest = Math.max(0, ...all.map(({ fightScore }) => Number(fightScore ?? 0)));
    return sysData.sysHero?.getPVPrectify(highest) ?? 0;
  }

  setFightBattleSpeedUp(field?: FF | null): void {
    field?.setTimeScleX(playerData.fightTimeXIndex);
  }

  // Roots of the scene

  /** Until the field ends, it alone is to be seen. The next fight may be there before the last one has gone. */
  #takeStage(field: FF): void {
    this.#hidResident = this.hideFF() || this.#hidResident;
    this.hideCanvas();
    this.#onStage.add(field);
    field._onDestroy = () => {
      this.#onStage.delete(field);
      if ([...this.#onStage].some(({ valid }) => valid)) return;
      this.showCanvas();
      if (this.#hidResident) this.showFF();
      this.#hidResident = false;
    };
  }

  /** True when it was to be seen until now. */
  hideFF(): boolean {
    return setActive(RESIDENT, false);
  }

  showFF(): boolean {
    return setActive(RESIDENT, true);
  }

  hideCanvas(): void {
    setActive(INTERFACE, false);
  }

  showCanvas(): void {
    setActive(INTERFACE, true);
  }

  getFF(): Node | null {
    return game.scene.child(RESIDENT);
  }

  /** The resident field goes on unseen. */
  _hideFF(): true {
    this.openCamera(false);
    return true;
  }

  _showFF(): true {
    this.openCamera(true);
    return true;
  }

  openCamera(on: boolean): void {
    const node = this.getFF();
    if (node?.valid) node.getComponent(FF)?.setHot(on);
  }
}

function join(unit: CObject, pet: PetObject | null): void {
  unit.pet = pet;
  if (pet) pet.cobject = unit;
}

const screensOf = (field: FF): FightScreen[] => field.node.getComponentsInChildren(FightScreen);

/** Last, when all buffs are laid: how long things took to load must show neither in the dice nor in the places. */
function start(field: FF, units: readonly CObject[], seed: number): void {
  for (const { pet } of units) pet?.settle();
  field.seed(seed);
}

/** The screens over the field show the skills and buffs of the main unit. */
function lendBars({ node, main }: FF): void {
  for (const { skillView, myBuffNode, buffTips } of node.getComponentsInChildren(FightScreen)) {
    const { statsView } = main!;
    if (myBuffNode && statsView?.buffBar) {
      statsView.buffItemTemp = myBuffNode.children[0] ?? null;
      if (statsView.buffItemTemp) statsView.buffItemTemp.active = false;
      statsView.buffTips = buffTips;
      statsView.buffBar = myBuffNode;
    }
    skillView?.setSkills(main!.skills ?? []);
  }
}

/** A monster has none of its own: some 10 % above or below its opponent's. */
function similarScore(opponent: FighterRecord | undefined): string {
  const score = Number(opponent?.fightScore ?? 0);
  return String(score + Math.floor((application.random() * 0.2 - 0.1) * score));
}

function setActive(root: string, active: boolean): boolean {
  const node = game.scene.child(root);
  if (!node || node.active === active) return false;
  node.active = active;
  return true;
}

export const ffManage = new FFManage();
