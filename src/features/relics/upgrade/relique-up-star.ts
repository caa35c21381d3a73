/*
 * Shows what stars bring, in two places. The item is a row on the page of stars, greyed until the
 * relic has reached the star in question. The view opens after a successful raise and sets the old
 * star beside the new one with the new star's text.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { ReliqueItem } from '../cells/relique-item';
import { ReliqueStarItem } from '../cells/relique-star-item';
import { starText } from '../talent-text';

/** What a star on the way brings. */
export class ReliqueUpStarItem extends Component {
  gray = ref(Node);
  unLock = ref(Node);
  desc = ref(RichText);
  curStarItem = ref(ReliqueStarItem);

  initData(relicId: number, star: number): void {
    // Keeps the row within the relic's own range: if its last star is 5, a request for 6 shows 5.
    const reached = Math.min(star, sysData.sysRelique.getMaxReliqueStarById(relicId));
    if (!sysData.sysRelique.getReliqueStarCfg(relicId, reached)) return;
    this.curStarItem.setData(reached);
    this.unLock.active = playerData.reliqueData.getReliqueStarLv(relicId) >= reached;
    this.gray.active = !this.unLock.active;
    this.desc.text = starText(relicId, reached);
  }
}

/** Shows what a new star has given. */
export class ReliqueUpStarView extends HalfFullScreenView {
  txt_name = ref(Label);
  reliqueItem = ref(ReliqueItem);
  txt_desc = ref(RichText);
  oldStarItem = ref(ReliqueStarItem);
  curStarItem = ref(ReliqueStarItem);

  setData(type: number, planId: number, relicId: number, star: number): void {
    const { sysRelique } = sysData;
    const level = playerData.reliqueData.getReliqueLV(type);
    this.reliqueItem.canTouch = false;
    // Slot types count from 1 and the cell's index from 0, so type 4 is passed as 3.
    this.reliqueItem.setData(type - 1, relicId, planId, level > 0, level, star);
    this.txt_name.text = sysRelique.getReliqueCfg(relicId)?.name ?? '';
    // The view compares two stars, for example 2 and 3 when `star` is 3. Without a row for the
    // lower one there is nothing to compare, and the texts stay as they are.
    if (!sysRelique.getReliqueStarCfg(relicId, star - 1)) return;
    this.txt_desc.text = starText(relicId, star);
    this.oldStarItem.setData(star - 1);
    this.curStarItem.setData(star);
  }
}
