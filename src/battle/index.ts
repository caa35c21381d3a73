import { feature } from '#state/feature';
import { useFightField } from '#ui/views/slots';
import { hpTipsCache } from './effects/hp-tips-cache';
import { enemyCache } from './field/enemy-cache';
import { ffManage } from './field/ff-manage';
import { SysMonster } from './field/sys-monster';

useFightField(ffManage);

/** The fight. Everything above it finds its units, fields and screens through `ffManage`. */
export const battle = feature({
  components: import.meta.glob(['./**/*.ts', '!./**/*.test.ts', '!./testing/**', '!./index.ts'], {
    eager: true,
  }),
  tables: { sysMonster: SysMonster },
  restart: () => {
    enemyCache.clear();
    hpTipsCache.clear();
  },
});
