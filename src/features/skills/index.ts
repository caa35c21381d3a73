import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { SkillApi } from './skill-api';
import { SkillData } from './skill-data';
import { SysSkill } from './sys-skill';

export default feature({
  player: { skill: SkillData },
  tables: { sysSkill: SysSkill },
  requests: { skillApi: SkillApi },
  returned: ({ skillInfo }) => playerData.skill.replaceAll(skillInfo),
});
