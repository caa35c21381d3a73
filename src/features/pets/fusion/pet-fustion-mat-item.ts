/*
 * Shows one material of a fusion as held against needed, and its stars if it is a pet.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { RichText } from '#engine/ui/rich-text';
import { playerData } from '#state/player-data';
import { type ItemPair, ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { PetStarItem } from '#ui/widgets/pet-star-item';
import { PropItem } from '#ui/widgets/prop-item';

/** What a fusion takes, and how much of it the player has. */
export class PetFustionMatItem extends Component {
  propItem = ref(PropItem);
  num = ref(RichText);
  star = ref(PetStarItem);

  init(price: ItemPair): void {
    const [itemId, amount] = price;
    const held = playerData.bag.getAmount(itemId);
    // Colours the held amount alone: 3 held of 5 gives a 3 in #00ff00 before a /5 in #0fffff,
    // while 5 of 5 has one colour throughout.
    const color = held >= amount ? '#0fffff' : '#00ff00';
    this.propItem.setData(price, false);
    this.num.text = `<color=${color}>${held}</color><color=#0fffff>/${amount}</color>`;
    // Other items count as star 0, which hides the stars.
    const isPet = sysData.sysItem.getItemCfg(itemId)?.type === ItemType.ItemTypeCompanion;
    const star = isPet ? sysData.sysPet.starOf(itemId) : 0;
    this.star.node.active = star > 0;
    this.star.init(star);
  }
}
