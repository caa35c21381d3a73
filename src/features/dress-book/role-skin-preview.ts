/*
 * Shows the hero wearing what an item gives, with the bonus beside him. Fashion items are matched
 * to a look by the item it costs; other items name their look in the second value of `effect`.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { bonusOf, fashions, showFashion, showOwnLook } from '#features/role/fashion-model';
import { playerData } from '#state/player-data';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { ViewObject } from '#ui/views/view-object';

/** The hero with what an item would make him wear. */
export class RoleSkinPreview extends ViewObject {
  model_node = ref(Node);
  attr_label = ref(Label);
  attr_num_label = ref(Label);

  init(itemId: number, itemType: number): void {
    // Cleared first, because the path for fashions never writes this label and could leave the
    // number of an earlier item.
    this.attr_num_label.text = '';
    if (itemType === ItemType.ItemTypeFashion) {
      const look = fashions().find(({ default: cost }) => cost?.[0] === itemId);
      // No look costs this item: the model and the name of the bonus stay as they were.
      if (!look) return;
      this.attr_label.text = bonusOf(look);
      showFashion(look, this.model_node);
      return;
    }
    const [, lookId = 0] = sysData.sysItem.getItemCfg(itemId)?.effect ?? [];
    const row = sysData.sysEquip.findExteriorRefBySort(playerData.role.aspectSeries, lookId);
    // Without a row for this hero's series no model is drawn, but the bonus is still looked up.
    if (row) showOwnLook(row.type, row.model, this.model_node);
    this.#showBonus(lookId);
  }

  /** Sets of the dress book raise an attribute for good with each of their looks. */
  #showBonus(lookId: number): void {
    const sets = sysData.sysDress?.dressConf ?? [];
    const set = sets.find(
      ({ attrForever, packageContent }) => attrForever.length > 0 && packageContent.includes(lookId),
    );
    const bonus = set && sysData.sysEquip.foreverAttr[set.packageContent.indexOf(lookId)];
    // Both labels are written even when no set has the look, so an old bonus cannot remain.
    this.attr_label.text = bonus ? sysData.sysEquip.attrName(bonus.type) : '';
    this.attr_num_label.text = bonus ? `+${revealNum(bonus.type, bonus.config)}` : '';
  }
}
