/*
 * Draws a career from its row in sysHero: model, texts, skills and attributes. CareerView fills
 * the whole panel and hands each skill to a CareerSkill row, which remembers its id for the tips.
 * showCareerModel stands apart because the rows of the choice and the tree of careers use it as
 * well.
 */
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { Sprite } from '#engine/ui/sprite';
import { DRD } from '#state/drd';
import { sysData } from '#state/sys-data';
import { loadUIRoleModel, revealNum, setSprite } from '#state/utils';
import { RowList } from '#ui/kit/row-list';
import { viewManage } from '#ui/views/view-manage';
import type { ViewObject } from '#ui/views/view-object';
import { GrowthRow } from '#ui/widgets/growth-row';

/** The hero as the career dresses him. */
export function showCareerModel(career: number, holder: Node): Promise<Node | null> {
  const { sysHero, sysEquip } = sysData;
  // The first entry of clothes is the weapon and the third the body; the second is skipped. A
  // missing entry becomes 0, and a look that is not in the table gives an empty model name.
  const [weapon = 0, , body = 0] = sysHero.findByIdList(career)?.clothes ?? [];
  const modelOf = (look: number) => sysEquip.findExteriorRefById(look)?.model ?? '';
  return loadUIRoleModel(DRD.model.role + modelOf(body), modelOf(weapon), null, holder);
}

/** A skill that comes with a career. */
export class CareerSkill extends Component {
  icon = ref(Sprite);
  txt_name = ref(Label);
  #id = 0;

  setData(id: number): void {
    this.#id = id;
    const row = sysData.sysSkill.findById(id);
    this.txt_name.text = row?.name ?? '';
    void setSprite(this.icon, DRD.icon.skillicon + (row?.icon ?? ''));
  }

  onClickSkill(): void {
    viewManage.open(DRD.viewObject.talentSkillTips, view => view.setData(this.#id));
  }
}

/** What a career looks like, can do and adds. */
export class CareerView extends Component {
  hero_model = ref(Node);
  txt_name = ref(Label);
  txt_desc = ref(Label);
  /** For the player's own career his level, for others the one that leads on. */
  txt_level = ref(Label);
  skills = ref(RowList);
  attributes = ref(RowList);
  /** The first career adds nothing. */
  txt_none = ref(Label);

  setData(career: number, level: number, _heroView: ViewObject | null, isPreview: boolean): void {
    const row = sysData.sysHero.findByIdList(career);
    // An unknown career leaves the panel as it was.
    if (!row) return;
    this.txt_name.text = row.name;
    this.txt_desc.text = row.text;
    // With lvMAX 80 a preview reads 80级可进阶, whatever level was passed in. An awakened career has
    // no such step, so the next line replaces the text.
    this.txt_level.text = isPreview ? `${row.lvMAX}级可进阶` : `Lv.${level}`;
    if (isPreview && row.awakening === 1) this.txt_level.text = '觉醒职业';
    void showCareerModel(career, this.hero_model);
    // The attack skills come first, the career's own skill last.
    this.skills.showRows([...row.attack, row.careerSkill], CareerSkill, (skill, id) => skill.setData(id));
    this.txt_none.node.active = row.attr.length === 0;
    this.attributes.showRows(row.attr, GrowthRow, (line, [id, value]) =>
      line.init(sysData.sysEquip.attrName(id), `+${revealNum(id, value, true)}`),
    );
  }
}
