/*
 * Seven attacks that a pet uses by chance. `skillOK` rolls anew on every call, so asking twice
 * gives two chances; `useSkill` then attacks, and those written here return false when the pet has
 * no target. The rest of `addAttr1` after the chance means something different to each class. Some
 * strike at once or through shots, one keeps pulsing from `pass`, and one leaves a burning area
 * that works on its own.
 */
import { instantiate } from '#engine/prefab';
import { hits } from '#state/utils';
import { share } from '../../run/shares';
import type { TDMonsterCtrl } from '../../run/td-monster-ctrl';
import { middleOf, TDSkill } from './td-skill';
import { TDSkillEffect106 } from './td-skill-effect-106';
import { TDSkill2, TDSkill3, TDSkill5, tellMissing } from './usual-skills';

// Each is used by luck: `addAttr1` begins with the chance.

const hasLuck = ({ skillRef }: TDSkill) => hits(skillRef.addAttr1[0] ?? 0);

/** One strong shot. */
export class TDSkill101 extends TDSkill {
  override skillOK(): boolean {
    return hasLuck(this);
  }

  override useSkill(): boolean {
    return this.shoot();
  }
}

/** The same damage for a monster and those around it. */
export class TDSkill102 extends TDSkill2 {
  override skillOK(): boolean {
    return hasLuck(this);
  }

  override hitEnemy(monster: TDMonsterCtrl, multiplier = 1): void {
    const [, , distance = 0, most = 0] = this.skillRef.addAttr1;
    // Worked out once, against the monster that was hit. Those around it lose the same number,
    // whatever their own defence would have made of it.
    const damage = this.getNormalHp(monster, multiplier);
    for (const each of [monster, ...this.findRound(monster, distance, most)]) {
      this.playHitEffect(each);
      each.subHP(damage, this.heroCtrl);
    }
  }
}

/** Strikes all that are near. */
export class TDSkill103 extends TDSkill3 {
  override skillOK(): boolean {
    return hasLuck(this);
  }

  protected override strike(monster: TDMonsterCtrl): void {
    this.playHitEffect(monster);
    super.strike(monster);
  }
}

/** A fan of shots: how many more than one, and the degrees between them. */
export class TDSkill104 extends TDSkill {
  override skillOK(): boolean {
    return hasLuck(this);
  }

  override useSkill(): boolean {
    const target = this.heroCtrl.findRightEnemy();
    if (!target) return false;
    this.heroCtrl.playAnim('attack');
    const aim = middleOf(target);
    // The fan goes straight to `effectFly2`, because `effectFly` could add the lucky side shots of
    // TDBuff106 to it.
    this.effectFly2(aim);
    const [, more = 0, step = 0] = this.skillRef.addAttr1;
    for (let k = 1; k <= more; k++) {
      // Odd shots turn counter-clockwise and even ones clockwise, each by k halves of the step:
      // with a step of 10 they leave at 5, -10 and 15 degrees from the aim.
      this.effectFly2(this.turned(aim, ((k % 2 ? 1 : -1) * step * k) / 2));
    }
    return true;
  }
}

/** Goes on for some seconds and strikes all that are near at each pulse. */
export class TDSkill105 extends TDSkill {
  time105 = 0;
  _tempHit = 0;

  override skillOK(): boolean {
    return hasLuck(this);
  }

  override useSkill(): boolean {
    if (!this.heroCtrl.findRightEnemy()) return false;
    // Nothing is struck yet. This only starts the clock, and `pass` does the damage; the flag set
    // below stays on until that clock runs out.
    this.time105 = this.skillRef.addAttr1[1] ?? 0;
    this.heroCtrl.attackDt2 = true;
    return true;
  }

  protected override pass(seconds: number): void {
    super.pass(seconds);
    if (this.time105 <= 0) return;
    this.time105 -= seconds;
    if (this.time105 <= 0) {
      this.time105 = 0;
      this.heroCtrl.attackDt2 = false;
    }
    // The step that ends the time still gets here, so a last pulse can fall due in it. What is
    // left on this clock carries over to the next use.
    this._tempHit += seconds;
    if (this._tempHit < (this.skillRef.addAttr1[2] ?? 0)) return;
    this._tempHit = 0;
    this.#pulse();
  }

  #pulse(): void {
    const { heroCtrl, skillRef } = this;
    const targets = heroCtrl.findRoundEnemys();
    if (!targets[0]) return;
    heroCtrl.playAnim('attack');
    this.playEffect3(targets[0]);
    for (const monster of targets) {
      // The fourth entry scales the usual hit down or up for a single pulse, and the result is
      // rounded down before it is taken off.
      const damage = TDSkill.skillHit(skillRef, heroCtrl, monster) * share(skillRef.addAttr1[3] ?? 0);
      monster.subHP(Math.floor(damage), heroCtrl);
    }
  }
}

/** Sets the ground under a monster on fire. */
export class TDSkill106 extends TDSkill {
  override skillOK(): boolean {
    return hasLuck(this);
  }

  override useSkill(): boolean {
    const { heroCtrl, res, skillRef } = this;
    const target = heroCtrl.findRightEnemy();
    if (!target) return false;
    if (!res) {
      tellMissing(this);
      return false;
    }
    // Without a prefab the skill still counts as used, though no area appears and nobody is hurt.
    if (!res.attackEffect2) return true;
    const area = instantiate(res.attackEffect2);
    area.setScale(res.yscale);
    area.setPosition(target.node.x, target.node.y);
    heroCtrl.gameCtrl.spikes.addChild(area);
    // `init` has to follow at once, since the area's `update` reads the pet without checking that
    // it is set.
    area.addComponent(TDSkillEffect106).init(heroCtrl, skillRef);
    return true;
  }
}

/** Lets something fall on a monster, which also hurts those around. */
export class TDSkill107 extends TDSkill5 {
  protected override readonly area = 1;

  override skillOK(): boolean {
    return hasLuck(this);
  }
}
