/*
 * Fills a tip about one gem, which is looked up by part and level instead of by id. The texts that
 * need no row of the gem table come first, and the rest only once a row is found.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { sysData } from '#state/sys-data';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { EquipStoneItem } from './equip-stone-item';
import { attrNameAndValue } from './gem-texts';

export class GemAttrLine extends Component {
  txt_name_attribute = ref(Label);
  txt_attribute_value = ref(Label);
}

/** What a gem does, and for which part it is. */
export class EquipStoneAttrTips extends HalfFullScreenView {
  item = ref(EquipStoneItem);
  gemName = ref(Label);
  level = ref(Label);
  fits = ref(Label);
  lines = refs(GemAttrLine);
  wearBar = ref(Node);

  setData(type: number, level = 1, showWear = false): void {
    const { sysEquip } = sysData;
    const gem = sysEquip.getGemCfgByTypeAndLv(type, level);
    this.fits.text = `镶嵌【${sysEquip.findByRefIdRartRef(type)?.typeName ?? ''}】装备`;
    this.wearBar.active = showWear;
    this.level.text = `Lv.${level}`;
    // Without such a gem, the item, name and lines stay as they were.
    if (!gem) return;
    this.item.setData(type, level, 1);
    this.item.lv.node.active = false;
    this.gemName.text = gem.name;
    this.gemName.color = sysEquip.color_list[gem.quality - 1] ?? this.gemName.color;
    // A gem has a single attribute pair, so at most the first line shows; the hidden ones get the
    // same texts.
    for (const [index, line] of this.lines.entries()) {
      line.node.active = index === 0 && gem.attr.length > 0;
      [line.txt_name_attribute.text, line.txt_attribute_value.text] = attrNameAndValue(gem.attr);
    }
  }
}
