/*
 * Fills two information views about drawing, both from sysRelique. One lists the qualities of the
 * draw pool with their chances in percent. The other goes through the four highest types and shows
 * the relics of each quality as cells, by way of ReliqueLuckyPointItem.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { ShopLvtipsItem } from '#features/shop/draws/shop-lv-tpis';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { NO_PLAN, ReliqueItem } from '../cells/relique-item';
import { ReliqueQualityName } from '../quality-names';
import { RelicPool } from '../rows';

/** How likely each quality is. */
export class ReliqueLuckyDrawTpis extends ViewObject {
  layout = ref(RowList);

  override start(): void {
    this.initView();
  }

  initView(): void {
    const { list, weight: all } = sysData.sysRelique.getLuckyProbList(RelicPool.draw);
    this.layout.showRows(list, ShopLvtipsItem, (row, { quality, weight }) => {
      // A weight of 3800 in a total of 10,000 becomes 38.00%. Names are stored from index 0, hence
      // quality - 1.
      row.init(quality, ReliqueQualityName[quality - 1] ?? '', `${((100 * weight) / all).toFixed(2)}%`);
    });
  }
}

/**
 * The position is what setData receives as index, and the qualities must match those of the relic
 * types named.
 */
const rows = [
  { title: '战斗符文', quality: 5 },
  { title: '魔力符文', quality: 6 },
  { title: '智慧符文', quality: 7 },
  { title: '神赐符文', quality: 8 },
];

/** The relics of a high quality. */
export class ReliqueLuckyPointItem extends Component {
  txt_title = ref(Label);
  txt_quality = ref(Label);
  content = ref(RowList);

  setData(index: number, relicIds: readonly number[]): void {
    const { title, quality } = rows[index]!;
    this.txt_title.text = title;
    this.txt_quality.text = `（${ReliqueQualityName[quality - 1]}）`;
    this.txt_quality.color = sysData.sysEquip.fingColorId(quality)?.colour ?? '#543222';
    this.content.showRows(relicIds, ReliqueItem, (cell, id) => {
      // Types count from 1 but the cell takes an index from 0. An id without a row leaves its cell
      // unset.
      const type = sysData.sysRelique.getReliqueCfg(id)?.type;
      if (type) cell.setData(type - 1, id, NO_PLAN, true, 0, 1);
    });
  }
}

/** What luck may bring. */
export class ReliqueLuckyPointView extends ViewObject {
  layout = ref(RowList);

  override start(): void {
    // Passes ids and not rows, as the item looks up the type again for its cells.
    this.layout.showRows(rows, ReliqueLuckyPointItem, (row, { quality }, i) =>
      row.setData(
        i,
        sysData.sysRelique.getReliqueListByQuality(quality).map(({ id }) => id),
      ),
    );
  }
}
