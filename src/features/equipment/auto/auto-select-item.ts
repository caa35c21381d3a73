import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import type { Choice, EquipAuto, Selector } from './equip-auto';

/** One choice of a selector. */
export class AutoItem extends Component {
  itemName = ref(Label);
  desc = ref(Label);
  /** Frame and tick of the chosen one. */
  img_gou = ref(Node);
  selectCallback: ((index: number) => void) | null = null;
  #index = 0;

  setData(index: number, { title, desc }: Pick<Choice, 'title' | 'desc'>): void {
    this.#index = index;
    this.itemName.text = title;
    this.desc.text = desc;
    this.desc.node.active = desc !== '';
    this.onSelect(false);
  }

  onSelect(isChosen: boolean): void {
    this.img_gou.active = isChosen;
  }

  onclickItem(): void {
    this.selectCallback?.(this.#index);
  }
}

/** Height of the panel with as much of its list as it can show. */
const LONGEST = 510;

/** Drops down from a setting of automatic opening. */
export class AutoSelectItem extends ViewObject {
  list = ref(RowList);
  panel = ref(Node);
  equipAuto!: EquipAuto;

  initData(choices: readonly Choice[], type: Selector): void {
    const current = this.#current(type);
    this.list.showRows(choices, AutoItem, (item, choice, index) => {
      item.setData(index, choice);
      item.onSelect(choice.value === current);
      item.selectCallback = () => {
        this.close();
        this.equipAuto.choose(type, choice.value);
      };
    });
  }

  /** Hangs the list below the setting that it belongs to, or above it. Only once the view is on the screen. */
  initNode(setting: Node): void {
    const { x, y } = setting.worldPosition;
    const edge = setting.height / 2;
    const isBelow = y - edge >= LONGEST;
    this.panel.setAnchor(0.5, isBelow ? 1 : 0);
    this.panel.worldPosition = { x, y: isBelow ? y - edge : y + edge, z: 0 };
  }

  #current(type: Selector): number {
    const { quality, stats1, stats2, num } = playerData.role.getAutoData();
    return [quality, stats1.id1, stats1.id2, stats2.id1, stats2.id2, num][type - 1]!;
  }
}
