/*
 * Lists what raises the own guild's members on one road, with the present strength of each buff.
 * The values are gathered by buff id, from the building's level and from the artifacts placed on
 * that road, and each row of the buff table then gets its value and turns it into a percentage.
 */
import { Component } from '#engine/component';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { Side } from '../kinds';
import { WarBuff, type WarBuffRow } from '../rows';

export class WarBuffItem extends Component {
  icon = ref(Sprite);
  nameTxt = ref(Label);
  value = ref(Label);
  text = ref(Label);

  /** In thousandths of a percent; without one it is no fixed number. */
  init({ name, icon, text }: WarBuffRow, value: number | undefined): void {
    void setSprite(this.icon, icon);
    this.nameTxt.text = name;
    this.text.text = text;
    // Only undefined leaves the field blank: 0 still reads +0%, and 2500 reads +2.5%.
    this.value.text = value === undefined ? '' : `+${value / 1000}%`;
  }
}

/** What raises the members of the own guild on a road. */
export class GuildWarBuffTips extends Component {
  rows = ref(RowList);

  show(road: number): void {
    const { guildWar } = playerData;
    const { sysGuildWar } = sysData;
    const placed = guildWar.getRoadGodEquipData(Side.own, road);
    // A buff id without an entry here gives undefined, so its row shows no number. A building
    // level without a table row counts as 0.
    const values: Record<number, number | undefined> = {
      [WarBuff.building]: sysGuildWar.getGuildWarBuildCfg(guildWar.buildLv)?.attr ?? 0,
      [WarBuff.artifacts]: placed.reduce((sum, { total_add = 0 }) => sum + total_add, 0),
    };
    this.rows.showRows(sysGuildWar.battleBuff, WarBuffItem, (row, buff) => row.init(buff, values[buff.id]));
  }
}
