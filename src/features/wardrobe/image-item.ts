import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { unlockFashion } from '#features/role/unlock-fashion';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { onRestart } from '#state/restart';
import type { DressRow } from '#state/tables/sys-set';
import { setSpriteAni } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { LookCell } from './look-cell';
import { holdsItem, type Look, slots } from './look-slots';

/** Each look unlocks itself once, however often its cell is drawn. */
const unlocking = new Set<number>();
onRestart(() => unlocking.clear());

/** A look in the wardrobe. */
export class ImageItem1 extends LookCell {
  used = ref(Node);
  new = ref(Node);
  /** Where there is room for its name. */
  label = optional(Label);

  override init(type: SkinType, index: number, look: Look | null): void {
    super.init(type, index, look);
    if (this.label && look) this.label.text = look.name;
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
    this.used.active = isAvailable && slot.worn() === (data?.id ?? 0);
    this.new.active = isAvailable && !!data && playerData.role.isRed(type, data.id);
    if (data?.dress && slot.unlocksItself && !playerData.role.getIsUnlock(type, data.id))
      void this.unlockClayPotSkin(data.dress);
  }

  /** As soon as the player has its item. */
  async unlockClayPotSkin(look: DressRow): Promise<void> {
    if (!holdsItem(look) || unlocking.has(look.id)) return;
    unlocking.add(look.id);
    const isUnlocked = await unlockFashion(look);
    unlocking.delete(look.id);
    if (!isUnlocked) return;
    viewManage.showTips(`解锁${look.name}外观成功`);
    if (!this.valid) return;
    this.view.upClickActive();
    this.setRed();
  }
}
