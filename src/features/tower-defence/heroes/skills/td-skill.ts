import { Component } from '#engine/component';
import { instantiate } from '#engine/prefab';
import { componentClass } from '#engine/registry';
import type { Vec2 } from '#engine/vec3';
import { getDis2 } from '#state/utils';
import type { TDSkillRow } from '../../rows';
import { damageOf } from '../../run/damage';
import { share } from '../../run/shares';
import type { TDMonsterCtrl } from '../../run/td-monster-ctrl';
import { TDBuff106 } from '../buffs/hero-buffs';
import { playOn, TDEffect } from '../td-effect';
import type { TDHeroCtrl } from '../td-hero-ctrl';
import type { TDSkillRes } from '../td-skill-res';

const WHOLE = 100_000;

/** Degrees between a shot and those that come with it by luck. */
const ASIDE = 8;

/** An attack of a pet. Which class it has says the `key` of its row. By itself it strikes one monster. */
export class TDSkill extends Component {
  heroCtrl!: TDHeroCtrl;
  skillRef!: TDSkillRow;
  /** Attacks of the pet, and seconds of the run, since those that count them were last ready. */
  hitCount = 0;
  skillTime = 0;

  /** Nothing when there is no such class. */
  static addSkill(heroCtrl: TDHeroCtrl, skillRef: TDSkillRow): TDSkill | undefined {
    const Kind = componentClass(`TDSkill${skillRef.key}`) as (new () => TDSkill) | undefined;
    return Kind && Object.assign(heroCtrl.node.addComponent(Kind), { heroCtrl, skillRef });
  }

  /** The damage of a hit. */
  static skillHit({ hurt = WHOLE }: TDSkillRow, hero: TDHeroCtrl, monster: TDMonsterCtrl): number {
    return damageOf(hero, monster, share(hurt), true);
  }

  /** Whether it can be used now. Asking uses that up. */
  skillOK(): boolean {
    return true;
  }

  /** False when there was nobody to attack. */
  useSkill(): boolean {
    const target = this.heroCtrl.findRightEnemy();
    if (!target) return false;
    this.heroCtrl.playAnim('attack');
    this.playHitEffect(target);
    this.hitEnemy(target);
    return true;
  }

  protected shoot(): boolean {
    const target = this.heroCtrl.findRightEnemy();
    if (!target) return false;
    this.heroCtrl.playAnim('attack');
    this.effectFly(target);
    return true;
  }

  /** The pet has attacked, with whichever skill. */
  countHit(): void {
    this.hitCount++;
  }

  override update(dt: number): void {
    const { pause, timeScale } = this.heroCtrl.gameCtrl;
    if (!pause) this.pass(dt * timeScale);
  }

  protected pass(seconds: number): void {
    this.skillTime += seconds;
  }

  hitEnemy(monster: TDMonsterCtrl, multiplier = 1): void {
    monster.subHP(this.getSkillHp(monster) * multiplier, this.heroCtrl);
  }

  getNormalHp(monster: TDMonsterCtrl, multiplier = 1): number {
    return damageOf(this.heroCtrl, monster, share(this.skillRef.hurt ?? WHOLE) * multiplier);
  }

  getSkillHp(monster: TDMonsterCtrl): number {
    return TDSkill.skillHit(this.skillRef, this.heroCtrl, monster);
  }

  subHP(row: TDSkillRow, hero: TDHeroCtrl, monster: TDMonsterCtrl): void {
    monster.subHP(TDSkill.skillHit(row, hero, monster), hero);
  }

  /** Other monsters within a distance, at most so many. */
  findRound(monster: TDMonsterCtrl, distance: number, most: number): TDMonsterCtrl[] {
    const isNear = (other: TDMonsterCtrl) =>
      other !== monster && other.hp > 0 && getDis2(other.node, monster.node) <= distance ** 2;
    return this.heroCtrl.gameCtrl.monsters.filter(isNear).slice(0, most);
  }

  // What shows

  protected get res(): TDSkillRes | undefined {
    return this.heroCtrl.heroRes?.getSkillResById(this.skillRef.id);
  }

  /** Shoots at a monster; by luck others fly beside. */
  effectFly(target: TDMonsterCtrl): void {
    const aim = middleOf(target);
    this.effectFly2(aim);
    const more = this.getComponent(TDBuff106)?.getResult();
    for (let i = 1; more && i <= more.count; i++) {
      this.effectFly2(this.turned(aim, i % 2 ? ASIDE * i : -ASIDE * i), more.damage);
    }
  }

  /** Shoots at a point of the field. */
  effectFly2(point: Readonly<Vec2>, damage = 1): void {
    const { res, heroCtrl } = this;
    if (!res?.attackEffect) return;
    const { hpPanel } = heroCtrl.gameCtrl;
    const node = instantiate(res.attackEffect);
    node.setScale(res.bscale);
    const { x, y } = heroCtrl.shotPlace;
    node.setPosition(x, y);
    hpPanel.addChild(node);
    const shot = node.addComponent(TDEffect);
    shot.init(this);
    Object.assign(shot, { damage, hitEffect: res.attackEffect1, hscale: res.hscale });
    shot.hitEnemy = monster => this.hitEnemy(monster, damage);
    heroCtrl.lookTo(shot.fire(point));
  }

  /** A point turned about the pet, counter-clockwise. */
  protected turned(point: Readonly<Vec2>, degrees: number): Vec2 {
    const { x, y } = this.heroCtrl.shotPlace;
    const angle = (degrees * Math.PI) / 180;
    const [dx, dy] = [point.x - x, point.y - y];
    return {
      x: x + dx * Math.cos(angle) - dy * Math.sin(angle),
      y: y + dx * Math.sin(angle) + dy * Math.cos(angle),
    };
  }

  playHitEffect(monster: TDMonsterCtrl): void {
    const { res } = this;
    playOn(monster, res?.attackEffect1 ?? null, res?.hscale ?? 1, this.heroCtrl.gameCtrl.hpPanel);
  }

  playEffect3(monster: TDMonsterCtrl): void {
    const { res } = this;
    playOn(monster, res?.attackEffect2 ?? null, res?.yscale ?? 1, this.heroCtrl.gameCtrl.hpPanel);
  }
}

export const middleOf = ({ node, height }: TDMonsterCtrl): Vec2 => ({ x: node.x, y: node.y + height / 2 });
