/*
 * Keeps a health bar over the head of a monster. The place is followed in every frame, while
 * health and time change only when updateHp or updateTime is called.
 */
import { Component } from '#engine/component';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ProgressBar } from '#engine/ui/progress-bar';
import { changeNumToK, timeConvert } from '#state/utils';
import type { TDMonsterCtrl } from '../run/td-monster-ctrl';

/** Follows a monster. */
export class TDHpBar extends Component {
  hpNode = ref(ProgressBar);
  hp = optional(Label);
  /** What is left of the time of a boss or an elite. */
  time = optional(Label);
  monsterCtrl: TDMonsterCtrl | null = null;

  init(monster: TDMonsterCtrl): void {
    this.monsterCtrl = monster;
    // Places it at once, without waiting for the next frame.
    this.lateUpdate();
    this.updateHp();
  }

  override lateUpdate(): void {
    const monster = this.monsterCtrl;
    // When the monster is gone, the bar stays where it was last.
    if (!monster?.valid) return;
    this.node.setPosition(monster.node.x, monster.node.y + monster.height);
  }

  updateHp(): void {
    const { hp = 0, maxHp = 1 } = this.monsterCtrl ?? {};
    // 30 of 120 fills a quarter; without a monster the bar is empty.
    this.hpNode.progress = hp / maxHp;
    if (this.hp) this.hp.text = changeNumToK(hp, 0);
  }

  updateTime(seconds: number): void {
    if (this.time) this.time.text = timeConvert(seconds, false);
  }
}
