/*
 * Draws the skills of another player, as small seats in his details and as a list of cards that
 * open a skill. Both look the ids up in the skill table, but a seat with an unknown skill is
 * emptied, while the list leaves such an entry out.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import type { ShowEntry } from '#messages/records/player-show';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { Medallion } from '#ui/kit/medallion';
import { RowList } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { SkillCardItem } from '../skills/cells/skill-card-item';

/** A skill of another player in his details. */
export class ShownSkill extends Component {
  seat = ref(Medallion);

  setData({ id = 0, value = 1 }: ShowEntry): void {
    const row = sysData.sysSkill.findById(id);
    // 0 is the quality of an emptied seat; a known skill without a quality gets 1.
    this.seat.quality = row ? (row.equipQualityId ?? 1) : 0;
    this.seat.label.text = row ? `${value}` : '';
    this.seat.icon.node.active = row !== undefined;
    if (row) void setSprite(this.seat.icon, DRD.icon.skillicon + row.icon);
  }
}

/** What another player's skills are. */
export class PlayerSkillInfo extends ViewObject {
  list = ref(RowList);

  initView(entries: readonly ShowEntry[]): void {
    // The ! further down relies on this filter: whatever reaches a card has a row.
    const known = entries.filter(({ id = 0 }) => sysData.sysSkill.findById(id));
    this.list.showRows(known, SkillCardItem, (card, { id = 0, value = 1, valueEx = 1 }) => {
      card.init(sysData.sysSkill.findById(id)!, [id], value, valueEx);
      card.callback = (row, ids) =>
        this.viewManage.open(DRD.viewObject.skillDetails, view => view.init(row, ids, value, valueEx));
    });
  }
}
