/*
 * Draws a skill from the skill table and opens its details on a tap. `init` sets the whole cell
 * and hides it when the id has no row; `initAcitiveSkill` and `setSkillActiveTips` then overwrite
 * parts of that, so they have to come after it. `showGifts` fills a row of such cells for one
 * sprite and locks the gifts above its level.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import type { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { setSprite } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import type { SoulSpriteRow } from '../rows';

const NAME = '#FFF4D3';

/** A skill of a sprite, or a gift that it brings into fights. */
export class SoulSkillItem extends Component {
  lv = ref(Label);
  icon = ref(Sprite);
  skillName = ref(Label);
  skillBg = ref(Sprite);
  lockBg = ref(Node);
  #id = 0;
  #level = 0;
  /** Its picture stands for the skill that only this sprite has. */
  #soulId = 0;

  /**
   * `shownLevel` is only printed, while `level` is kept for the details. Gifts print level 1 but
   * hand on the level of the sprite.
   */
  init(id: number, shownLevel: number, level: number, hasName = true, isLocked = false, colour = NAME): void {
    const row = sysData.sysSkill.findById(id);
    this.#soulId = 0;
    // An id without a row is kept as 0, which makes later taps do nothing.
    this.#id = row ? id : 0;
    this.#level = level;
    this.node.active = row !== undefined;
    if (!row) return;
    this.skillName.node.active = hasName;
    this.skillName.text = row.name;
    this.skillName.color = colour;
    this.lv.text = `Lv.${shownLevel}`;
    void setSprite(this.icon, DRD.icon.skillicon + row.icon);
    void setSprite(this.skillBg, DRD.icon.skillquality + row.equipQualityId);
    this.lockBg.active = isLocked;
  }

  initAcitiveSkill(id: number, shownLevel: number, level: number, soulId: number): void {
    this.init(id, shownLevel, level);
    // Set after `init`, which puts it back to 0 so that a reused cell doesn't pass on the sprite
    // it showed before.
    this.#soulId = soulId;
    const item = sysData.sysItem.getItemCfg(soulId);
    if (item) void setSprite(this.icon, DRD.icon.itemPath + item.icon);
  }

  setSkillActiveTips(level: number): void {
    this.skillName.text = `${level}级解锁`;
  }

  onclickSkillDetail(): void {
    if (!this.#id) return;
    // The fields are read once the view has loaded, so a cell that was refilled meanwhile passes
    // its new skill.
    viewManage.shortLoad(DRD.viewObject.petSkillTips, view => {
      view.show();
      view.setData2(this.#id, this.#level, this.#soulId);
    });
  }
}

/** The gifts of a sprite; those that are still to come tell the level that brings them. */
export function showGifts(
  content: Node,
  cell: Prefab,
  { magicList, quality }: SoulSpriteRow,
  level: number,
  colour = NAME,
): void {
  const unlocks = sysData.sysSoulSprite.getSoulSpriteQualityCfg(quality)?.magicListUnlock ?? [];
  showRows(content, cell, magicList, SoulSkillItem, (item, id, i) => {
    // Gifts and unlock levels are matched by place. With unlocks of 1, 10 and 20, a sprite of
    // level 12 has two open gifts, and the third reads 20级解锁. A gift without an entry counts as
    // open from 0.
    const from = unlocks[i] ?? 0;
    item.init(id, 1, level, true, level < from, colour);
    if (level < from) item.setSkillActiveTips(from);
  });
}
