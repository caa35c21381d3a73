/*
 * Fills one row of a damage ranking from a plain record: the place, its holder with his damage or
 * a note that nobody holds it, and the rewards, which are shown either way.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { plainText } from '#state/chat-cards';
import { changeNumToK } from '#state/utils';
import { showAwards } from '../list/awards';
import type { BossReward } from '../rows';

export interface DamagePlace {
  rank: number;
  /** Nobody holds it. */
  isEmpty: boolean;
  name: string;
  damage: number;
  items: readonly BossReward[];
}

/** A place of the ranking, who holds it, and what it brings. */
export class WildBossDamgePvItem extends Component {
  rank = ref(Label);
  /** Of the first three. */
  rankIcons = refs(Node);
  nick = ref(Label);
  damge = ref(Label);
  emptyTips = ref(Node);
  awardContent = ref(Node);

  init({ rank, isEmpty, name, damage, items }: DamagePlace): void {
    // Ranks count from 1 and icons from 0. With three icons, rank 3 lights icon 2 and hides the
    // number, while rank 4 lights none and shows it.
    this.rank.node.active = rank > this.rankIcons.length;
    this.rank.text = String(rank);
    for (const [i, icon] of this.rankIcons.entries()) icon.active = i === rank - 1;
    for (const { node } of [this.nick, this.damge]) node.active = !isEmpty;
    this.emptyTips.active = isEmpty;
    this.nick.text = plainText(name);
    this.damge.text = `伤害：${changeNumToK(damage, 1)}`;
    showAwards(this.awardContent, items);
  }
}
