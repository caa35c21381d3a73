/*
 * Lists the bosses of the rotate tower, one row each, and marks the one of this period. The view
 * takes its rows from `sysRotateTower`; each item then looks up the monster through the camp of
 * its row, for the head and the tags. `init` has to be called by whoever opens the view.
 */
import { SpriteFrame } from '#engine/asset';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref, refs } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { BossTag } from '#features/copies/bosses/boss-tag';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { CommonHead } from '#ui/common/players/common-head';
import { RowList, showRows } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';
import type { RotateTowerBossRow } from './rows';

/** Whom the player can meet in the rotate tower. */
export class DungeonRTBossInfoView extends HalfFullScreenView {
  list = ref(RowList);

  init(): void {
    const bosses = sysData.sysRotateTower.getRotateTowerBossList();
    this.list.showRows(bosses, DungeonRTBossInfoItem, (item, row) => item.init(row));
  }
}

export class DungeonRTBossInfoItem extends Component {
  head = ref(CommonHead);
  bossName = ref(Label);
  trait = ref(Label);
  /** This period's. */
  current = ref(Node);
  rewards = ref(Node);
  item = ref(Prefab);
  tags = ref(Node);
  tag = ref(Prefab);
  tagGrounds = refs(SpriteFrame);

  init({ monster, name, showRewards, trait, type }: RotateTowerBossRow): void {
    this.bossName.text = name;
    this.trait.text = trait;
    // Before anything was fetched the type is undefined, and no row is marked.
    this.current.active = type === playerData.rotateTowerData.rotateTowerInfo?.type;
    // A missing camp gives monster 0, and a monster without a description gets no tags.
    const [[boss] = [0]] = sysData.sysMonster.findCampById(monster[0]!).Monstercamp ?? [];
    this.head.initMonster(boss);
    const tags = sysData.sysMonster.findMonsterById(boss)?.bossDesc ?? [];
    // Kind '1' takes the first ground and any other kind the second, so two sprite frames have to
    // be set.
    showRows(this.tags, this.tag, tags, BossTag, (tag, [kind, text]) =>
      tag.init(text, this.tagGrounds[kind === '1' ? 0 : 1]!),
    );
    showRows(this.rewards, this.item, showRewards, PropItem, (cell, reward) => cell.setData(reward));
  }
}
