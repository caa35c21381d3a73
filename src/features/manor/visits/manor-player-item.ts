/*
 * Fills a row with a player's head, name, strength and a note on his manor. The row knows nothing
 * of how a visit works: it keeps a callback bound to its id and name, and a tap runs that.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ManorNeighbour } from '#messages/records/manor';
import { plainText } from '#state/chat-cards';
import { playerData } from '#state/player-data';
import { scoreText } from '#state/utils';
import { CommonHead } from '#ui/common/players/common-head';

/** Somebody whose manor can be visited, and whether something is ripe there. */
export class ManorPlayerItem extends Component {
  commonHead = ref(CommonHead);
  nick = ref(Label);
  fight = ref(Label);
  note = ref(Label);
  #visit: () => void = () => {};

  init(neighbour: ManorNeighbour, visit: (id: number, name: string) => void): void {
    const { id = 0, name = '', head, skins, role_type, serverId, fightScore, manorLv, ripe = 0 } = neighbour;
    this.commonHead.init(id, head, playerData.getHeadF(skins), role_type, true, serverId);
    this.nick.text = plainText(name);
    this.fight.text = scoreText(fightScore);
    // Ripe plots come first: 3 of them give `3块菜地可偷`, and with 0 or no number the manor's level is
    // shown instead.
    this.note.text = ripe > 0 ? `${ripe}块菜地可偷` : `庄园Lv.${manorLv}`;
    this.#visit = () => visit(id, name);
  }

  onclickVisit(): void {
    this.#visit();
  }
}
