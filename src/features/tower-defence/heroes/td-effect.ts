/*
 * Moves a shot along a fixed line and passes the monsters it meets to a callback. The skill's init
 * gives it a hero and a number of hits, fire sets its direction, and update then moves it and
 * looks for one monster a frame. It ends when its time or its hits run out, or when its hero is
 * gone.
 */
import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import type { Node } from '#engine/node';
import { instantiate, type Prefab } from '#engine/prefab';
import type { Vec2 } from '#engine/vec3';
import { setLayer } from '#state/utils';
import { TDMonsterCtrl } from '../run/td-monster-ctrl';
import { TDBuff109 } from './buffs/hero-buffs';
import type { TDSkill } from './skills/td-skill';
import type { TDHeroCtrl } from './td-hero-ctrl';
import { TDSkillSpineFinish } from './td-skill-spine-finish';

const DEGREES = 180 / Math.PI;

/** Half the width of what can be hit of a monster. */
const REACH = 45;

/** A shot. It flies straight on, and hits whoever stands in its way. */
export class TDEffect extends Component {
  /** Units of the field a second. */
  speed = 1000;
  dx = 0;
  dy = 0;
  /** Seconds of the run. */
  time = 0.5;
  hitEffect: Prefab | null = null;
  hscale = 1;
  heroCtrl: TDHeroCtrl | null = null;
  skill: TDSkill | null = null;
  damage = 1;
  /** Monsters that it can hit. */
  count = 1;
  hitEnemy: ((monster: TDMonsterCtrl) => void) | null = null;
  /**
   * Those already hit. A monster is 90 units wide to a shot, which takes several frames to cross,
   * and would otherwise be hit in each of them.
   */
  readonly _collisionList = new Set<Node>();

  override onLoad(): void {
    this.node.getComponentInChildren(ModelView)?.clips.play('play');
  }

  init(skill: TDSkill): void {
    this.skill = skill;
    this.heroCtrl = skill.heroCtrl;
    this.count = skill.heroCtrl.getComponent(TDBuff109)?.count ?? this.count;
  }

  /** True when it flies to the right. */
  fire(target: Readonly<Vec2>): boolean {
    // The node must already be in its starting place. A target 30 to the right and 40 up gives 0.6
    // and 0.8, a direction of length 1, so that speed alone decides how fast it flies.
    const { node } = this;
    const angle = Math.atan2(target.y - node.y, target.x - node.x);
    this.dx = Math.cos(angle);
    this.dy = Math.sin(angle);
    node.angle = angle * DEGREES;
    return this.dx > 0;
  }

  override update(dt: number): void {
    const { heroCtrl } = this;
    // Without init this also ends the shot in its first frame.
    if (!heroCtrl?.valid) {
      this.node.destroy();
      return;
    }
    const { pause, timeScale } = heroCtrl.gameCtrl;
    if (pause) return;
    // Flight and lifetime both use the scaled seconds, so a faster run does not change the range:
    // at most 1000 * 0.5 = 500 units.
    const seconds = dt * timeScale;
    this.time -= seconds;
    if (this.time <= 0) {
      this.node.destroy();
      return;
    }
    const way = this.speed * seconds;
    this.node.setPosition(this.node.x + this.dx * way, this.node.y + this.dy * way);
    const monster = this.findCollision();
    if (!monster) return;
    // Comes before the hit, because playOn shows nothing on a monster that is no longer valid.
    this.playHitEffect(monster);
    this.hitEnemy?.(monster);
    this.count--;
    if (this.count <= 0) this.node.destroy();
  }

  findCollision(): TDMonsterCtrl | undefined {
    const { x, y } = this.node;
    for (const child of this.heroCtrl!.gameCtrl.spriteNode.children) {
      if (Math.abs(child.x - x) >= REACH || this._collisionList.has(child)) continue;
      const monster = child.getComponent(TDMonsterCtrl);
      if (!monster || monster.hp <= 0) continue;
      const half = monster.height / 2;
      // A monster's y is its foot. With a height of 80 at y 100, it is hit between 100 and 180.
      if (Math.abs(child.y + half - y) >= half) continue;
      this._collisionList.add(child);
      return monster;
    }
    return undefined;
  }

  playHitEffect(monster: TDMonsterCtrl): void {
    const { parent } = this.node;
    // Hung beside the shot and not under it, so the effect outlasts the shot.
    if (parent) playOn(monster, this.hitEffect, this.hscale, parent);
  }
}

/** An effect in the middle of a monster, under a layer that lies over it. */
export function playOn(
  { node, height, valid }: TDMonsterCtrl,
  effect: Prefab | null,
  scale: number,
  layer: Node,
): void {
  if (!effect || !valid) return;
  const shown = instantiate(effect);
  shown.setScale(scale);
  shown.setPosition(node.x, node.y + height / 2);
  layer.addChild(shown);
  setLayer(shown, layer);
  shown.addComponent(TDSkillSpineFinish);
}
