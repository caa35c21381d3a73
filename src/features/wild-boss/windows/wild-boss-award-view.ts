import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import type { ItemChange } from '#messages/records/item-change';
import { audioManage } from '#state/audio-manage';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import type { BossAward } from '../boss-api';
import { WildBossAwardItem, WildBossAwardType } from './wild-boss-award-item';

type Block = readonly [items: readonly ItemChange[] | undefined, type: WildBossAwardType];

const { MVP, DAMAGE_RANK, LAST_ATK } = WildBossAwardType;

/** A boss has fallen: what the player gets for it. All of it is his already. */
export class WildBossAwardView extends ViewObject {
  blocks = ref(RowList);
  noThingTips = ref(Node);

  /** `rank` is the player's place by damage, or 0 if it isn't known. */
  init({ firstRewards, rankRewards, killRewards }: BossAward, rank = 0): void {
    const all: Block[] = [
      [firstRewards, MVP],
      [rankRewards, DAMAGE_RANK],
      [killRewards, LAST_ATK],
    ];
    const won = all.filter(([items]) => items?.length);
    this.noThingTips.active = won.length === 0;
    this.blocks.showRows(won, WildBossAwardItem, (block, [items = [], type]) =>
      block.init(items, type, rank),
    );
    void audioManage.playOneShot('sound/rare');
  }
}
