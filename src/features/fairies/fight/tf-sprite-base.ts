import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional } from '#engine/refs';
import type { Vec2 } from '#engine/vec3';
import { TFFightTermMgr, TFTermEffectId } from '../state/tf-fight-term-mgr';
import type { HitExtra } from './buffs';
import { currentFight } from './current-fight';

/** Whoever fights on the field, fairy or monster. */
export abstract class TFSpriteBase extends Component {
  /** Where shots aim at. */
  nodeHitPoint = optional(Node);
  speed = 0;
  /** Seconds between two uses of the skill. */
  atkSpd = 0;
  hp = 0;
  maxHp = 0;
  shield = 0;
  maxShield = 0;
  /** For whoever beats it. */
  exp = 0;
  atkRange = 0;
  /** How far it reaches around the point where it is hit. */
  body = 26;

  getHitPointOffset(): Vec2 {
    const { x = 0, y = 0 } = this.nodeHitPoint ?? {};
    return { x, y };
  }

  getHitPoint(): Vec2 {
    const { x, y } = this.getHitPointOffset();
    return { x: this.node.x + x, y: this.node.y + y };
  }

  abstract getId(): number;

  isMonster(): boolean {
    return false;
  }

  isBoss(): boolean {
    return false;
  }

  getHp(): number {
    return this.hp;
  }

  getMaxHp(): number {
    return this.maxHp;
  }

  getShield(): number {
    return this.shield;
  }

  getMaxShield(): number {
    return this.maxShield;
  }

  getSpeeUp(): number {
    return currentFight()?.getPlayTime() ?? 1;
  }

  /** The fraction by which it is hurt more. */
  getHurtAddPercent(): number {
    return 0;
  }

  isDie(): boolean {
    return this.hp <= 0;
  }

  onAttack(_id: number, _targetId: number): void {}

  onAssist(_id: number, _targetIds: readonly number[]): void {}

  /** Who is dead cannot die again: its wave would count it twice. */
  onHit(damage: number, _attackerId: number, _extra?: HitExtra): void {
    if (this.isDie()) return;
    const through = Math.max(0, damage - this.shield);
    this.shield = Math.max(0, this.shield - damage);
    this.hp = Math.max(0, this.hp - through);
    this.changed();
    if (this.isDie()) this.onDie();
  }

  onHeal(amount: number, _healerId: number): void {
    this.hp = Math.min(this.maxHp, this.hp + amount);
    this.changed();
  }

  onShield(amount: number, _giverId: number): void {
    this.shield = Math.min(this.maxShield, this.shield + amount);
    this.changed();
  }

  onDie(): void {
    const more = this.isMonster()
      ? TFFightTermMgr.instance.getTermEffect(TFTermEffectId.exp_percent, 0, true)
      : 0;
    currentFight()?.onDie(this.getId(), this.exp * (1 + more), this.isMonster());
  }

  onRevive(ratio = 1): void {
    this.hp = this.maxHp * ratio;
    this.changed();
    currentFight()?.onRevive(this.getId());
  }

  /** Health or shield. */
  protected changed(): void {}
}
