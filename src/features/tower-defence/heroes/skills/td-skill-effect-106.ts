/*
 * Runs a patch of ground that strikes the monsters inside a square at each pulse. `init` must come
 * before the first `update`, which counts in seconds of the run and stands still during a pause.
 * When the time is up, those still inside may be stunned and the node is destroyed; it also goes,
 * without a stun, once the pet is no longer valid.
 */
import { Component } from '#engine/component';
import { ModelView } from '#engine/motion/model';
import type { TDSkillRow } from '../../rows';
import type { TDMonsterCtrl } from '../../run/td-monster-ctrl';
import { TDBuffType } from '../buffs/td-buff';
import type { TDHeroCtrl } from '../td-hero-ctrl';
import { TDSkill } from './td-skill';

/** Seconds for which a pulse slows down. */
const SLOW = 0.5;

/** A piece of ground that hurts whoever walks over it. `addAttr1`: [, seconds, pulse, half its side, slow, stun]. */
export class TDSkillEffect106 extends Component {
  heroCtrl!: TDHeroCtrl;
  skillRef!: TDSkillRow;
  /** Seconds of the run that are left. */
  time = -1;
  dtTime = 0;
  spine: ModelView | null = null;

  override onLoad(): void {
    this.spine = this.node.getComponentInChildren(ModelView);
  }

  init(heroCtrl: TDHeroCtrl, skillRef: TDSkillRow): void {
    this.heroCtrl = heroCtrl;
    this.skillRef = skillRef;
    this.time = skillRef.addAttr1[1] ?? 0;
  }

  override update(dt: number): void {
    if (!this.heroCtrl.valid) {
      this.node.destroy();
      return;
    }
    const { pause, timeScale } = this.heroCtrl.gameCtrl;
    if (pause) return;
    const seconds = dt * timeScale;
    // A time that starts at 0 or less is not counted down, so such a patch stays as long as its
    // pet is valid.
    if (this.time > 0) {
      this.time -= seconds;
      if (this.time <= 0) {
        this.exitHit();
        this.node.destroy();
        return;
      }
    }
    this.dtTime += seconds;
    // The clock must exceed the interval, so with an interval of 0 every step that takes time
    // strikes.
    if (this.dtTime <= (this.skillRef.addAttr1[2] ?? 0)) return;
    this.dtTime = 0;
    this.hitEnemy();
  }

  hitEnemy(): void {
    const { heroCtrl, skillRef } = this;
    const slow = skillRef.addAttr1[4] ?? 0;
    this.spine?.clips.play('play');
    for (const monster of this.findRoundEnemys()) {
      monster.subHP(TDSkill.skillHit(skillRef, heroCtrl, monster), heroCtrl);
      // In the layout of TDBuff100 the 1 is the cap, which holds the slowing to one layer.
      if (slow > 0) monster.addBuff(heroCtrl, TDBuffType.ATTACK_SLOW, [0, slow, 1, SLOW]);
    }
  }

  findRoundEnemys(): TDMonsterCtrl[] {
    const { x, y } = this.node;
    const half = this.skillRef.addAttr1[3] ?? 0;
    // The filter makes a new list, so the loops over it are not upset if a strike changes
    // `monsters`. A half of 50 covers less than 50 to each side.
    return this.heroCtrl.gameCtrl.monsters.filter(
      ({ node }) => Math.abs(node.x - x) < half && Math.abs(node.y - y) < half,
    );
  }

  exitHit(): void {
    const stun = this.skillRef.addAttr1[5] ?? 0;
    if (stun <= 0) return;
    for (const monster of this.findRoundEnemys()) {
      monster.addBuff(this.heroCtrl, TDBuffType.ATTACK_STUN, [0, stun]);
    }
  }
}
