import { pointAt } from '#features/guide/guide-mask';
import { playerData } from '#state/player-data';
import { FbId } from '#state/public-def/copies';
import { GuideType } from '#state/public-def/functions';
import { viewManage } from '#ui/views/view-manage';
import type { DungeonItem } from './dungeon-item';

/** The player can't go on: he has no ticket. */
const SKIPPED = 3;

interface HubGuide {
  guide: GuideType;
  /** The step at which the home screen has led the player to the hub; 1 if nothing else is said. */
  led?: number;
  /** The step after his tap on the mode, where some guides go on. */
  next: number;
}

const guides: Record<number, HubGuide> = {
  [FbId.tao]: { guide: GuideType.Guanzifuben, next: 2 },
  [FbId.towerDefend]: { guide: GuideType.towerDefend, led: 2, next: 3 },
  [FbId.tfSprite]: { guide: GuideType.TFGame, next: 3 },
  [FbId.yyfx]: { guide: GuideType.EternalNight, next: 3 },
  [FbId.tower]: { guide: GuideType.pata, next: 2 },
  [FbId.reborn]: { guide: GuideType.lhkj, next: 2 },
};

/** Of the main task. */
const weakGuides: Record<number, number> = { [FbId.tao]: 5, [FbId.petAndSkill]: 11, [FbId.jjc]: 12 };

/** Rows from this one on may lie below the edge of the screen. */
const BELOW = 4;
const SCROLLING = 0.5;

/** Shows a player whom a guide has led to the hub where it goes on. */
export function setGuide(item: DungeonItem): void {
  const { adsBtn, fid, goBtn, ind, view } = item;
  const { guide, led = 1, next = 0 } = guides[fid] ?? {};
  const isComing = guide !== undefined && playerData.guideData[guide] === led;
  // Nobody is made to watch a video.
  const isLed = isComing && !adsBtn.active;
  if (isComing && !isLed) playerData.setGuideData(guide, SKIPPED);
  const isWeak = playerData.curGuideId > 0 && playerData.curGuideId === weakGuides[fid];
  if ((!isLed && !isWeak) || viewManage.guideMask?.isGuide) return;
  const tapped = () => {
    if (isLed) playerData.setGuideData(guide, next);
    else playerData.curGuideId = 0;
  };
  const target = adsBtn.active ? adsBtn : goBtn;
  const point = () => void pointAt(target, { view, force: isLed, tapped });
  const { scrollView } = view ?? {};
  if (ind < BELOW || !scrollView) point();
  else {
    // At the same share of the way it stands within the view.
    const last = scrollView.content.children.length - 1;
    scrollView.scrollToPercentVertical(1 - ind / last, SCROLLING);
    item.scheduleOnce(point, SCROLLING);
  }
}
