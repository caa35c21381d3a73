/*
 * One choice in the list of levels asked of newcomers. The chosen level lives in the view; a row
 * just compares its own level with it and reports taps, so the view must be set before init runs.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { GuildHallApplicationView } from './guild-hall-application-view';

/** A level that the guild can ask of newcomers. */
export class GuildHallSvItem extends Component {
  yes = ref(Node);
  yeslabel = ref(Label);
  no = ref(Node);
  nolabel = ref(Label);
  lv = 0;
  view!: GuildHallApplicationView;

  static textOf(level: number): string {
    return level === 0 ? '不限' : `不低于${level}级`;
  }

  init(level: number): void {
    this.lv = level;
    // Both labels get the text, since setActive swaps the nodes without writing it again.
    for (const label of [this.yeslabel, this.nolabel]) label.text = GuildHallSvItem.textOf(level);
    this.setActive();
  }

  setActive(): void {
    const isChosen = this.lv === this.view.autoapplyLevel;
    this.yes.active = isChosen;
    this.no.active = !isChosen;
  }

  onclickButton(): void {
    this.view.chooseLevel(this.lv);
  }
}
