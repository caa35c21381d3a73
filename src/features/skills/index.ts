// What the hero casts. On the screen: 技能; in messages: skillNew.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { ItemType } from '#state/public-def/items';
import type { RedPointType } from '#state/public-def/red-points';
import { sysData } from '#state/sys-data';
import { viewManage } from '#ui/views/view-manage';
import { SkillApi } from './skill-api';
import { SkillData } from './skill-data';
import { hasSkillNews } from './skill-dots';
import { SysSkill } from './sys-skill';

/**
 * Adds to the shared list of events, so that senders and listeners are checked against these
 * payloads. It exists for the type checker only and does nothing at run time.
 */
declare module '#state/event-payloads' {
  interface EventPayloads {
    SkillChangeGroupName: [];
    SkillUpStar: [skillIds: number[]];
    UpdateSkillTabRedPoint: [notice: { type: RedPointType }];
  }
}

/**
 * Without a row for the chosen skill the result is that empty value itself, not an object with
 * gaps.
 */
function bestSkill() {
  const row = sysData.sysSkill.getSkillCfg(playerData.skill.getHighFightOnSkill());
  return row && { icon: DRD.icon.skillicon + row.icon, quality: row.equipQualityId };
}

function openRecommended(): void {
  viewManage.open('view/skill/recommended/skill_recommend', view => view.initView());
}

/**
 * The keys are the names the views use: playerData.skill, sysData.sysSkill and gameApi.skillApi.
 * Renaming one here means changing its users too.
 */
export default feature({
  player: { skill: SkillData },
  tables: { sysSkill: SysSkill },
  requests: { skillApi: SkillApi },
  dots: {
    [Functions.SKILLS]: hasSkillNews,
    // Wrapped in a function so that playerData is read when the dot is asked for, not when this
    // module loads.
    [Functions.RECOMMENDED_SKILLS]: () => playerData.skill.getAllRecommendRed(),
  },
  inUse: { [Functions.SKILLS]: bestSkill },
  opens: { [Functions.RECOMMENDED_SKILLS]: openRecommended },
  items: {
    [ItemType.ItemTypeSkill]: {
      present: itemId => viewManage.open(DRD.viewObject.skillGetRewardView, view => view.init(itemId)),
    },
  },
  returned: ({ skillInfo }) => playerData.skill.replaceAll(skillInfo),
});
