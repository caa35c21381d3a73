/*
 * Lists the skills of one career by icon. The opener calls initData, which picks the entries and
 * fills the rows.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { CCError } from '#startup/cc-log';
import { sysData } from '#state/sys-data';
import { showRows } from '#ui/kit/row-list';
import { ViewObject } from '#ui/views/view-object';
import { RecommendSkillItem } from './recommend-skill-item';

/** Skills that a career has for itself. */
export class SkillPreview extends ViewObject {
  title_name = ref(Label);
  item_node = ref(Prefab);
  content = ref(Node);
  roleType = 0;
  careerPreview: ViewObject | null = null;
  skilllist: number[][] = [];

  initData(roleType: number, opener: ViewObject | null): void {
    const entries = sysData.sysSkill.getSkillActive1(roleType);
    this.roleType = roleType;
    this.careerPreview = opener;
    this.title_name.text = `${sysData.sysHero.findByIdList(roleType)?.name ?? ''}职业技能预览`;
    // Only logged; the window goes on with an empty list.
    if (entries.length === 0) CCError('技能展示错误');
    // Keeps entries with a single skill: [[101], [102, 103]] leaves [[101]].
    this.skilllist = entries.filter(({ length }) => length < 2);
    showRows(this.content, this.item_node, this.skilllist, RecommendSkillItem, (item, [id = 0]) => {
      item.setData(id);
      // setData fills the name all the same; only its node is hidden.
      item.showName = false;
    });
  }

  onClose(): void {
    this.close();
  }
}
