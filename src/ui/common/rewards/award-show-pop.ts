import { Node } from '#engine/node';
import { instantiate, Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { ViewObject } from '../../views/view-object';
import { PropItem } from '../../widgets/prop-item';

type ItemPair = readonly [itemId: number, amount: number];

/** Lists rewards, and nothing else. */
export class AwardShowPop extends ViewObject {
  content = ref(Node);
  item = ref(Prefab);
  award: readonly (ItemPair | null | undefined)[] = [];

  init(award: readonly (ItemPair | null | undefined)[]): void {
    this.award = award;
  }

  override start(): void {
    this.content.destroyAllChildren();
    for (const pair of this.award) {
      if (!pair) continue;
      const cell = instantiate(this.item);
      cell.getComponent(PropItem)?.setData({ itemId: pair[0], amount: pair[1] });
      this.content.addChild(cell);
    }
  }
}
