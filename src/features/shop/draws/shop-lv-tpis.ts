/*
 * Shows a table of the qualities that draws of one level can bring, with the share of each, and
 * lets the player leaf through the levels. `init` stores type and level and has `initView` rebuild
 * the rows; the arrow buttons come back to `init` with the neighbouring level. Only the level on
 * display changes, not the level that the player has reached.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { type DrawType, shareText } from '../sys-shop';

/** By quality. */
const colours = ['#434343', '#317449', '#354c80', '#681888', '#8c6403', '#9d480f', '#ff4300', '#a10e65'];

/** To the next level or the one before. */
export const LvTipsTwo = { add: 1, red: 2 } as const;

/** A quality and how likely it is. */
export class ShopLvtipsItem extends Component {
  icon = ref(Sprite);
  qualitylabel = ref(Label);
  scalelabel = ref(Label);

  init(quality: number, name: string, rate: string): void {
    const frame = sysData.sysEquip.fingColorId(quality)?.bottom;
    // Without a frame for the quality, the icon keeps the picture it has.
    if (frame) void setSprite(this.icon, DRD.icon.equipQuality + frame);
    this.qualitylabel.text = name;
    this.upLabel(rate);
    // Qualities count from 1 and colours from 0, so quality 3 takes entry 2; one beyond the list
    // gets the first colour.
    for (const label of [this.qualitylabel, this.scalelabel])
      label.color = colours[quality - 1] ?? colours[0]!;
  }

  upLabel(rate: string): void {
    this.scalelabel.text = rate;
  }
}

/** What draws of a level bring, and those of the levels around it. */
export class ShoplvTpis extends ViewObject {
  layout = ref(RowList);
  lvlabel = ref(Label);
  prevBtn = ref(Node);
  nextBtn = ref(Node);
  type: DrawType = 1;
  lv = 1;

  init(type: DrawType, lv: number): void {
    this.type = type;
    this.lv = lv;
    this.initView();
  }

  initView(): void {
    const { sysShop, sysPet, sysEquip } = sysData;
    const { type, lv } = this;
    this.layout.showRows(sysShop.getShares(type, lv), ShopLvtipsItem, (item, share, i) => {
      // Shares are in order of quality. Where the list of pet qualities has no entry at this
      // place, the place itself gives the id: index 0 becomes quality 1, and the name then comes
      // from `fingColorId`.
      const { id = i + 1, qualityName } = sysPet.qualitylist[i] ?? {};
      item.init(id, qualityName ?? sysEquip.fingColorId(id)?.name ?? '', shareText(share));
    });
    this.lvlabel.text = `LV ${lv}`;
    this.prevBtn.active = lv > 1;
    this.nextBtn.active = lv < sysShop.getMaxLv(type);
  }

  onclickButton(_event: unknown, data: string): void {
    // Whatever is not `add` goes back a level.
    const next = this.lv + (Number(data) === LvTipsTwo.add ? 1 : -1);
    // Holds the range from 1 to the highest level even if a tap arrives while its button should be
    // hidden.
    if (next < 1 || next > sysData.sysShop.getMaxLv(this.type)) return;
    this.init(this.type, next);
    this.lvlabel.text = `LV.${next}`;
  }
}
