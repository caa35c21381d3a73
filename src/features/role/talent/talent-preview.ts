/*
 * Shows the talent trees of the career given to `initView`, one type at a time. Choosing a type
 * runs `#showTree`, which fills the tree and marks the tabs, and then `#look`, which describes one
 * talent in the labels. It begins with the first type and its first talent.
 */
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { sysData } from '#state/sys-data';
import { ViewObject } from '#ui/views/view-object';
import type { TalentRow } from './talent-lookup';
import { describe, makeTabs, type TalentItem, TalentTree } from './talent-tree';

/** The trees of any career, only to be looked at. */
export class TalentPreview extends ViewObject {
  content = ref(Node);
  talentItem = ref(Prefab);
  tree = ref(TalentTree);
  intro_Labeltalent = ref(Label);
  introduce1label = ref(Label);
  introduce3label = ref(RichText);
  roleType = 0;
  #tabs: readonly TalentItem[] = [];

  initView(roleType: number): void {
    this.roleType = roleType;
    const types = sysData.sysHero.findByIdList(roleType)?.openTalentType ?? [];
    // The tabs have to be stored before the first tree is shown, since `#showTree` goes through
    // `#tabs`. A career without types leaves the tree as it was.
    this.#tabs = makeTabs(this.content, this.talentItem, types, this.#showTree);
    if (types[0]) this.#showTree(types[0]);
  }

  #showTree = (type: number): void => {
    const rows = sysData.sysHero.findByTalentRef(type);
    for (const tab of this.#tabs) tab.setType(type);
    this.tree.show(rows, this.#look);
    this.tree.refresh(false);
    if (rows[0]) this.#look(rows[0]);
  };

  /**
   * An arrow field, like `#showTree`, so that `this` still holds when it is handed over as a
   * callback.
   */
  #look = (row: TalentRow): void => {
    const { level, most, text, notice } = describe(row);
    this.tree.choose(row);
    this.intro_Labeltalent.text = `${row.name}  (${level}/${most})`;
    this.introduce1label.text = text;
    this.introduce3label.node.active = notice !== '';
    this.introduce3label.text = notice;
  };
}
