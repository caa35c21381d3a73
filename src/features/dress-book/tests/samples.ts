/*
 * Sets up example data for two screens of the feature. The book gets five unlocked looks, the
 * preview one fashion item.
 */
import type { Samples } from '#debug/samples';
import type { DressBookView } from '#features/dress-book/dress-book-view';
import type { RoleSkinPreview } from '#features/dress-book/role-skin-preview';
import { playerData } from '#state/player-data';
import { ItemType } from '#state/public-def/items';
import { SkinType } from '#state/public-def/looks';

/** Found, and three of them active. */
const looks = [
  [SkinType.weapon, 104],
  [SkinType.weapon, 106],
  [SkinType.hat, 204],
  [SkinType.cloth, 304],
  [SkinType.weaponEx, 4001],
] as const;

export default {
  'view/dress_book/dress_book': (_: DressBookView) => {
    for (const [type, id] of looks) playerData.role.unlockSkin(type, id);
    // Replaces the list, so repeated runs give the same picture: 106 and 304 are unlocked but not
    // active, which leaves them ready wherever a suit lists them.
    playerData.dressBookData.actDress = [104, 204, 4001];
  },
  'view/roleSkinPreview': (view: RoleSkinPreview) => view.init(26_007, ItemType.ItemTypeFashion),
} satisfies Samples;
