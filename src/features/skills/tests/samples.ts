/*
 * Prepares made-up player data for the skill views and opens them with fitting arguments. The
 * samples that show owned skills call ownSkills first, which rewrites the shared playerData; the
 * others need only a role number or the static tables. State therefore carries over from one
 * sample to the next, and a sample that wants another role has to set it after ownSkills.
 */
import { own } from '#debug/sample-data';
import type { Samples } from '#debug/samples';
import type { SkillDetails } from '#features/skills/details/skill-details';
import type { SkilldetailsUpgrade } from '#features/skills/details/skilldetails-upgrade';
import type { SkillPreview } from '#features/skills/recommended/skill-preview';
import type { SkillRecommendView } from '#features/skills/recommended/skill-recommend-view';
import type { SkillGetRewardView } from '#features/skills/skill-get-reward-view';
import type { SkillMainView } from '#features/skills/skill-main-view';
import type { SkillStarTipsView } from '#features/skills/stars/skill-star-tips-view';
import type { SkillStarUpgradePreview } from '#features/skills/stars/star-steps';
import type { SelectSkillPieceView } from '#features/skills/upgrade/select-skill-piece-view';
import type { SkillUpgradeView } from '#features/skills/upgrade/skill-upgrade-view';
import { playerData } from '#state/player-data';
import { sysData } from '#state/sys-data';

const KNIGHT = 8;

/** A swordsman with all of his skills but two, of which one can be activated. */
function ownSkills(): void {
  playerData.role._roleData.roleType = KNIGHT;
  const ids = sysData.sysSkill.getSkillActive(KNIGHT).flat();
  own({ 1057: 123_456, 1078: 999, 1079: 12, 31101: 1234, 31105: 10, 31107: 25, 31108: 8, 31112: 60 });
  // With the index counted over the flattened list, levels are 1, 5, 9 and on, and stars go from 1
  // to 5 and round again.
  Object.assign(playerData.skill.skilldata, {
    skillIdLvs: Object.fromEntries(ids.map((id, i) => [id, 1 + i * 4])),
    skillIdStar: Object.fromEntries(ids.map((id, i) => [id, 1 + (i % 5)])),
  });
  // Comes after the assignment above, which replaces the whole level map and would undo these
  // zeros.
  Object.assign(playerData.skill.skilldata.skillIdLvs, { 1105: 0, 1108: 0 });
  playerData.skill.usedSkill(0, [1112, 1107, 1114, 0, 0]);
}

/**
 * Lives as long as the module: the first, third and fifth openings switch to the star tab, those
 * between stay on the tab that initData leaves.
 */
let pages = 0;

export default {
  'view/skill/skill_main': (_: SkillMainView) => ownSkills(),
  'view/skillUpgradeView': (view: SkillUpgradeView) => {
    ownSkills();
    const row = sysData.sysSkill.findById(1107)!;
    view.initData(row, [1107], [[1112], [1107], [1106]], 1);
    // Another page each time.
    if (pages++ % 2 === 0) view.onClickTab(null, 'star');
  },
  'view/selectSkillPieceView': (view: SelectSkillPieceView) => {
    ownSkills();
    view.setData([4, 20], [[1078, 12]]);
  },
  'view/skillDetails': (view: SkillDetails) => {
    ownSkills();
    // Set after ownSkills, which would put KNIGHT back.
    playerData.role._roleData.roleType = 2;
    view.init(sysData.sysSkill.findById(1113)!, [1113, 1114], 1, 1);
  },
  'view/skillGetRewardView': (view: SkillGetRewardView) => {
    ownSkills();
    view.init(sysData.sysSkill.findById(1107)!.item!);
  },
  'view/hero_skilldetails_upgrade': (view: SkilldetailsUpgrade) => {
    ownSkills();
    view.init(sysData.sysSkill.findById(1107)!);
  },
  'view/skill/recommended/skill_recommend': (view: SkillRecommendView) => {
    ownSkills();
    view.initView();
  },
  'view/skillPreview': (view: SkillPreview) => view.initData(KNIGHT, null),
  'view/skillDetailsTips': (view: SkillStarTipsView) =>
    view.initView(sysData.sysSkill.getSkillStarList(1107), 3),
  'view/skillStarUpgradePreview': (view: SkillStarUpgradePreview) =>
    view.init(2, sysData.sysSkill.getSkillStarList(1107)),
} satisfies Samples;
