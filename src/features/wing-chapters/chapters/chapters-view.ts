import { ref } from '#engine/refs';
import { overallEventTarget } from '#state/overall-event-target';
import { playerData } from '#state/player-data';
import { GuideType } from '#state/public-def/functions';
import { sysData } from '#state/sys-data';
import { RowList } from '#ui/kit/row-list';
import { FullScreenView } from '#ui/views/full-screen-view';
import { ChapterCard } from './chapter-card';

/** With this step the guide goes on at the map. */
const AT_MAP = 3;

/** All chapters that are to be explored. */
export class WingChaptersView extends FullScreenView {
  chapters = ref(RowList);

  override onLoad(): void {
    const { guideData, wingLevelData } = playerData;
    for (const event of ['WingLevelRedChange', 'BagItemChange'] as const)
      overallEventTarget.on(event, this.refresh, this);
    wingLevelData.redResetFbNum = false;
    if ((guideData[GuideType.lhkj] ?? 0) < AT_MAP) playerData.setGuideData(GuideType.lhkj, AT_MAP);
  }

  /** Also when the player comes back from a map. */
  override onEnable(): void {
    this.refresh();
    void playerData.wingLevelData.requestChapterList().then(() => this.valid && this.refresh());
  }

  override refresh = (): void => {
    this.chapters.showRows(sysData.sysWingLevel.chapters, ChapterCard, (card, row) => card.setData(row));
  };
}
