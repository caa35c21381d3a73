/*
 * Ranks the members in a given state of the fight and fills the rows and the player's own two
 * labels from it.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { showDealt } from '#features/copies/fight/damage-rank';
import { playerData } from '#state/player-data';
import { changeNumToK } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import type { ClashState } from '../simulation';

/** Beside the fight: what each member has dealt, and below them the player's own place. */
export class PtyFightRank extends Component {
  rows = ref(RowList);
  wildBossSelfRank = ref(Label);
  wildBossSelfDamage = ref(Label);

  updateList({ sims }: ClashState): void {
    // Here hp is the damage dealt, taken from rhp, and not health. The sort works on the mapped
    // copy, so sims keeps its order.
    const list = sims
      .map(({ player: { uid: id = 0, name = '' }, rhp: hp }) => ({ id, name, hp }))
      .sort((a, b) => b.hp - a.hp);
    // Index 0 shows as place 1; a player who is not in the fight shows -1 and a damage of 0.
    const place = list.findIndex(({ id }) => id === playerData.getPlayerId());
    showDealt(this.rows, list, 1);
    this.wildBossSelfRank.text = `我的排名:${place < 0 ? -1 : place + 1}`;
    this.wildBossSelfDamage.text = changeNumToK(list[place]?.hp ?? 0, 1);
  }
}
