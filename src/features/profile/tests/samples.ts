/*
 * Maps view paths to functions that prepare state for showing them. Those with an empty body leave
 * the state alone; the one for the quest view writes task statuses, a total and an unlocked look
 * into the shared `playerData.role`.
 */
import type { Samples } from '#debug/samples';
import type { ChangeSexView } from '#features/profile/change-sex-view';
import type { HeadSelectView } from '#features/profile/head-select-view';
import type { QuestView } from '#features/tasks/quest-view';
import { playerData } from '#state/player-data';
import { SkinType } from '#state/public-def/looks';
import { TaskConditionType } from '#state/public-def/tasks';

export default {
  'view/changeSexView': (_: ChangeSexView) => {},
  'view/headSelectView': (_: HeadSelectView) => {},
  'view/profile/role_info': () => {},
  'view/profile/role_skin': () => {},
  'view/questView': (_: QuestView) => {
    const { role } = playerData;
    role.setTaskStatus({ 2001: -1, 2002: 50, 2003: 88, 2101: -1 });
    role.setTaskConditions({ [TaskConditionType.total_activeCoin]: 60 });
    role.unlockSkin(SkinType.weaponEx, 4001);
  },
} satisfies Samples;
