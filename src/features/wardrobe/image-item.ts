import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { optional, ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { unlockFashion } from '#features/profile/unlock-fashion';
import { DRD } from '#state/drd';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import type { DressRow } from '#state/tables/sys-set';
import { setSprite, setSpriteAni } from '#state/utils';
import { viewManage } from '#ui/views/view-manage';
import { type __ImageBtnType, holdsItem, type Look, slots, stateOf } from './slots';

/** What a cell asks of the list that it stands in. */
export interface LookList {
  /** Place and look of the chosen cell; none for the usual look. */
  index: number;
  data: Look | null;
  cliclindex: number;
  initModel(): void;
  upClickActive(): void;
  initBtnNode(state: __ImageBtnType): void;
}

/** Lists that mark new looks. */
export interface MarkedLookList extends LookList {
  isBtnNodeRed(): void;
}

/** Each look unlocks itself once, however often its cell is drawn. */
const unlocking = new Set<number>();

/** A look in the wardrobe. */
export class ImageItem1 extends Component {
  bg = ref(Sprite);
  item = ref(Sprite);
  lock = ref(Node);
  used = ref(Node);
  new = ref(Node);
  /** Around the chosen one. */
  click = ref(Node);
  /** Where there is room for it. */
  label = optional(Label);
  view!: MarkedLookList;
  type: SkinType = SkinType.weapon;
  index = 0;
  data: Look | null = null;

  /** Without a look the cell stands for the usual one, and keeps its own picture. */
  init(type: SkinType, index: number, look: Look | null): void {
    this.type = type;
    this.index = index;
    this.data = look;
    if (look) this.#draw(look);
    this.setclickActive();
    this.setUsed();
    this.setRed();
  }

  #draw({ name, icon, quality, dress }: Look): void {
    const plate = sysData.sysEquip.fingColorId(quality)?.bottom;
    if (plate) void setSprite(this.bg, DRD.icon.equipQuality + plate);
    if (dress && this.type === SkinType.title) setSpriteAni(dress, this.item);
    else void setSprite(this.item, DRD.icon.itemPath + icon);
    if (this.label) this.label.text = name;
  }

  /** The mark of a new look shows once. */
  setRed(): void {
    playerData.role.removeSkinRed(this.type, this.data?.id ?? 0);
  }

  setclickActive(): void {
    const isChosen = this.view.cliclindex === (this.data?.id ?? 0);
    this.click.active = isChosen;
    if (isChosen) this.view.initBtnNode(stateOf(this.type, this.data));
  }

  setUsed(): void {
    const { type, data } = this;
    const slot = slots[type]!;
    const isAvailable = !data || slot.isAvailable(data);
    this.lock.active = !isAvailable;
    this.used.active = isAvailable && slot.worn() === (data?.id ?? 0);
    this.new.active = isAvailable && !!data && playerData.role.isRed(type, data.id);
    const dress = data?.dress;
    const isBadge = type === SkinType.title || type === SkinType.broder || type === SkinType.chat;
    if (dress && isBadge && !playerData.role.getIsUnlock(type, dress.id) && holdsItem(dress))
      void this.unlockClayPotSkin(dress);
  }

  async unlockClayPotSkin(look: DressRow): Promise<void> {
    if (unlocking.has(look.id)) return;
    unlocking.add(look.id);
    const isUnlocked = await unlockFashion(look);
    unlocking.delete(look.id);
    if (!isUnlocked) return;
    viewManage.showTips(`解锁${look.name}外观成功`);
    if (this.valid) this.view.upClickActive();
  }

  onclickButton(): void {
    const { view, type, index, data } = this;
    if (index !== view.index) {
      view.index = index;
      view.data = data;
    }
    view.cliclindex = data?.id ?? 0;
    playerData.role.removeSkinRed(type, view.cliclindex);
    view.isBtnNodeRed();
    view.initModel();
    view.upClickActive();
  }
}
