/*
 * Prepares example states in which the wardrobe's views can be looked at. The two wardrobe screens
 * share `dress`, which writes unlocked and worn looks straight into the player's data; the book
 * view gets just an item and shows the look it stands for.
 */
import type { Samples } from '#debug/samples';
import type { EquipImageView } from '#features/wardrobe/equip-image-view';
import type { CommonFashionBookView } from '#features/wardrobe/fashion-book-view';
import type { ImageView } from '#features/wardrobe/image-view';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';

/** What a player has after some weeks. */
export function dress(): void {
  const { role } = playerData;
  const { weapon, hat, cloth, weaponEx, clothEx, title, chat } = SkinType;
  const owned: [SkinType, number[]][] = [
    ...([[weapon, [1, 2, 3, 104, 106]], [hat, [1, 204]], [cloth, [1, 2, 3, 304]]] as [SkinType, number[]][]), // biome-ignore format: short
    ...([[weaponEx, [4001]], [clothEx, [6001]], [title, [7001]], [chat, [9001, 9003]]] as [SkinType, number[]][]), // biome-ignore format: short
  ];
  for (const [type, ids] of owned) for (const id of ids) role.unlockSkin(type, id);
  // Each id worn here is among those unlocked above, so its cell shows as worn and not as locked.
  role.setSkillType({ [weapon]: 104, [cloth]: 304, [title]: 7001, [chat]: 9003 });
}

export default {
  'view/changeimage': (_: ImageView) => {
    dress();
    // `ImageView` takes its first tab and kind from `clickType` in `start`, not from an argument.
    sysData.sysSet.clickType = SkinType.chat;
  },
  'view/equipImageView': (view: EquipImageView) => {
    dress();
    view.init(SkinType.cloth);
  },
  'view/commonFashionBookView': (view: CommonFashionBookView) => view.init({ itemId: 26_001, amount: 1 }),
} satisfies Samples;
