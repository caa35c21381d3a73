/*
 * Fills a celebration window for an item: the type of the item finds its kind in lookKinds, and
 * the kind finds the look, draws it and tells what its first level gives. Items that belong to no
 * known look leave the window without these details.
 */
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { revealNum } from '#state/utils';
import { CelebrationView } from '#ui/views/celebration-view';
import { PropItem } from '#ui/widgets/prop-item';
import { lookKinds } from './looks';

/** Presents an item that unlocks an advanced look, and what the look gives. */
export class CommonGetTopAdvanceView extends CelebrationView {
  itemName = ref(Label);
  txtDesc = ref(Label);
  model = ref(Node);
  propItem = ref(PropItem);

  initView(itemId: number): void {
    this.hold();
    const item = sysData.sysItem.getItemCfg(itemId);
    const kind = item && lookKinds.get(item.type);
    const look = kind?.lookOfItem(itemId);
    if (!item || !kind || !look) {
      this.propItem.node.active = false;
      return;
    }
    const { equipSkinSet } = playerData.role._roleData;
    // Spread last, these override what the player wears there, so that his own mount or wings do
    // not stand beside the look that is presented.
    const bare = { mount: '', god: '', wing: '' };
    kind.draw(this.model, look, { ...playerData.getNewModel(playerData.getRoleId(), equipSkinSet), ...bare });
    this.propItem.setData({ itemId, amount: 1 }, false);
    this.itemName.text = look.name;
    this.itemName.color = sysData.sysEquip.fingColorId(item.quality)?.colour ?? this.itemName.color;
    // Without a first step the pair [0, 0] takes its place, and the text then ends in 0%.
    const [id, value] = kind.stepOf(look.id, 1)?.attr ?? [0, 0];
    const gain = value > 0 ? revealNum(id, value, true) : '0%';
    this.txtDesc.text = `${sysData.sysEquip.attrName(id)}     ${gain}`;
  }
}
