import { application } from '#engine/application';
import { Component } from '#engine/component';
import { optional } from '#engine/refs';
import { Sprite } from '#engine/ui/sprite';
import type { Vec2 } from '#engine/vec3';
import type { TFSpriteData } from '../state/tf-sprite-data';
import type { HitExtra } from './buffs';
import { currentFight } from './current-fight';
import type { TFBulletType } from './skills';
import { TFBulletMgr } from './tf-bullet-mgr';
import type { TFSpriteBase } from './tf-sprite-base';

const DEGREES = 180 / Math.PI;
/** How often, and how much harder, shots strike by luck; and those of an attack that a term makes critical. */
const Luck = { chance: 0.1, factor: 1.5 };
const FLAGGED = 3;

export interface Launch {
  launchId: number;
  info: TFSpriteData;
  /** Attack of the fairy in this moment. */
  atk: number;
  isCritical?: boolean;
}

/** A shot on its way. What it touches on the way is for each kind to say. */
export abstract class TFBullet extends Component {
  /** Has the colour of who shoots. */
  glow = optional(Sprite);
  bulletType!: TFBulletType;
  launchId = 0;
  info!: TFSpriteData;
  atk = 0;
  isHit = false;
  /** Seconds of the fight. */
  flyingTime = 0;
  timeout = 2;
  speed = 0;
  /** Of what it strikes, around its middle. */
  radius = 20;
  #isCritical = false;
  #vec: Vec2 = { x: 1, y: 0 };
  /** Monsters that it touches now. */
  readonly inArea = new Set<number>();

  initBullet({ launchId, info, atk, isCritical = false }: Launch): void {
    this.launchId = launchId;
    this.info = info;
    this.atk = atk;
    this.isHit = false;
    this.flyingTime = 0;
    this.#isCritical = isCritical;
    this.inArea.clear();
    if (this.glow) this.glow.color = info.cfg.color;
  }

  setSpeed(speed: number): void {
    this.speed = speed;
  }

  setRadian(radian: number): void {
    this.#vec = { x: Math.cos(radian), y: Math.sin(radian) };
    this.node.angle = radian * DEGREES;
  }

  get isFlying(): boolean {
    const fight = currentFight();
    return !!this.node.parent && !!fight && !fight.getIsPause();
  }

  override update(dt: number): void {
    if (!this.isFlying) return;
    this.fly(dt * currentFight()!.getPlayTime());
    if (this.node.parent) this.look();
  }

  /** In seconds of the fight. */
  protected fly(dt: number): void {
    const { node, speed } = this;
    node.setPosition(node.x + this.#vec.x * speed * dt, node.y + this.#vec.y * speed * dt);
    this.flyingTime += dt;
    if (this.flyingTime >= this.timeout) this.onTimeOut();
  }

  onTimeOut(): void {
    this.recycle();
  }

  /** Tells who has come into its reach, and who has left it. */
  protected look(): void {
    for (const monster of currentFight()!.getMonsters()) {
      const id = monster.getId();
      const isTouched = !monster.isDie() && this.reaches(monster);
      if (isTouched === this.inArea.has(id)) continue;
      if (isTouched) {
        this.inArea.add(id);
        this.onEnter(id);
      } else this.inArea.delete(id);
      if (!this.node.parent) return;
    }
  }

  protected reaches(monster: TFSpriteBase): boolean {
    const { x, y } = monster.getHitPoint();
    return Math.hypot(x - this.node.x, y - this.node.y) <= this.radius + monster.body;
  }

  protected onEnter(_id: number): void {}

  getDamage(): { value: number; isCritical: boolean } {
    const isLucky = application.random() < Luck.chance;
    const factor = this.#isCritical ? FLAGGED : isLucky ? Luck.factor : 1;
    return { value: this.atk * factor, isCritical: factor > 1 };
  }

  protected hit(id: number, extra?: HitExtra): void {
    const { value, isCritical } = this.getDamage();
    currentFight()?.onBulletHit(value, this.launchId, id, isCritical, extra);
  }

  protected hitAll(extra?: HitExtra): void {
    for (const id of [...this.inArea]) this.hit(id, extra);
    this.inArea.clear();
  }

  recycle(): void {
    TFBulletMgr.instance?.put(this.node, this.bulletType);
  }
}
