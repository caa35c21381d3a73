import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { ItemChange } from '#messages/records/item-change';
import { ItemType } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { PropItem } from '#ui/widgets/prop-item';

/** What somebody is rewarded for. */
export const WildBossAwardType = { MVP: 1, LAST_ATK: 2, DAMAGE_RANK: 3 } as const;
export type WildBossAwardType = (typeof WildBossAwardType)[keyof typeof WildBossAwardType];

const titles = {
  [WildBossAwardType.MVP]: () => '您对BOSS的输出最高，获得归属奖励如下：',
  [WildBossAwardType.LAST_ATK]: () => '您对BOSS造成最后一击，获得奖励如下：',
  // The place is known only where the player has fought.
  [WildBossAwardType.DAMAGE_RANK]: (rank: number) =>
    rank > 0 ? `您对BOSS的伤害排名第${rank}，获得奖励如下：` : '您对BOSS造成伤害，获得奖励如下：',
};

/** Holy equipment comes first, the best in front. */
function sortAwards(items: readonly ItemChange[]): ItemChange[] {
  const worth = ({ itemId = 0 }: ItemChange): number => {
    const { type, quality = 0 } = sysData.sysItem.getItemCfg(itemId) ?? {};
    return type === ItemType.ItemTypeHolyEquip ? 1 + quality : 0;
  };
  return items.toSorted((a, b) => worth(b) - worth(a));
}

/** The rewards for one thing that the player has done. */
export class WildBossAwardItem extends Component {
  title = ref(Label);
  contentLayout = ref(Node);

  init(items: readonly ItemChange[], type: WildBossAwardType, rank: number): void {
    this.title.text = titles[type](rank);
    const records = sortAwards(items).map(({ itemId = 0, amount = 0 }) => ({ itemId, amount }));
    PropItem.showItems(this.contentLayout, records);
  }
}
