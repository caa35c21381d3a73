import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import type { RowList } from '#ui/kit/row-list';
import { colors } from '#ui/theme';
import type { AttrPair } from '../rows';

const textOf = ([id, value]: AttrPair) => revealNum(id, value);

abstract class AttrLine extends Component {
  attrName = ref(Label);
  value = ref(Label);

  protected showEntry(entry: AttrPair): void {
    this.attrName.text = sysData.sysEquip.attrName(entry[0]);
    this.value.text = textOf(entry);
  }
}

/** An attribute now and, behind an arrow, at the next level. */
export class BaseAttrItem extends AttrLine {
  nextValue = ref(Label);
  arrow = ref(Node);

  updateUI(entry: AttrPair, next: AttrPair | null = null): void {
    this.showEntry(entry);
    this.nextValue.text = next ? textOf(next) : '';
    this.arrow.active = next !== null;
  }
}

/** An attribute, and what comes to it. */
export class BaseAttrItemSecond extends AttrLine {
  nextValue = ref(Label);

  updateUI(entry: AttrPair, next: AttrPair | null = null): void {
    this.showEntry(entry);
    this.nextValue.text = next && next[1] > 0 ? `+${textOf(next)}` : '';
  }
}

/** A rare attribute; its colour tells whether something is added to it. */
export class RarityAttrItem extends AttrLine {
  added = ref(Label);

  updateUI(entry: AttrPair, added: AttrPair | null = null): void {
    this.showEntry(entry);
    this.value.color = added ? colors.rareRaised : colors.rare;
    this.added.node.active = added !== null;
    if (added) this.added.text = `+${textOf(added)}`;
  }
}

export class RarityAttrItemSecond extends Component {
  attrName = ref(Label);

  setData(attrId: number): void {
    this.attrName.text = sysData.sysEquip.attrName(attrId);
  }
}

/** A line for each attribute, with its old value and the new one. */
export function showGains(list: RowList, before: readonly AttrPair[], after: readonly AttrPair[]): void {
  list.showRows(before, BaseAttrItem, (line, pair, i) => line.updateUI(pair, after[i]));
}
