// What all modes with teams share: halls, seats, applications. On the screen: 组队.

import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { TeamApi } from './team-api';
import { TeamData } from './team-data';
import { teamPushes } from './team-news';

export default feature({
  player: { teamData: TeamData },
  requests: { teamApi: TeamApi },
  pushes: teamPushes,
  atHome: { teams: () => playerData.teamData.find() },
  returned: () => playerData.teamData.refresh(),
});
