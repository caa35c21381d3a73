import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ExteriorRow } from '#features/equipment/rows';
import { bonusOf, showFashion, showOwnLook } from '#features/profile/fashion-model';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import type { DressRow } from '#state/tables/sys-set';
import { qualities } from '#ui/theme';
import { ViewObject } from '#ui/views/view-object';
import type { ItemRecord } from '#ui/widgets/item-info';
import { LookPicture } from './look-picture';

/** What the hero would look like with something from a book or a shop. */
export class CommonFashionBookView extends ViewObject {
  model_node = ref(Node);
  picture = ref(LookPicture);
  name_label = ref(Label);
  /** Attributes that the look adds. */
  attr_label = ref(Label);
  /** How it is won. */
  text_label = ref(Label);
  owned = ref(Node);

  /** The look that the item stands for. Looks of equipment belong to no item, and are given themselves. */
  init({ itemId }: ItemRecord, exterior?: ExteriorRow): void {
    const dress = sysData.sysSet.getDressSumByItemIdUnneedType(itemId);
    this.model_node.active = false;
    this.picture.node.active = false;
    if (dress) this.#showDress(dress);
    else if (exterior) this.#showExterior(exterior);
    const { type, id } = dress ?? { type: exterior?.type ?? 0, id: exterior?.sort ?? 0 };
    this.owned.active = playerData.role.getIsUnlock(type, id);
  }

  /** A look of which only the row is known, such as a frame that comes with a title. */
  initLook(look: DressRow): void {
    this.#showDress(look);
    this.owned.active = playerData.role.getIsUnlock(look.type, look.id);
  }

  #showDress(look: DressRow): void {
    const isPicture = ([SkinType.title, SkinType.broder, SkinType.chat] as SkinType[]).includes(look.type);
    this.model_node.active = !isPicture;
    this.picture.node.active = isPicture;
    if (isPicture) this.picture.show(look);
    else showFashion(look, this.model_node);
    this.#describe(look, bonusOf(look));
    const [itemId = 0] = look.default ?? [];
    this.text_label.text = look.text ?? sysData.sysItem.getItemCfg(itemId)?.manual ?? '';
  }

  #showExterior(row: ExteriorRow): void {
    this.model_node.active = true;
    showOwnLook(row.type, row.model, this.model_node);
    this.#describe(row, '');
    this.text_label.text = '获得这样的装备后，即可在外观中穿戴。';
  }

  #describe({ name, quality }: { name: string; quality: number }, bonus: string): void {
    this.name_label.text = name;
    this.name_label.color = qualities[quality - 1]?.text ?? '';
    this.attr_label.text = bonus;
    this.attr_label.node.active = bonus !== '';
  }
}
