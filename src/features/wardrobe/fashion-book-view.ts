import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ExteriorRow } from '#features/equipment/rows';
import { bonusOf, showFashion, showOwnLook, wearersOf } from '#features/role/fashion-model';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { sysData } from '#state/sys-data';
import type { DressRow } from '#state/tables/sys-set';
import { qualities } from '#ui/theme';
import { ViewObject } from '#ui/views/view-object';
import type { ItemRecord } from '#ui/widgets/item-info';
import { LookPicture, type PicturedLook } from './look-picture';

const { weapon, hat, cloth, hatEx, title, broder, chat } = SkinType;

/** No model of a hero wears hats, and the others are not for his body. */
const pictures: ReadonlySet<number> = new Set([hat, hatEx, title, broder, chat]);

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

  /**
   * The look that the item stands for. Looks of equipment belong to no item, and are given themselves, with whether the
   * player has them.
   */
  init({ itemId }: ItemRecord, exterior?: ExteriorRow, isOwned = false): void {
    const dress = sysData.sysSet.getDressSumByItemIdUnneedType(itemId);
    if (dress) this.initLook(dress);
    else if (exterior) this.#initExterior(exterior, isOwned);
  }

  /** A look of which only the row is known, such as a frame that comes with a title. */
  initLook(look: DressRow): void {
    const [itemId = 0] = look.default ?? [];
    const manual = sysData.sysItem.getItemCfg(itemId)?.manual;
    const wearers = wearersOf(look);
    const source = look.text ?? manual ?? '';
    this.#describe(look, bonusOf(look), wearers ? `仅限${wearers}穿戴\n${source}` : source);
    this.owned.active = playerData.role.getIsUnlock(look.type, look.id);
    if (!this.#showPicture(look)) showFashion(look, this.model_node);
  }

  #initExterior(row: ExteriorRow, isOwned: boolean): void {
    // The wardrobe has no other parts of equipment: there, their numbers mean other looks.
    const isWorn = [weapon, hat, cloth].some(type => type === row.type);
    const look = { ...row, id: row.sort, type: isWorn ? row.type : hat };
    const place = isWorn ? '外观中穿戴' : '图鉴中激活';
    this.#describe(look, '', `获得这样的装备后，即可在${place}。`);
    this.owned.active = isOwned;
    if (!this.#showPicture(look)) showOwnLook(row.type, row.model, this.model_node);
  }

  /** False for what the hero himself can show. */
  #showPicture(look: PicturedLook): boolean {
    const isPicture = pictures.has(look.type);
    this.model_node.active = !isPicture;
    this.picture.node.active = isPicture;
    if (isPicture) this.picture.show(look);
    return isPicture;
  }

  #describe(look: { name: string; quality: number }, bonus: string, source: string): void {
    this.name_label.text = look.name;
    this.name_label.color = qualities[look.quality - 1]?.text ?? '';
    this.attr_label.text = bonus;
    this.attr_label.node.active = bonus !== '';
    this.text_label.text = source;
  }
}
