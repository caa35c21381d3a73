import { ref } from '#engine/refs';
import type { Equip } from '#messages/records/equipment';
import { ViewObject } from '#ui/views/view-object';
import { CompareCard } from './compare-card';

/** Shows a piece that is worn. */
export class EquipPopView extends ViewObject {
  card = ref(CompareCard);

  init(equip: Equip): void {
    this.card.show(equip, '当前装备');
  }
}
