import { feature } from '#state/feature';
import { RoleData } from './role-data';
import { SysHero } from './sys-hero';

export default feature({
  player: { role: RoleData },
  tables: { sysHero: SysHero },
});
