/*
 * Keeps a running total of damage for each unit of side A and shows the totals as a ranking. init
 * makes one entry per unit and hooks itself into the unit's onHitHp; from then on each hit adds to
 * its entry and calls flush, which sorts and redraws. init appends to the list, so it is meant to
 * run once per component.
 */
import type { FF } from '#battle/field/ff';
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { changeNumToK } from '#state/utils';
import { RowList } from '#ui/kit/row-list';

const OWN = '#669837';
const OTHERS = '#533e23';

/** The damage of one member. */
export interface Dealt {
  /** Player id. */
  id: number;
  name: string;
  hp: number;
}

export class DamageRankItem extends Component {
  txt_name = ref(Label);
  txt_hurt = ref(Label);
}

/** Who has dealt how much damage, while the fight goes on. The most comes first. */
export class CopyTeamRank extends Component {
  rows = ref(RowList);
  readonly list: Dealt[] = [];

  init({ A }: FF): void {
    for (const unit of A) {
      const entry = { id: unit.rid, name: unit.myName, hp: 0 };
      this.list.push(entry);
      unit.onHitHp = damage => {
        // Rounds down hit by hit, so two hits of 10.6 add 20 and not 21.
        entry.hp += Math.floor(damage);
        this.flush();
      };
    }
    this.flush();
  }

  flush(): void {
    // Sorts in place, which is harmless to the hooks, as they hold the entries and not their
    // positions. Equal totals keep their order.
    this.list.sort((a, b) => b.hp - a.hp);
    const own = playerData.getPlayerId();
    this.rows.showRows(this.list, DamageRankItem, ({ txt_name, txt_hurt }, { id, name, hp }, index) => {
      txt_name.text = `${index + 1}.${name}`;
      txt_hurt.text = changeNumToK(hp, 0);
      for (const label of [txt_name, txt_hurt]) label.color = id === own ? OWN : OTHERS;
    });
  }
}
