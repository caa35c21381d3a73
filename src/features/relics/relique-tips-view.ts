/*
 * Fills a panel about one relic from the type, id, level and star that the caller hands in. The
 * view only passes them on to the details component, which looks up the rows and sets every part
 * in a single call. Nothing is kept between calls, so each new relic needs a full call again.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { sysData } from '#state/sys-data';
import { ViewObject } from '#ui/views/view-object';
import { NO_PLAN, ReliqueItem } from './cells/relique-item';
import { ReliqueStarItem } from './cells/relique-star-item';
import { ReliqueQualityName } from './quality-names';
import { sameForAll, talentText } from './talent-text';
import { ReliqueTalentDetails } from './upgrade/relique-talent-details';

/** All that there is to know of a relic. */
export class RelicDetails extends Component {
  reliqueItem = ref(ReliqueItem);
  txt_name = ref(Label);
  txt_quality = ref(Label);
  starItem = ref(ReliqueStarItem);
  slotAttr = ref(RichText);
  starAttr = ref(RichText);
  txt_desc = ref(RichText);
  talents = ref(ReliqueTalentDetails);

  show(type: number, id: number, level: number, star: number): void {
    const { sysRelique, sysEquip } = sysData;
    const row = sysRelique.getReliqueCfg(id);
    // An id without a row leaves the panel as it was.
    if (!row) return;
    // The tables start at 1, so a slot at level 0 is explained with the values of level 1, while
    // the cell still gets the real level.
    const [shownLevel, shownStar] = [Math.max(1, level), Math.max(1, star)];
    this.reliqueItem.canTouch = false;
    // The cell counts slots from 0 but types run from 1: type 5 goes in as 4.
    this.reliqueItem.setData(type - 1, id, NO_PLAN, true, level, 0);
    this.txt_name.text = row.name;
    this.txt_name.color = sysEquip.fingColorId(row.quality)?.colour ?? '#543222';
    this.txt_quality.text = `【${ReliqueQualityName[row.quality - 1]}】`;
    this.starItem.setData(shownStar);
    // A missing row becomes an empty list, which gives no names.
    const bySlot = sameForAll(sysRelique.getReliqueStrengthCfg(type, shownLevel)?.attr ?? []);
    const byStar = sameForAll(sysRelique.getReliqueStarCfg(id, shownStar)?.attr ?? []);
    this.slotAttr.text = `<b>共鸣效果：</b>${bySlot.names}+${bySlot.value}`;
    this.starAttr.text = `<b>拥有效果：</b>${byStar.names}+${byStar.value}`;
    this.txt_desc.text = `<b>天赋：</b>${talentText(id, shownStar)}`;
    this.talents.initView(id);
  }
}

/** Tells of a relic, and changes nothing. */
export class ReliqueTipsView extends ViewObject {
  details = ref(RelicDetails);

  initView(type: number, id: number, level: number, star = 1): void {
    this.details.show(type, id, level, star);
  }
}
