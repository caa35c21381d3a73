import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { openHelpWindow } from '#state/utils';
import { RowList, showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { PropTxtItem } from '#ui/widgets/prop-txt-item';
import { type SummonProbEntry, skillItemOf } from './sys-summon';

/** Pieces are called by their skill. */
function nameOf(itemId: number): string {
  const item = sysData.sysItem.getItemCfg(itemId);
  const skill = skillItemOf(itemId);
  if (!item || !skill) return item?.name ?? '';
  const name = sysData.sysItem.getItemCfg(skill)?.name ?? '';
  return item.type === ItemType.ItemTypeSkillPiece ? `${name}碎片` : name;
}

/** A tier of what can be drawn. */
export class SummonProbItem extends Component {
  propContent = ref(Node);
  propItem = ref(Prefab);
  probTips = ref(RichText);

  init({ items, txt: [quality, prizes], prob, color }: SummonProbEntry): void {
    this.probTips.text = `<color=${color}>${quality}</color>${prizes} 共${(100 * prob).toFixed(2)}%`;
    const known = items.filter(({ itemId }) => sysData.sysItem.getItemCfg(itemId));
    showRows(this.propContent, this.propItem, known, PropTxtItem, ({ item, numTxt }, record) => {
      item.setData(record);
      numTxt.text = nameOf(record.itemId);
    });
  }
}

/** How likely everything in a pool is. */
export class SummonProbView extends ViewObject {
  summonProbSV = ref(RowList);
  #helpId = 0;

  init(helpId: number, entries: readonly SummonProbEntry[]): void {
    this.#helpId = helpId;
    this.summonProbSV.showRows(entries, SummonProbItem, (row, entry) => row.init(entry));
  }

  onclickHelp(): void {
    openHelpWindow(this.#helpId);
  }
}
