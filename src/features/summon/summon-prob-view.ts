/*
 * Shows the odds of a pool as a scrolling list of tiers, each with a heading and the items in it.
 * The view passes every entry to a `SummonProbItem`, which fills its own nested rows; the chances
 * arrive already computed and are only formatted here.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { sysData } from '#state/sys-data';
import { openHelpWindow } from '#state/utils';
import { nameInChoice } from '#ui/common/items/item-texts';
import { RowList, showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { PropTxtItem } from '#ui/widgets/prop-txt-item';
import type { SummonProbEntry } from './sys-summon';

/** A tier of what can be drawn. */
export class SummonProbItem extends Component {
  propContent = ref(Node);
  propItem = ref(Prefab);
  probTips = ref(RichText);

  init({ items, txt: [quality, prizes], prob, color }: SummonProbEntry): void {
    // `prob` is a fraction of 1: 0.125 is shown as 12.50%.
    this.probTips.text = `<color=${color}>${quality}</color>${prizes} 共${(100 * prob).toFixed(2)}%`;
    // Items without a row in the item table are left out of the list, while the percentage of the
    // tier stays as given.
    const known = items.flatMap(record => {
      const row = sysData.sysItem.getItemCfg(record.itemId);
      return row ? [{ record, name: nameInChoice(row) }] : [];
    });
    showRows(this.propContent, this.propItem, known, PropTxtItem, ({ item, numTxt }, { record, name }) => {
      item.setData(record);
      numTxt.text = name;
    });
  }
}

/** How likely everything in a pool is. */
export class SummonProbView extends ViewObject {
  summonProbSV = ref(RowList);
  #helpId = 0;

  init(helpId: number, entries: readonly SummonProbEntry[]): void {
    // Kept for `onclickHelp`, which has no other way to know the pool's help text.
    this.#helpId = helpId;
    this.summonProbSV.showRows(entries, SummonProbItem, (row, entry) => row.init(entry));
  }

  onclickHelp(): void {
    openHelpWindow(this.#helpId);
  }
}
