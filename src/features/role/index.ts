import { feature } from '#state/feature';
import { playerData } from '#state/player-data';
import { PlayerApi } from './level-up/player-api';
import { RoleData } from './role-data';
import { SysHero } from './sys-hero';

export default feature({
  player: { role: RoleData },
  tables: { sysHero: SysHero },
  requests: { playerApi: PlayerApi },
  returned: ({ playerInfo = {} }) => playerData.role.replaceAll(playerInfo),
});
