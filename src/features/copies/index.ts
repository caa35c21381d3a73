import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { CopyApi } from './copy-api';
import { CopyData } from './copy-data';
import { SysCopy } from './sys-copy';

export default feature({
  player: { copyData: CopyData },
  tables: { sysCopy: SysCopy },
  requests: { copyApi: CopyApi },
  // The answer to the end of a fight may have been lost.
  returned({ playerInfo: { copyLevel, copyScore, copyChapter } = {} }) {
    Object.assign(playerData.role._roleData, { copyLevel, copyScore, copyChapter });
    overallEventTarget.emit('CopyEndEvent');
  },
});
