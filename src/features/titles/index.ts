// Ranks that raise the highest level, for tasks. On the screen: 头衔.

import { DRD } from '#state/drd';
import { feature } from '#state/feature';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { Functions } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { isSkipGuide } from '#ui/home/info/weak-guides';
import { viewManage } from '#ui/views/view-manage';
import { ActivityTitlesGuide, beginTitleGuide, titleGuide } from '../role/title-guide';
import { SysActivityTitles } from './sys-activity-titles';
import { TittleApi } from './tittle-api';

/** The main line is fought on the home screen, which shows what the player was sent for. */
function showMainLine(): void {
  viewManage.closeAllView();
  const guide = titleGuide.guideId || ActivityTitlesGuide.passLv;
  titleGuide.guideId = 0;
  overallEventTarget.emit('WeakGuide', { guide, gobuttonListid: 0 });
}

/** On the home screen the player's title leads to them, which a hand shows, unless he wants no guides. */
function showTitles(): void {
  if (playerData.isReview || isSkipGuide()) {
    viewManage.open(DRD.viewObject.tittleView);
    return;
  }
  beginTitleGuide();
  sysData.sysFuncOpen.closeHomeTopView();
}

export default feature({
  tables: { sysTitles: SysActivityTitles },
  requests: { tittleApi: TittleApi },
  opens: { [Functions.MAIN_LINE]: showMainLine, [Functions.TITLES]: showTitles },
});
