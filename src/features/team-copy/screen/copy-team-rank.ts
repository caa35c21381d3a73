/*
 * Adds up the damage of each unit on side A and redraws the list after each hit, hidden until init
 * is called.
 */
import type { FF } from '#battle/field/ff';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { type Dealt, showDealt } from '#features/copies/fight/damage-rank';
import { RowList } from '#ui/kit/row-list';

/** Who has dealt how much damage, while the fight goes on. The most comes first. */
export class CopyTeamRank extends Component {
  rows = ref(RowList);
  readonly list: Dealt[] = [];

  override onLoad(): void {
    this.node.opacity = 0;
  }

  init({ A }: FF): void {
    this.node.opacity = 255;
    for (const unit of A) {
      const entry = { id: unit.rid, name: unit.myName, hp: 0 };
      // The list and the hit handler share this object, so the sum stays right wherever sorting
      // moves it.
      this.list.push(entry);
      unit.onHitHp = damage => {
        entry.hp += Math.floor(damage);
        this.flush();
      };
    }
    this.flush();
  }

  flush(): void {
    this.list.sort((a, b) => b.hp - a.hp);
    showDealt(this.rows, this.list);
  }
}
