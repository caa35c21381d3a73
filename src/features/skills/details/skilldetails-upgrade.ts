/*
 * Lists levels with their texts in a scroll list, for a skill or for a buff. init and setData each
 * turn their source into titles and texts, and #show fills the same list with them, replacing what
 * was there.
 */
import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { Component } from '#engine/component';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { ScrollView } from '#engine/ui/scroll-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { XScrollView } from '#ui/lists/x-scroll-view';
import { ViewObject } from '#ui/views/view-object';
import { describe, effectText } from '../upgrade/skill-panel';
import { replaceBuffText } from './buff-text';

/** Rows at most, of skills and of buffs. */
const SKILL_LEVELS = 21;
const BUFF_LEVELS = 19;

interface Level {
  title: string;
  text: string;
}

/** A level and what it brings. */
export class SkilldetailsUpgradeItem extends Component {
  title = ref(Label);
  txt_desc = ref(RichText);

  setData({ title, text }: Level): void {
    this.title.text = title;
    this.txt_desc.text = text;
  }
}

/** What a skill or a buff becomes, level by level. */
export class SkilldetailsUpgrade extends ViewObject {
  scro = ref(ScrollView);
  itemPrefab = ref(Prefab);
  /**
   * Set by init alone; a list made by setData does not touch it.
   */
  skilldata: SkillRow | null = null;
  #list: XScrollView | null = null;

  override onDestroy(): void {
    this.#list?.destroy();
  }

  /** From the player's level to the highest that the star allows. */
  init(row: SkillRow): void {
    this.skilldata = row;
    const { skill } = playerData;
    const star = sysData.sysSkill.shownStar(row.Id, skill.getSkillStar(row.Id));
    const from = Math.max(1, skill.getSkillLV(row.Id));
    // The player's level is the lower bound, so at least one row appears even if the star's
    // highest level is below it.
    const last = Math.max(from, sysData.sysSkill.getSkillMaxLevel(row.Id, star));
    // Both ends count: from level 5 to 10 makes 10 - 5 + 1 = 6 rows. Beyond 21 the highest levels
    // are cut off.
    const length = Math.min(SKILL_LEVELS, last - from + 1);
    this.#show(
      Array.from({ length }, (_, i) => ({
        title: `${row.name}Lv.${from + i}`,
        text: describe(row, `+${effectText(row.Id, from + i, star)}`),
      })),
    );
  }

  /** One row for each level, the first for level 1. */
  setData(rows: readonly { buffid: number; addAttr: readonly number[] }[], startLevel: number): void {
    const from = Math.max(1, startLevel);
    // Level 3 stands at index 2, so a start at 3 takes indexes 2 to 20, which are levels 3 to 21.
    // A start beyond the last row gives an empty list.
    const levels = rows.slice(from - 1, from - 1 + BUFF_LEVELS);
    this.#show(
      levels.map(({ buffid, addAttr }, i) => ({
        title: `${sysData.sysSkill.findById(buffid)?.name ?? ''}Lv.${from + i}`,
        text: replaceBuffText(buffid, addAttr),
      })),
    );
  }

  #show(levels: readonly Level[]): void {
    // The list is created on first use and kept for later calls, which is why it has to be cleared
    // before filling.
    this.#list ??= new XScrollView(this.scro);
    this.#list.clear();
    for (const level of levels) {
      const slot = this.#list.add<Level>(this.itemPrefab);
      slot.data = level;
      // The text is set once the slot has its item, and the row is fitted afterwards because texts
      // differ in length.
      slot.initCallback = () => {
        slot.scrollItem?.getComponent(SkilldetailsUpgradeItem)?.setData(level);
        slot.fitRow();
      };
    }
  }
}
