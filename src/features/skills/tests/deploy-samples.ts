/*
 * Fills the player state with made-up skills and shows three skill views on it. Each sample
 * changes the shared playerData in place before it touches its view.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { SkillChangeView } from '#features/skills/deploy/skill-change-view';
import type { SkillFightOnView } from '#features/skills/deploy/skill-fight-on-view';
import type { SkillGetRewardView } from '#features/skills/skill-get-reward-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

function ownSkills(): void {
  const ids = sysData.sysSkill.skilllist.map(({ Id }) => Id);
  // By position in the list, levels run 1, 10, 19 and on, and stars go from 0 to 5 and round
  // again.
  Object.assign(playerData.skill.skilldata, {
    skillIdLvs: Object.fromEntries(ids.map((id, i) => [id, 1 + i * 9])),
    skillIdStar: Object.fromEntries(ids.map((id, i) => [id, i % 6])),
  });
}

export default {
  'view/skillChangeView': (view: SkillChangeView) => {
    ownSkills();
    view.initView(2, 1112, null!, 1107, 1);
  },
  'view/skill/skill_fight_on': (_: SkillFightOnView) => {
    ownSkills();
    // One can be activated, one is out of reach.
    own({ 31105: 10 });
    // This must follow ownSkills, which gives each listed skill a level of at least 1.
    Object.assign(playerData.skill.skilldata.skillIdLvs, { 1105: 0, 1108: 0 });
    playerData.skill.usedSkill(0, [1112, 1107]);
  },
  'view/skillGetRewardView': (view: SkillGetRewardView) => {
    playerData.role._roleData.roleType = 2;
    view.init(21_113);
  },
} satisfies Samples;
