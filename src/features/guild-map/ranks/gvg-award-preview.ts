/*
 * Shows the reward list for one boss level next to the players who hold those places now. The
 * reward rows come from the configuration, the holders from the `best` list passed in, and the two
 * are joined by index: the first reward row belongs to `best[0]`. The player's own place and
 * damage are written apart from the list.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import type { BossHurt } from '#messages/records/guild-map';
import type { ItemPair } from '#state/public-def/items';
import { sysData } from '#state/sys-data';
import { changeNumToK } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import { RankRewardType } from '../kinds';
import type { GvgMainView } from '../screen/gvg-main-view';

/** What places in the hunt for a beast bring, and who has them now. */
export class GvgAwardPreview extends FullScreenView {
  content = ref(Node);
  gvgAwardPreviewItem = ref(Prefab);
  selfRank = ref(Label);
  selfDamage = ref(Label);

  init({ level }: { level: number }, best: readonly BossHurt[], own: BossHurt, view: GvgMainView): void {
    const { mapId } = view.gvgData;
    // Relies on the table order, because place numbers are counted from the filtered rows and not
    // read from them.
    const rows = (sysData.sysCrossGVG.crossGVGRankingRewardMap.get(RankRewardType.boss) ?? []).filter(
      row => row.pond === level && row.mapId === mapId,
    );
    // With five reward rows and two entries in `best`, rows 3 to 5 get no name and a damage of 0,
    // which the item shows as an empty place.
    showRows(this.content, this.gvgAwardPreviewItem, rows, GvgAwardPreviewItem, (item, { reward }, i) =>
      item.init(i + 1, best[i]?.name, best[i]?.damage ?? 0, reward),
    );
    // A place of 0 counts as unranked, just like a missing one.
    this.selfRank.text = `我的排名：${own.rank || '暂无排名'}`;
    this.selfDamage.text = `我的伤害：${changeNumToK(own.damage ?? 0, 0)}`;
  }
}

export class GvgAwardPreviewItem extends Component {
  rank = ref(Label);
  rankIcon = ref(Node);
  rankIcons = refs(Node);
  emptyNode = ref(Node);
  playerNode = ref(Node);
  txt_name = ref(Label);
  txt_damage = ref(Label);
  awardLayout = ref(Node);

  init(rank: number, playerName: string | undefined, damage: number, award: readonly ItemPair[]): void {
    const hasIcon = rank <= this.rankIcons.length;
    this.rankIcon.active = hasIcon;
    // Icons are counted from 0 and places from 1, so place 2 lights the icon at index 1. Rows are
    // filled again by `init`, so the other icons are switched off here too.
    for (const [i, node] of this.rankIcons.entries()) node.active = i === rank - 1;
    this.rank.node.active = !hasIcon;
    this.rank.text = String(rank);
    this.emptyNode.active = !playerName;
    this.playerNode.active = !!playerName;
    this.txt_name.text = playerName ?? '';
    this.txt_damage.text = `伤害：${changeNumToK(damage, 0)}`;
    // The cells are fixed children of the layout. Those beyond the end of the award are hidden.
    for (const [i, node] of this.awardLayout.children.entries()) {
      const item = award[i];
      node.active = !!item;
      if (item) node.getComponent(PropItem)?.setData(item);
    }
  }
}
