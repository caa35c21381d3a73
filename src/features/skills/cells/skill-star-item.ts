import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { arrangeNow } from '#engine/ui/arrange';
import { Label } from '#engine/ui/label';

/** Stars of one look. */
const TIER = 5;

/** The stars of a skill: five of each look, above 20 a number. */
export class SkillStarItem extends Component {
  starNode1 = ref(Node);
  starNode2 = ref(Node);
  starNode3 = ref(Node);
  starNode4 = ref(Node);
  starNode5 = ref(Node);
  starNode6 = ref(Node);
  star1_list = refs(Node);
  star2_list = refs(Node);
  star3_list = refs(Node);
  star4_list = refs(Node);
  starLev = 1;
  /** Few stars begin where the text below them does, in place of standing in the middle. */
  fromLeft = false;

  setData(star: number): void {
    this.starLev = Math.max(1, star);
    const nodes = [this.starNode1, this.starNode2, this.starNode3, this.starNode4];
    const lists = [this.star1_list, this.star2_list, this.star3_list, this.star4_list];
    const badges = [this.starNode5, this.starNode6];
    const tier = Math.min(Math.floor((this.starLev - 1) / TIER), nodes.length + badges.length - 1);
    const lit = this.starLev - tier * TIER;
    for (const [i, node] of [...nodes, ...badges].entries()) node.active = i === tier;
    for (const [i, star] of (lists[tier] ?? []).entries()) star.active = i < lit;
    const text = badges[tier - nodes.length]?.getComponentInChildren(Label);
    if (text) text.text = String(lit);
    if (!this.fromLeft) return;
    const shown = [...nodes, ...badges][tier]!;
    arrangeNow(shown);
    shown.setPosition((shown.width - this.node.width) / 2, shown.y);
  }
}
