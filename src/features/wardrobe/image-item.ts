/*
 * Draws a cell of the wardrobe's list and keeps its lock, worn and new marks in step with the
 * player's data. The base `init` sets the picture and runs `setUsed`, which the view repeats
 * through `upClickActive` after a choice or a change of what is worn. `setUsed` can also start an
 * unlock while it draws, and a success sends the view round its cells again.
 */
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { unlockFashion } from '#features/role/unlock-fashion';
import { once } from '#state/one-at-a-time';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import type { DressRow } from '#state/tables/sys-set';
import { setSpriteAni } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { LookCell } from './look-cell';
import { holdsItem, type Look, slots } from './look-slots';

/** A look in the wardrobe. */
export class ImageItem1 extends LookCell {
  used = ref(Node);
  new = ref(Node);
  /** Where there is room for its name. */
  label = optional(Label);

  override init(type: SkinType, index: number, look: Look | null): void {
    super.init(type, index, look);
    if (this.label && look) this.label.text = look.name;
    // Must follow `super.init`, whose `setUsed` lights `new` from the mark that is removed here;
    // the other way round `new` would stay dark.
    this.setRed();
  }

  protected override drawPicture(look: Look): void {
    if (look.dress && this.type === SkinType.title) setSpriteAni(look.dress, this.item);
    else super.drawPicture(look);
  }

  /** The mark of a new look shows once. */
  setRed(): void {
    playerData.role.removeSkinRed(this.type, this.data?.id ?? 0);
  }

  override onclickButton(): void {
    this.setRed();
    super.onclickButton();
  }

  override setUsed(): void {
    const { type, data } = this;
    const slot = slots[type]!;
    const isAvailable = !data || slot.isAvailable(data);
    this.lock.active = !isAvailable;
    // Id 0 means none worn, which matches the cell without data.
    this.used.active = isAvailable && slot.worn() === (data?.id ?? 0);
    this.new.active = isAvailable && !!data && playerData.role.isRed(type, data.id);
    if (data?.dress && slot.unlocksItself && !playerData.role.getIsUnlock(type, data.id))
      void this.unlockClayPotSkin(data.dress);
  }

  /** As soon as the player has its item, and once, however often the cell is drawn. */
  async unlockClayPotSkin(look: DressRow): Promise<void> {
    if (!holdsItem(look) || !(await once(`unlock look ${look.id}`, () => unlockFashion(look)))) return;
    viewManage.showTips(`解锁${look.name}外观成功`);
    // Another kind may have been opened during the wait, which destroys this cell; the tip above
    // shows even then.
    if (!this.valid) return;
    this.view.upClickActive();
    this.setRed();
  }
}
