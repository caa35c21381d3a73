/*
 * Lists the talent levels of one relic with the star that unlocks them. `initView` fetches the
 * relic's talents and has the row list fill one row per talent, and the row looks up the star's
 * values and puts them into the relic's text.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { highlighted, talentOf } from '../talent-text';

/** A level of the talent, and the star that brings it. */
export class ReliqueTalentDescItem extends Component {
  txt_name = ref(Label);
  txt_limit = ref(Label);
  txt_desc = ref(RichText);
  idx = 0;

  setData(index: number, relicId: number, talent: { skill_lv: number; star_lv: number } | undefined): void {
    this.idx = index;
    if (!talent) return;
    const { sysRelique } = sysData;
    this.txt_name.text = `${talent.skill_lv}级天赋`;
    // The first level comes with the relic itself, so it names no star.
    this.txt_limit.text = talent.skill_lv === 1 ? '获得符文激活' : `符文${talent.star_lv}星时解锁`;
    // The text is a template and the star row holds its values, so the description is written only
    // when both exist.
    const row = sysRelique.getReliqueStarCfg(relicId, talent.star_lv);
    const text = sysRelique.getReliqueCfg(relicId)?.text;
    if (row && text !== undefined) this.txt_desc.text = highlighted(text, talentOf(row));
  }
}

/** All levels of a relic's talent. */
export class ReliqueTalentDetails extends Component {
  content = ref(RowList);

  initView(relicId: number): void {
    const talents = sysData.sysRelique.getReliqueTalentList(relicId);
    if (talents.length === 0) return;
    this.content.showRows(talents, ReliqueTalentDescItem, (row, talent, i) =>
      row.setData(i, relicId, talent),
    );
  }
}
