import { instantiate } from '#engine/prefab';
import { CCWarn } from '#startup/cc-log';
import type { TDMonsterCtrl } from '../../run/td-monster-ctrl';
import { TDSkillSpineFinish } from '../td-skill-spine-finish';
import { TDSkill } from './td-skill';

/** One shot at one monster. */
export class TDSkill1 extends TDSkill {
  override useSkill(): boolean {
    return this.shoot();
  }

  override hitEnemy(monster: TDMonsterCtrl, multiplier = 1): void {
    monster.subHP(this.getNormalHp(monster, multiplier), this.heroCtrl);
  }
}

/** Its shot also hurts those around: `addAttr1` begins with how far and how many. */
export class TDSkill2 extends TDSkill1 {
  override hitEnemy(monster: TDMonsterCtrl, multiplier = 1): void {
    const [distance = 0, most = 0] = this.skillRef.addAttr1;
    for (const each of [monster, ...this.findRound(monster, distance, most)]) {
      each.subHP(this.getNormalHp(each, multiplier), this.heroCtrl);
    }
  }
}

/** Strikes all that are near. */
export class TDSkill3 extends TDSkill {
  override useSkill(): boolean {
    const targets = this.heroCtrl.findRoundEnemys();
    if (!targets[0]) return false;
    this.heroCtrl.playAnim('attack');
    this.playEffect3(targets[0]);
    for (const monster of targets) this.strike(monster);
    return true;
  }

  protected strike(monster: TDMonsterCtrl): void {
    this.subHP(this.skillRef, this.heroCtrl, monster);
  }
}

/** Strikes one monster from where it stands. */
export class TDSkill4 extends TDSkill {}

/** Lets something fall on a monster, which also hurts those around. */
export class TDSkill5 extends TDSkill {
  /** Where in `addAttr1` stands how far it reaches; how many it hits comes after it. */
  protected readonly area: number = 0;

  override useSkill(): boolean {
    const { heroCtrl, res } = this;
    const target = heroCtrl.findRightEnemy();
    if (!target) return false;
    heroCtrl.playAnim('attack');
    if (!res) {
      tellMissing(this);
      return false;
    }
    if (!res.attackEffect2) return true;
    const shown = instantiate(res.attackEffect2);
    shown.setScale(res.yscale);
    shown.setPosition(target.node.x, target.node.y);
    heroCtrl.gameCtrl.hpPanel.addChild(shown);
    shown.addComponent(TDSkillSpineFinish);
    this.hitEnemy(target);
    return true;
  }

  override hitEnemy(monster: TDMonsterCtrl): void {
    const [distance = 0, most = 0] = this.skillRef.addAttr1.slice(this.area);
    for (const each of [monster, ...this.findRound(monster, distance, most)]) {
      each.subHP(this.getNormalHp(each), this.heroCtrl);
      this.playHitEffect(each);
    }
  }
}

export const tellMissing = ({ heroCtrl, skillRef }: TDSkill): void =>
  CCWarn('模型动画没有配置对应技能特效:', heroCtrl.node.name, skillRef.id);
