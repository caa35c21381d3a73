/*
 * Lists the prizes of the rounds that the player may see, and marks those already won. The view
 * picks the rounds by the present cycle and passes only the round number on; each item looks up
 * its own row and prizes and compares them with the player's wheel state.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { HalfFullScreenView } from '#ui/views/half-full-screen-view';
import { PropItem } from '#ui/widgets/prop-item';

/** See `PropItem.flagStrs`. */
const GRAND = { flagType: 3, flagStr: '大奖' };

/** What the rounds hold, as far as the player may know. */
export class ActivityThousandPreview extends HalfFullScreenView {
  list = ref(RowList);

  override onLoad(): void {
    const { cycle, round } = playerData.actThousand;
    const rows = sysData.sysActThousand.thousandTurnConf.get(cycle) ?? [];
    // In round 2, rows with a showCondit of 1 or 2 are listed, one with 3 isn't.
    const known = rows.filter(({ showCondit }) => showCondit <= round);
    this.list.showRows(known, ActivityThousandPreviewItem, (item, row) => item.setData(row.round));
  }
}

export class ActivityThousandPreviewItem extends Component {
  label_tit = ref(Label);
  cells = ref(Node);

  setData(round: number): void {
    const { cycle, round: current, rewards } = playerData.actThousand;
    const { sysActThousand } = sysData;
    const row = sysActThousand.getTurnConfByRound(cycle, round);
    this.label_tit.text = `第${round}轮`;
    // The place is kept with the prize because ids without a row are dropped. If place 1 is
    // dropped, cell 1 shows place 2, and rewards tells places, not cells.
    const prizes = (row?.reward ?? []).flatMap((id, place) => {
      const prize = sysActThousand.thousandRewardConf.get(id);
      return prize ? [{ prize, place }] : [];
    });
    const records = prizes.map(({ prize: { reward, showTyoe } }) => {
      const [itemId, amount] = reward[0]!;
      return { itemId, amount, ...(showTyoe === 1 && GRAND) };
    });
    PropItem.showItems(this.cells, records, true, true, (cell, _, i) => {
      // Won places are known for the present wheel only. Earlier wheels had to be emptied first,
      // so all their prizes are marked.
      const isWon = round === current && rewards.includes(prizes[i]!.place);
      cell.getComponent(PropItem)!.setGetIcon(round < current || isWon);
    });
  }
}
