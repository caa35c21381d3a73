/*
 * Fills a window that sets the attack bonus of the present draw count beside that of the next
 * step, for qualities 3 to 8. init picks both table rows by the count, bonusFor turns a row and a
 * quality into a number, and the list items get finished strings which they show in the colour of
 * the quality. The view that opened this window is kept, so that the way to the summon page can
 * close both.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { setBoxlvNumScale, setSprite } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import type { TDAttrAddRow } from '../rows';
import { share } from '../run/shares';
import { bonusOf } from '../run/td-game-data';

const qualities = [3, 4, 5, 6, 7, 8];

/**
 * Adds the bonus of the one quality to that for all qualities before share converts the sum. A
 * missing row or entry counts as 0.
 */
const bonusFor = (row: TDAttrAddRow | undefined, quality: number): number =>
  row ? share((bonusOf(row, quality)?.[0]?.[1] ?? 0) + (row.qualityall?.[0]?.[1] ?? 0)) : 0;

/** What the draws of the player are worth in runs, now and with the next step. */
export class TDEffectPreview extends ViewObject {
  effectItem = ref(Prefab);
  effectLayout = ref(Node);
  total = ref(Label);
  currExtraSummonCount = ref(Label);
  nextExtraSummonCount = ref(Label);
  #entrance: ViewObject | null = null;

  init(count: number, entrance: ViewObject): void {
    this.#entrance = entrance;
    const rows = sysData.sysTowerDefend.tdCompanionlevelAttrAddRef;
    // This needs rows in ascending callTimes. With steps at 10, 50 and 100, a count of 60 gives 50
    // now and 100 next. Below the first step place is -1, so now is undefined and shows 0 while
    // next is the first row. On the last row both columns show the same.
    const place = rows.findLastIndex(({ callTimes }) => callTimes <= count);
    const [now, next] = [rows[place], rows[Math.min(place + 1, rows.length - 1)]];
    this.total.text = `累计召唤${count}次`;
    this.currExtraSummonCount.text = String(now?.callTimes ?? 0);
    this.nextExtraSummonCount.text = String(next?.callTimes ?? 0);
    showRows(this.effectLayout, this.effectItem, qualities, TDEffectPreviewItem, (item, quality) =>
      item.init(
        `攻击加成  +${setBoxlvNumScale(bonusFor(now, quality), 1)}`,
        setBoxlvNumScale(bonusFor(next, quality), 1),
        quality,
      ),
    );
  }

  onclickGotoSummon(): void {
    this.close();
    this.#entrance?.close();
    sysData.sysFuncOpen.goHome(Functions.PET_SUMMON);
  }
}

export class TDEffectPreviewItem extends Component {
  bg = ref(Sprite);
  nowVal = ref(Label);
  nextVal = ref(Label);
  quality = ref(Label);

  init(now: string, next: string, quality: number): void {
    const look = sysData.sysEquip.quality_color[quality - 1] ?? sysData.sysEquip.fingColorId(quality);
    this.nowVal.text = now;
    this.nextVal.text = next;
    this.quality.text = look?.name ?? '';
    if (!look) return;
    this.quality.color = look.colour;
    void setSprite(this.bg, DRD.icon.boxlvbg + look.probability);
  }
}
