import type { SkillRow } from '#battle/units/casts/f-skill-data';
import { Component } from '#engine/component';
import { Node } from '#engine/node';
import { Prefab } from '#engine/prefab';
import { ref } from '#engine/refs';
import { Label } from '#engine/ui/label';
import { RichText } from '#engine/ui/rich-text';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';
import { setNumScale, WHOLE } from '#state/utils';
import { showRows } from '#ui/kit/row-list';
import { CelebrationView } from '#ui/views/celebration-view';
import { SkillCardItem } from './cells/skill-card-item';
import { SkillTypeStarDetailItem } from './stars/star-rows';

/** Presents a skill that is worth a moment, with all that it can become. */
export class SkillGetRewardView extends CelebrationView {
  quality = ref(Label);
  skillName = ref(Label);
  skillItem = ref(SkillCardItem);
  skillDetailContent = ref(Node);
  detailRow = ref(Prefab);
  content = ref(Node);
  pref_item = ref(Prefab);

  /** The item that stands for the skill. */
  init(itemId: number): void {
    this.hold();
    const { sysPet, sysSkill } = sysData;
    const { bag, skill } = playerData;
    const rows = skillsOf(itemId);
    const [first] = rows;
    this.skillItem.node.active = first !== undefined;
    if (!first) return;
    const { equipQualityId: quality = 1 } = first;
    this.quality.text = sysPet.findByIdQuality(quality)?.qualityName ?? '';
    this.skillName.text = rows.map(({ name }) => name).join('/');
    for (const label of [this.quality, this.skillName]) label.color = sysPet.getPetQualityColor(quality);

    const ids = rows.map(({ Id }) => Id);
    this.skillItem.isDisplay = true;
    this.skillItem.callback = () => this.onclickClose();
    this.skillItem.setData(first, ids);
    // The rows below tell who can use it.
    this.skillItem.transfer.active = false;
    // Copies of a known skill become pieces as they come, so the bag alone doesn't tell.
    const isNew = skill.getSkillLV(first.Id) === 0 || skill.getNewStateById(first.Id);
    this.skillItem.newNode.active = isNew && bag.getAmount(itemId) <= 0;
    showRows(this.skillDetailContent, this.detailRow, rows, NewSkillRow, (row, skill) => row.setData(skill));

    const stars = sysSkill.getAllTypeShowStarList(first.Id).sort((a, b) => a.star - b.star);
    showRows(this.content, this.pref_item, stars, SkillTypeStarDetailItem, (row, star) =>
      row.setData(star, star.star),
    );
  }
}

/** The skills of the item's place, also where they belong to another career. */
function skillsOf(itemId: number): SkillRow[] {
  const { sysSkill } = sysData;
  const own = sysSkill.getSkillItem(itemId, playerData.getRoleId());
  if (own) return own.flatMap(id => sysSkill.findById(id) ?? []);
  return sysSkill.skilllist.filter(({ item }) => item === itemId).slice(0, 1);
}

/** What a new skill does, and who can use it. */
export class NewSkillRow extends Component {
  txt_skill_name = ref(Label);
  txt_skill_tips = ref(Label);
  txt_bufftips = ref(RichText);

  setData({ Id, name, txt = '', roleId = 0 }: SkillRow): void {
    const career = sysData.sysHero.findByIdList(roleId)?.name ?? '所有职业';
    const [now, next] = [1, 2].map(level => {
      const effect = sysData.sysSkill.findByIdSkilllV(Id, level)?.effect?.[1] ?? 0;
      return setNumScale(effect / WHOLE, 0);
    });
    this.txt_skill_name.text = name;
    this.txt_skill_tips.text = `${career}解锁`;
    this.txt_bufftips.text = txt.replace('#{1}', `+${now}`).replace('#{2}', `(+${next})`);
  }
}
