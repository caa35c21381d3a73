import type { SpriteFrame } from '#engine/asset';
import { loadBundle } from '#engine/bundles';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { instantiate } from '#engine/prefab';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import type { PetRow } from '#features/pets/rows';
import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import { getDis2, hits, setLayer } from '#state/utils';
import type { TDPetRow } from '../rows';
import { share } from '../run/shares';
import type { TDGameCtrl } from '../run/td-game-ctrl';
import { TDBagItem } from '../run/td-game-data';
import { MonsterKind, type TDMonsterCtrl } from '../run/td-monster-ctrl';
import { BUNDLE } from '../views/open';
import { TDBuff108, TDBuff110, TDBuffAttr } from './buffs/attribute-buffs';
import { TDBuff107 } from './buffs/aura';
import { TDBuff103, TDBuff104, TDBuff105 } from './buffs/hero-buffs';
import { type AttrMap, addBuffTo, TDBuffAttrKey } from './buffs/td-buff';
import { TDSkill } from './skills/td-skill';
import type { TDHeroGrid } from './td-hero-grid';
import { TDHeroRes } from './td-hero-res';

/** Skill rows of this type are buffs, and these attack with the sound of the pet. */
const PASSIVE = 4;
const ORDINARY = [1, 2];

/** Seconds of the run after which somebody without a target looks again. */
const LOOK = 0.15;

/** A pet on the stage. */
export class TDHeroCtrl extends Component {
  gameCtrl!: TDGameCtrl;
  tdHeroGrid!: TDHeroGrid;
  pet!: PetRow;
  row!: TDPetRow;
  heroRes: TDHeroRes | null = null;
  heroId = 0;
  _height = 50;
  shadow: Sprite | null = null;
  currentTarget: TDMonsterCtrl | null = null;
  /** Seconds of the run since the last attack. */
  attackDt = 0;
  /** Its seat is being moved. */
  move = false;
  /** A skill that goes on: it begins nothing else. */
  attackDt2 = false;
  skills: TDSkill[] = [];
  orderId = 0;
  /** What its own buffs add up to. */
  myBuffs: AttrMap = new Map();
  /** The attack under way hits harder. */
  isCritical = false;

  init(gameCtrl: TDGameCtrl, grid: TDHeroGrid, pet: PetRow): void {
    this.gameCtrl = gameCtrl;
    this.tdHeroGrid = grid;
    this.pet = pet;
    this.row = grid._configData!;
    this.heroId = pet.id;
    gameCtrl.heroOrderId++;
    this.orderId = gameCtrl.heroOrderId;
    for (const id of this.row.effect) this.#learn(id);
    this.#drawShadow();
    void this.#dress();
  }

  #learn(skillId: number): void {
    const row = sysData.sysTowerDefend.tdSkillConfigMap.get(skillId)!;
    if (row.type !== PASSIVE) {
      const skill = TDSkill.addSkill(this, row);
      if (skill) this.skills.push(skill);
      return;
    }
    const buff = addBuffTo(this.node, this, row.key, row.addAttr2);
    if (buff instanceof TDBuff107) this.gameCtrl.flushAura();
  }

  #drawShadow(): void {
    const { shadow, shadowPrefab } = this.gameCtrl;
    const { quality } = this.pet;
    this.shadow = pictureUnder(this.node, shadow);
    this.shadow.color = sysData.sysPet.getPetQualityColor(quality);
    const ornament = shadowPrefab[quality - 6];
    if (ornament) this.node.insertChild(instantiate(ornament), 0);
  }

  async #dress(): Promise<void> {
    const res = await this.loadRes(this.pet);
    if (!res) return;
    if (!this.valid) {
      res.node.destroy();
      return;
    }
    this.heroRes = res;
    this._height = res.height;
    this.node.addChild(res.node);
    const { clips } = res.spine;
    clips.on('finished', () => this.playAnim('await'), this);
    this.playAnim('await');
  }

  async loadRes({ modle }: PetRow): Promise<TDHeroRes | null> {
    const bundle = await loadBundle(BUNDLE);
    if (bundle instanceof Error) {
      CCError('loadBundle error : ', BUNDLE, bundle);
      return null;
    }
    const path = `pet/${modle}`;
    const prefab = await bundle.load('prefab', path);
    if (prefab instanceof Error) {
      CCError('load error : ', path, prefab);
      return null;
    }
    const node = instantiate(prefab);
    if (this.valid) setLayer(node, this.node);
    return node.getComponent(TDHeroRes);
  }

  playAnim(name: 'attack' | 'await'): void {
    this.heroRes?.spine.clips.play(name);
  }

  lookTo(isRight: boolean): void {
    const figure = this.heroRes?.spine.node;
    if (figure && isRight !== figure.scaleX > 0) figure.setScale(-figure.scaleX, figure.scaleY);
  }

  /** Where it stands in the field. */
  get place(): Vec2 {
    const { node } = this.tdHeroGrid;
    return { x: node.x + this.node.x, y: node.y + this.node.y };
  }

  /** From where its shots fly. */
  get shotPlace(): Vec2 {
    const { x, y } = this.place;
    return { x, y: y + this._height / 2 };
  }

  // Attributes

  /** All that raises an attribute: its own buffs, those of its seat, and those of all. */
  raised(key: number): number {
    const maps = [this.myBuffs, this.tdHeroGrid.myBuffs, this.gameCtrl.myBuffs];
    return maps.reduce((sum, map) => sum + (map.get(key) ?? 0), 0);
  }

  /** A buff that has just ended is still there until the next frame. */
  flushBuff(): void {
    this.scheduleOnce(this.#sumUp);
  }

  #sumUp = (): void => {
    this.myBuffs = new Map();
    for (const buff of this.node.getComponents(TDBuffAttr)) buff.getAttr(this.myBuffs);
  };

  // Attacks

  override update(dt: number): void {
    const { gameCtrl } = this;
    if (!gameCtrl || gameCtrl.pause || this.attackDt2) return;
    this.attackDt += dt * gameCtrl.timeScale;
    const interval = 1 / (this.row.spd * (1 + share(this.raised(TDBuffAttrKey.SPEED))));
    if (this.attackDt < interval) return;
    this.attackDt = this.attack() ? 0 : interval - LOOK;
  }

  /** Bosses first, then elites, then whom it has attacked before. */
  findRightEnemy(): TDMonsterCtrl | null {
    const near = this.findRoundEnemys();
    const { currentTarget: last } = this;
    this.currentTarget =
      near.find(({ type }) => type === MonsterKind.boss) ??
      near.findLast(({ type }) => type === MonsterKind.elite) ??
      (last && near.includes(last) ? last : near[0]) ??
      null;
    return this.currentTarget;
  }

  /** All within its reach, which is measured from its seat. */
  findRoundEnemys(): TDMonsterCtrl[] {
    const { node, attackRange2 } = this.tdHeroGrid;
    return this.gameCtrl.monsters.filter(monster => getDis2(node, monster.node) <= attackRange2);
  }

  /** The first that is ready; those that it has learnt last are asked first. */
  findRightSkill(): TDSkill | undefined {
    return this.skills.findLast(skill => skill.skillOK());
  }

  /** True when it has attacked. */
  attack(): boolean {
    // Asking a skill whether it is ready uses that up.
    if (!this.heroRes || !this.findRightEnemy()) return false;
    const counters = this.node.getComponents(TDBuff103);
    this.isCritical = counters.some(buff => buff.isDue) || hits(this.raised(TDBuffAttrKey.CRIT));
    const skill = this.findRightSkill();
    if (!skill?.useSkill()) return false;
    this.buff104();
    this.buff108();
    for (const buff of counters) buff.countHit();
    for (const each of this.skills) each.countHit();
    this.#sound(skill);
    return true;
  }

  #sound({ skillRef }: TDSkill): void {
    const isOrdinary = ORDINARY.includes(skillRef.type);
    const name = isOrdinary ? this.row.sound : skillRef.sound;
    if (!name || name === '0') return;
    this.gameCtrl.sounds.play(`sound/${name}`, isOrdinary ? 0.5 : 1);
  }

  buff104(): void {
    for (const buff of this.node.getComponents(TDBuff104)) {
      if (!(buff instanceof TDBuff105)) this.#win(buff.getCoin());
    }
  }

  /** A pet has been summoned. */
  buff105(): void {
    for (const buff of this.node.getComponents(TDBuff105)) this.#win(buff.getCoin());
  }

  #win(coins: number): void {
    if (coins > 0) this.gameCtrl.addCoinCB?.([TDBagItem.SUMMON_COINS, coins]);
  }

  buff108(): void {
    for (const buff of this.node.getComponents(TDBuff108)) buff.execute();
    for (const buff of this.node.getComponents(TDBuff110)) buff.execute();
  }
}

function pictureUnder(parent: Node, frame: SpriteFrame): Sprite {
  const node = new Node('shadow');
  node.setSize(frame.width, frame.height);
  parent.insertChild(node, 0);
  return node.addComponent(Sprite, { frame });
}
