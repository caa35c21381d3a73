// Shows new players where to tap.

import { feature } from '#state/feature';
import { SysGuide } from './sys-guide';

export default feature({ tables: { sysGuide: SysGuide } });
