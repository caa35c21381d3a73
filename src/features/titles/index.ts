// Ranks that raise the highest level, for tasks. On the screen: 头衔.

import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { Functions } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';
import { ActivityTitlesGuide, titleGuide } from '../role/title-guide';
import { SysActivityTitles } from './sys-activity-titles';
import { TittleApi } from './tittle-api';

/** The main line is fought on the home screen, which shows what the player was sent for. */
function showMainLine(): void {
  viewManage.closeAllView();
  const guide = titleGuide.guideId || ActivityTitlesGuide.passLv;
  titleGuide.guideId = 0;
  overallEventTarget.emit('WeakGuide', { guide, gobuttonListid: 0 });
}

export default feature({
  tables: { sysTitles: SysActivityTitles },
  requests: { tittleApi: TittleApi },
  opens: { [Functions.MAIN_LINE]: showMainLine },
});
